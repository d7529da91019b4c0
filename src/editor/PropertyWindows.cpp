#include "editor/PropertyWindows.h"

#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "editor/LabelTables.h"
#include "editor/PropertyEdit.h"
#include "editor/airconditioning/frmConfigIRSplit.h"
#include "editor/command/StoredCommand.h"
#include "editor/command/frmConfigVelk.h"
#include "editor/energy/frmCustomContaimpulsi.h"
#include "editor/frmGruppi.h"
#include "editor/frmSelIMG.h"
#include "editor/gateways/frmMultiIP.h"
#include "objects/PictureSource.h"
#include "objects/airconditioning/IrSplit.h"
#include "objects/buttons/SendVelk.h"
#include "objects/climate/CentraleT.h"
#include "objects/energy/Contaimpulsi.h"
#include "objects/sound/Sorgente.h"
#include "project/Project.h"
#include "skin/SkinReader.h"
#include "toolkit/Members.h"
#include "toolkit/PictureFile.h"

#include <QBuffer>
#include <QImageReader>

using namespace Qt::StringLiterals;

namespace {
/// For rows that only objects of one kind have.
template<typename Object> QList<Object *> all(const Targets &targets)
{
    QList<Object *> result;
    for (QObject *target : targets)
        result.append(qobject_cast<Object *>(target));
    return result;
}

/// The object's own picture, else that of the skin.
QPixmap presentPicture(const QObject &target, const QString &name)
{
    const QString own = GetProp(&target, name).value_or(QVariant()).toString();
    const auto *const source = dynamic_cast<const PictureSource *>(&target);
    return own.isEmpty() && source ? LoadSkinPicture(source->skinPicture(name)) : ReadPicture(own);
}

/// A background keeps its size when that of the sheets changes, as do the objects upon it. So a
/// larger one becomes smaller itself. Where that can't be written it is cut off.
void shrinkToSheet(const QString &path, const QSize &sheet)
{
    const QPixmap picture = ReadPicture(path);
    const QPixmap fitting = FitPicture(picture, sheet, 1);
    if (fitting.size() == picture.size())
        return;
    QBuffer bytes;
    const bool isPhotograph = QImageReader::imageFormat(path) == "jpeg";
    if (isPhotograph ? fitting.save(&bytes, "jpeg", 90) : fitting.save(&bytes, "png"))
        ReplaceFile(path, bytes.data());
}

bool choosePicture(Project &project, const Targets &targets, const QString &name, QWidget *owner)
{
    const QSize size(project.settings()->prj_w, project.settings()->prj_h);
    const auto *const sheet = qobject_cast<const Sheet *>(targets.first());
    constexpr QSize any(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
    frmSelIMG chooser(presentPicture(*targets.first(), name), sheet ? any : size, owner);
    if (chooser.exec() != QDialog::Accepted)
        return false;
    QString reason;
    const auto copy = project.CopyImageToProject(chooser.FileSel(), &reason);
    if (!copy) {
        tell(CannotSaveText(chooser.FileSel(), reason), MsgError);
        return false;
    }
    if (sheet && !sheet->Stretch)
        shrinkToSheet(*copy, size);
    editProperty(project, targets, name, *copy);
    return true;
}

bool chooseGroups(Project &project, const Targets &targets, const QString &name, QWidget *owner)
{
    const QString first = targets.first()->property("Gruppi").toString();
    const bool isShared = std::ranges::all_of(
        targets, [&first](const QObject *target) { return target->property("Gruppi") == first; });
    frmGruppi dialog(isShared ? first : QString(), owner);
    const QString before = dialog.groups();
    if (dialog.exec() != QDialog::Accepted || dialog.groups() == before)
        return false;
    editProperty(project, targets, name, dialog.groups());
    return true;
}

bool editCommand(Project &, const Targets &targets, const QString &, QWidget *owner)
{
    const QList<SendVelk *> buttons = all<SendVelk>(targets);
    const CommandFields shown = read(StoredCommand(*buttons.first()));
    if (frmConfigVelk(*buttons.first(), owner).exec() != QDialog::Accepted)
        return false;
    const StoredCommand command(*buttons.first());
    if (read(command) == shown)
        return true; // It was only looked at, and the others keep theirs.
    bool isRefused = false;
    for (SendVelk *button : buttons.sliced(1)) {
        if (command.isFitFor(*button))
            command.storeIn(*button);
        else
            isRefused = true;
    }
    if (isRefused)
        tell(GetLangString(StoredCommand::Unfit));
    return true;
}

bool chooseGateways(Project &project, const Targets &targets, const QString &, QWidget *)
{
    return frmMultiIP::edit(all<SendVelk>(targets), project);
}

bool editLabels(Project &, const Targets &targets, const QString &, QWidget *owner)
{
    return editProgramLabels(all<CentraleT>(targets), owner);
}

bool editMatrix(Project &, const Targets &targets, const QString &, QWidget *owner)
{
    return editSources(all<Sorgente>(targets), owner);
}

bool editTariffs(Project &project, const Targets &, const QString &, QWidget *owner)
{
    return frmCustomContaimpulsi(project, Contaimpulsi::Energy, owner).exec() == QDialog::Accepted;
}

bool editMeter(Project &project, const Targets &targets, const QString &, QWidget *owner)
{
    return frmCustomContaimpulsi(project, *all<Contaimpulsi>(targets).first(), owner).exec()
        == QDialog::Accepted;
}

bool chooseModel(Project &project, const Targets &targets, const QString &, QWidget *owner)
{
    const QList<IrSplit *> units = all<IrSplit>(targets);
    ReloadModels(project.objects());
    const QString first = units.first()->GUID_Config;
    frmConfigIRSplit dialog(first, owner);
    const QString shown = dialog.GUID_Config();
    const bool isConfirmed = dialog.exec() == QDialog::Accepted;
    if (isConfirmed) {
        for (IrSplit *unit : units) {
            const bool hasOwn = !unit->GUID_Config.isEmpty() && unit->GUID_Config != first;
            if (!hasOwn || dialog.GUID_Config() != shown)
                unit->setProperty("GUID_Config", dialog.GUID_Config());
        }
    }
    // The models may be others now, whatever was chosen. They are stored with the project.
    if (ReloadModels(project.objects()))
        project.setProjectModified();
    return isConfirmed;
}

struct Entry
{
    QLatin1StringView name;
    PropertyWindow window;
};
constexpr Entry windows[] = {
    {"COMANDOVELK"_L1, editCommand},
    {"CUSTOMMULTIIP"_L1, chooseGateways},
    {"CUSTOMPRGLABELST"_L1, editLabels},
    {"CUSTOMSOURCEMM"_L1, editMatrix},
    {"CUSTOMTARIFFE"_L1, editTariffs},
    {"CUSTOMCONTAIMPULSI"_L1, editMeter},
    {"CUSTOMIRSPLIT"_L1, chooseModel},
};
} // namespace

PropertyWindow propertyWindow(const PropertyRow &row)
{
    if (std::holds_alternative<Edit::Picture>(row.editor))
        return choosePicture;
    if (std::holds_alternative<Edit::Groups>(row.editor))
        return chooseGroups;
    const auto found = std::find_if(std::begin(windows), std::end(windows),
        [&row](const Entry &entry) { return entry.name == QLatin1StringView(row.name); });
    return found == std::end(windows) ? nullptr : found->window;
}
