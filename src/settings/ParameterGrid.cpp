#include "settings/ParameterGrid.h"

#include "common/AppConfig.h"
#include "common/Dialogs.h"
#include "common/FileDialogs.h"
#include "common/Language.h"
#include "project/ProjectSettings.h"
#include "toolkit/Members.h"
#include "toolkit/PictureFile.h"

#include <QFileInfo>

using namespace Qt::StringLiterals;
using Choice = PropertyModel::Choice;

namespace {
enum class Kind {
    YesNo,
    Fixed, ///< Yes or no, but nobody can change it.
    Delay,
    Interval,
    Picture,
};

struct Parameter
{
    QString member; ///< Of ProjectSettings.
    int caption;
    Kind kind = Kind::YesNo;
    QString condition = {}; ///< It can only be changed while this one is chosen.
};

struct Group
{
    int caption;
    QList<Parameter> parameters;
};

const QString showsDetails = u"enabled"_s;
const QStringList details{u"description"_s, u"configuration"_s, u"gateway"_s, u"information"_s};

const QList<Group> &groups()
{
    static const QList<Group> groups{
        {2256,
            {
                {u"enable_alarmmanager"_s, 1963},
                {u"enable_diagnosticfunction"_s, 1964, Kind::Fixed},
                {u"enable_filterfunction"_s, 1965},
                {u"enable_bannercustom"_s, 2268},
                {u"enable_bannerleft"_s, 2269, Kind::Picture, u"enable_bannercustom"_s},
                {u"enable_bannercenter"_s, 2270, Kind::Picture, u"enable_bannercustom"_s},
                {u"enable_bannerright"_s, 2271, Kind::Picture, u"enable_bannercustom"_s},
            }},
        {2257,
            {
                {u"enable_showsyncstartup"_s, 1966},
                {u"enable_consolecommand"_s, 1967, Kind::Fixed},
                {u"enable_delaysync"_s, 1968, Kind::Delay},
                {u"enable_delaypresentation"_s, 2258, Kind::Interval},
                {u"enable_presentationtoolbar"_s, 2589, Kind::YesNo, u"enable_delaypresentation"_s},
                {u"enable_navigationtoolbar"_s, 2590},
                {showsDetails, 2576},
                {details[0], 2577, Kind::YesNo, showsDetails},
                {details[1], 2578, Kind::YesNo, showsDetails},
                {details[2], 2579, Kind::YesNo, showsDetails},
                {details[3], 2580, Kind::YesNo, showsDetails},
            }},
    };
    return groups;
}

/// The edition for homes shows no details of objects.
bool isOffered(const Parameter &parameter)
{
    const bool isDetail = parameter.member == showsDetails || parameter.condition == showsDetails;
    return !isDetail || APPConfig.isForBuildings();
}

QList<Choice> choices(Kind kind)
{
    if (kind == Kind::YesNo || kind == Kind::Fixed)
        return {{GetLangString(1969), true}, {GetLangString(1970), false}};
    QList<Choice> choices{{GetLangString(1971), 0}};
    if (kind == Kind::Delay) {
        choices.append({GetLangString(1972), 9999});
        for (const int seconds : {10, 15, 20, 30, 45, 60, 90, 120})
            choices.append({QString::number(seconds) + u'"', seconds});
    } else if (kind == Kind::Interval) {
        int text = 2259;
        for (const int seconds : {5, 20, 30, 60, 120, 300, 600, 1800, 3600})
            choices.append({GetLangString(text++), seconds});
    }
    return choices;
}
} // namespace

ParameterGrid::ParameterGrid(const ProjectSettings &settings)
{
    setObjectName(u"prpGen"_s);
    for (const Group &group : groups()) {
        for (const Parameter &parameter : group.parameters) {
            if (!isOffered(parameter))
                continue;
            const QVariant value = GetProp(&settings, parameter.member).value_or(QVariant());
            const bool isFlag = parameter.kind == Kind::YesNo || parameter.kind == Kind::Fixed;
            m_values.insert(parameter.member, isFlag ? value.toBool() : value);
        }
    }
    fill();
    connect(this, &PropertyGrid::edited, this, [this](const QString &key, const QVariant &value) {
        m_values.insert(key, value);
        fill();
    });
    connect(this, &PropertyGrid::refused, this, [] { tell(GetLangString(WrongEntry)); });
    connect(this, &PropertyGrid::buttonPressed, this, &ParameterGrid::choosePicture);
}

void ParameterGrid::fill()
{
    QList<PropertyModel::Category> categories;
    for (const Group &group : groups()) {
        PropertyModel::Category category{GetLangString(group.caption), {}};
        for (const Parameter &parameter : group.parameters) {
            if (!isOffered(parameter))
                continue;
            PropertyModel::Row row{parameter.member, GetLangString(parameter.caption)};
            row.value = m_values.value(parameter.member);
            row.editor = PropertyModel::Editor::Button;
            if (parameter.kind != Kind::Picture) {
                row.editor = PropertyModel::Editor::List;
                row.choices = choices(parameter.kind);
            }
            const bool isConditional = !parameter.condition.isEmpty();
            row.enabled = parameter.kind != Kind::Fixed
                && (!isConditional || m_values.value(parameter.condition).toBool());
            row.indent = isConditional ? 20 : 0;
            category.rows.append(row);
        }
        categories.append(category);
    }
    setRows(categories);
}

void ParameterGrid::choosePicture(const QString &key)
{
    FileDialog dialog;
    dialog.filter = u"image|*.png;*.jpg;*.jpeg;*.gif;*.bmp;*.svg"_s;
    dialog.flags = FileDialog::FileMustExist | FileDialog::PathMustExist;
    if (!dialog.ShowOpen())
        return;
    if (ReadPicture(dialog.fileName).isNull()) {
        tell(GetLangString(InvalidFile));
        return;
    }
    m_pictures.insert(key, dialog.fileName);
    m_values.insert(key, QFileInfo(dialog.fileName).completeBaseName());
    fill();
}

bool ParameterGrid::lacksDetails() const
{
    return m_values.value(showsDetails).toBool()
        && std::ranges::none_of(
            details, [this](const QString &detail) { return m_values.value(detail).toBool(); });
}
