#pragma once

#include <QDialog>

#include <optional>

class QLineEdit;

/// Asks for one name.
class frmNewName : public QDialog
{
    Q_OBJECT

public:
    enum Kind { FileName, AnyName }; ///< A file can't have every character in its name.

    struct Question
    {
        QString caption;
        QString prompt;
        int maxLength = 0;
        Kind kind = FileName;
        QString present = {}; ///< The name that is to be changed.
    };

    explicit frmNewName(const Question &question, QWidget *owner = nullptr);

    /// What the user types, perhaps nothing at all; none when he gives up.
    static std::optional<QString> ask(const Question &question);

private:
    QLineEdit *txtNewName;
};
