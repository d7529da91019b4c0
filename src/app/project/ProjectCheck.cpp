#include "app/project/ProjectCheck.h"

#include "app/MDIForm1.h"
#include "app/project/frmDettagli.h"
#include "app/project/frmWait.h"
#include "common/Dialogs.h"
#include "common/Language.h"
#include "common/Program.h"
#include "common/WindowKeeper.h"
#include "project/Project.h"
#include "project/validation/Validation.h"

using namespace Qt::StringLiterals;

namespace {
constexpr int NothingFound = 396; // Texts for the user.
constexpr int HasWarnings = 394;
constexpr int ShowDetails = 395;
constexpr int MayRun = 313;

/// For the event log, one line for all objects with the same fault.
void keepWarnings(const QList<ValidationIssue> &issues)
{
    QMap<QString, QStringList> places;
    for (const ValidationIssue &issue : issues)
        places[issue.ObjectType + ": "_L1 + issue.Description].append(
            issue.SheetCaption + u'-' + QString::number(issue.ObjectIndex));
    for (const auto &[fault, objects] : places.asKeyValueRange())
        Unattended::keep(fault, objects.join(u", "));
}
} // namespace

ProjectCheck::ProjectCheck(MDIForm1 &window) : QObject(&window), m_window(window)
{
    connect(&window, &MDIForm1::projectChanged, this, &ProjectCheck::closeFindings);
}

QList<Commands::Row> ProjectCheck::rows()
{
    return {{u"validate"_s, When::NoRun, [this](const Tool &) {
                 if (ValidateClone(true) == Sound)
                     tell(GetLangString(NothingFound), MsgInformation);
                 else
                     ShowWithKeyboard(*m_details);
                 return Selection::Kept;
             }}};
}

ProjectCheck::Result ProjectCheck::ValidateClone(bool HideMSGBOX)
{
    QList<ValidationIssue> issues;
    {
        frmWait wait(GetLangString(453), &m_window);
        issues = ValidateConfiguration(
            *m_window.project(), [&wait](const QString &action, int done, int count) {
                wait.progress(action, done, count);
            });
    }
    glConfigValid = std::ranges::none_of(issues,
        [](const ValidationIssue &issue) { return issue.severity == ValidationIssue::Error; });
    if (issues.isEmpty()) {
        closeFindings();
        return Sound;
    }
    if (glConfigValid)
        keepWarnings(issues);
    if (HideMSGBOX || !glConfigValid
        || ask(GetLangString(HasWarnings) + u'\n' + GetLangString(ShowDetails), MsgExclamation))
        showFindings(issues);
    return glConfigValid ? Warnings : Errors;
}

bool ProjectCheck::allowsRun()
{
    if (!Program::mode().isDesign() && glConfigValid)
        return true;
    const Result result = ValidateClone(false);
    const bool isAllowed =
        result == Sound || (result == Warnings && ask(GetLangString(MayRun), MsgQuestion, true));
    if (isAllowed)
        closeFindings();
    return isAllowed;
}

void ProjectCheck::ValidatePropEdit(const Sorgente &source)
{
    const QList<ValidationIssue> issues = ValidateEditedSource(*m_window.project(), source);
    if (!issues.isEmpty())
        showFindings(issues);
    else if (m_isOfEdit)
        closeFindings();
    m_isOfEdit = !issues.isEmpty();
}

void ProjectCheck::showFindings(const QList<ValidationIssue> &issues)
{
    if (!m_details) {
        m_details = new frmDettagli(&m_window);
        connect(m_details, &frmDettagli::chosen, this, [this](const SheetObject &device) {
            if (Program::mode().isDesign())
                emit chosen(device);
        });
        // Low enough to leave in view what it is about, and the question that follows; at the left,
        // since the properties that are to be corrected are at the right.
        const int top = m_window.height() - m_details->height() - 50;
        m_details->move(m_window.mapToGlobal(QPoint(0, top)));
    }
    m_isOfEdit = false;
    m_details->ShowDetailsGrid(issues);
    ShowInFront(*m_details);
}

void ProjectCheck::closeFindings()
{
    delete m_details;
}
