#pragma once

#include "common/document/Parser.h"
#include "project/BoundRows.h"
#include "project/ElementCollector.h"
#include "project/Tariffs.h"

#include <optional>

class Project;
class Sheet;

/// Asked while a project is opened. What isn't set is not asked: without a question for the
/// password a protected project stays closed.
struct OpeningQuestions
{
    /// What the user types; nothing when he gives up. Asked until the password is right, `again`
    /// after a wrong one.
    std::function<std::optional<QString>(bool again)> password;
    /// A sheet begins, one of so many. False stops the opening.
    std::function<bool(const QString &name, int number, int count)> sheet;
    /// The password is asked even of a project that runs by itself.
    bool isPasswordAlwaysAsked = false;
};

/// Reads a project document into a new project, whatever version of the program wrote it.
class ProjectReader : private IContentHandler
{
public:
    ProjectReader(
        Project &project, const BoundRows::PictureNames &paths, const OpeningQuestions &questions);

    /// What the user is told when the document can't be read; empty after a good read. The project
    /// then holds only a part.
    QString read(const QString &path);
    /// Sheets or objects were left out, since there may be no more of them.
    bool isIncomplete() const { return m_isIncomplete; }

private:
    void StartElement(QStringView name, const Attributes &attributes) override;
    void EndElement(QStringView name) override;
    void Characters(QStringView text) override;
    void EmptyElement() override;

    void stop(int textId);
    void readSetting(QStringView text);
    void readLayer(const DocumentElement &element);
    void readVersion(QStringView version);
    void readTariff(const Attributes &attributes);
    void checkPassword();

    void startSheet(const Attributes &attributes);
    void readCounts(const DocumentElement &components);
    void readObject(DocumentElement &element);
    void readKnown(const ObjectKind &kind, const DocumentElement &element);
    void complete();

    Project &m_project;
    const BoundRows::PictureNames &m_paths;
    const OpeningQuestions &m_questions;
    Parser m_parser;
    QString m_error;

    int m_depth = 0;
    QString m_section;       ///< Name of the element below the root, in small letters.
    QString m_name;          ///< Of the innermost element of the header.
    ElementCollector m_part; ///< Of a sheet, while it is being read.
    QString m_lastTipo;      ///< The kind of the last object, as it is written.

    Sheet *m_sheet = nullptr;
    Tariffs m_tariffs;
    int m_sheetCount = 0;
    bool m_isAccepted = false;
    bool m_isPasswordChecked = false;
    bool m_isIncomplete = false;
    bool m_hasAutorun = false;
    bool m_hasHexTexts = false;
    bool m_hasHexSheetNames = false;
    bool m_hasOldStyles = true;
    bool m_isOwnSignature = false;
};
