/*
 * Tables that tie the elements of a project document to properties of ProjectSettings or Sheet,
 * together with the form in which each value is written. A row gives the element, then the
 * property, or the fixed text itself where the form is Constant. Each accessor joins one table to
 * the meta-object of its class and hands out the same BoundRows on every call. ProjectWriter
 * passes these a settings object or a sheet, so the object must be of the class bound here.
 */
#include "project/ProjectRows.h"

#include "project/ProjectSettings.h"
#include "project/Sheet.h"

namespace {
// The element "target" has two rows. The property target has no WRITE function, so a value read
// from a document can only be kept through ProjectFileTarget. The password is bound to
// enciphered_pwd, whose functions encipher and decipher it; naming pwd here would put the plain
// password in the document.
constexpr DocumentRow headerRows[] = {
    {"signature", "DRAVOLINEX", Form::Constant},
    {"supportunicodestring", "1", Form::Constant},
    {"nomeprj", "nomeprj", Form::Hex},
    {"version", QUORVANE_VERSION, Form::Constant},
    {"reserved", "0301", Form::Constant},
    {"fogliodefault", "fogliodefault", Form::Hex},
    {"beep", "beep", Form::Number},
    {"to_wait", "to_wait", Form::Number},
    {"id_progetto", "id_progetto", Form::Text},
    {"tipo_progetto", "tipo_progetto", Form::Number},
    {"fullscreen", "fullscreen", Form::Flag},
    {"swname", "swname", Form::Text},
    {"swversion", "swversion", Form::Text},
    {"target", "target", Form::Text},
    {"target", "ProjectFileTarget", Form::Text, DocumentRow::ReadOnly},
    {"abilpwd", "abilpwd", Form::Flag},
    {"abilautorun", "abilautorun", Form::Flag},
    {"pwd", "enciphered_pwd", Form::Text},
    {"prj_w_h", "prj_w_h", Form::Number},
    {"prj_w", "prj_w", Form::Number},
    {"prj_h", "prj_h", Form::Number},
    {"enable_alarmmanager", "enable_alarmmanager", Form::Flag},
    {"enable_consolecommand", "enable_consolecommand", Form::Flag},
    {"enable_delaysync", "enable_delaysync", Form::Number},
    {"enable_delaypresentation", "enable_delaypresentation", Form::Number},
    {"enable_navigationtoolbar", "enable_navigationtoolbar", Form::Flag},
    {"enable_presentationtoolbar", "enable_presentationtoolbar", Form::Flag},
    {"enable_diagnosticfunction", "enable_diagnosticfunction", Form::Flag},
    {"enable_filterfunction", "enable_filterfunction", Form::Flag},
    {"enable_showsyncstartup", "enable_showsyncstartup", Form::Flag},
    {"enable_bannercustom", "enable_bannercustom", Form::Number},
    {"enable_bannerleft", "enable_bannerleft", Form::Text},
    {"enable_bannerleftfile", "enable_bannerleftfile", Form::Picture},
    {"enable_bannercenter", "enable_bannercenter", Form::Text},
    {"enable_bannercenterfile", "enable_bannercenterfile", Form::Picture},
    {"enable_bannerright", "enable_bannerright", Form::Text},
    {"enable_bannerrightfile", "enable_bannerrightfile", Form::Picture},
};

// Names as general as "enabled" or "description" are kept apart from other settings by the
// "tooltip" element that the writer puts around them.
constexpr DocumentRow tooltipRows[] = {
    {"enabled", "enabled", Form::Flag},
    {"configuration", "configuration", Form::Flag},
    {"description", "description", Form::Flag},
    {"gateway", "gateway", Form::Flag},
    {"information", "information", Form::Flag},
};

constexpr DocumentRow functionRows[] = {
    {"function_0", "function_0", Form::Number},
    {"function_1", "function_1", Form::Number},
};

// "tipomedia" has no property behind it: every document gets the same 2.
constexpr DocumentRow connectionRows[] = {
    {"abilitato", "abilitato", Form::Flag},
    {"logqbl", "logqbl", Form::Flag},
    {"logging", "logging", Form::Flag},
    {"tipomedia", "2", Form::Constant},
};

// Bound to Sheet, not to the settings. The writer puts the background into an "element" just like
// an object, so the constant "Sfondo" is what tells it apart.
constexpr DocumentRow backgroundRows[] = {
    {"tipo", "Sfondo", Form::Constant},
    {"backcolor", "BackColor", Form::Number},
    {"picture", "Picture", Form::Picture},
    {"stretch", "Stretch", Form::Flag},
};

// The writer compares the second text without regard to case, and writes 0 for a kind that the
// sheet doesn't hold.
constexpr ProjectRows::Count otherCountRows[] = {
    {"TI_ALLARM", "INTERFACCIA"},
    {"TI_SQUARE", "QUADRO"},
    {"TI_LOGGER", "LOGGER"},
    {"TI_ACQUISITION", "DATAACQUISITION"},
    {"TI_INTERFACE", "INTERRUTTORE"},
};
} // namespace

// Only a view of the array above, which lasts as long as the program.
const std::span<const ProjectRows::Count> ProjectRows::otherCounts = otherCountRows;

const BoundRows &ProjectRows::header()
{
    // Built at the first call and then shared, so no other static object depends on the order of
    // initialization.
    static const BoundRows rows(ProjectSettings::staticMetaObject, headerRows);
    return rows;
}

const BoundRows &ProjectRows::tooltip()
{
    static const BoundRows rows(ProjectSettings::staticMetaObject, tooltipRows);
    return rows;
}

const BoundRows &ProjectRows::functions()
{
    static const BoundRows rows(ProjectSettings::staticMetaObject, functionRows);
    return rows;
}

const BoundRows &ProjectRows::qbl_config()
{
    static const BoundRows rows(ProjectSettings::staticMetaObject, connectionRows);
    return rows;
}

const BoundRows &ProjectRows::background()
{
    static const BoundRows rows(Sheet::staticMetaObject, backgroundRows);
    return rows;
}
