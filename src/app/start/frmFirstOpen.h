#pragma once

#include <QDialog>

class QListWidget;
class QRadioButton;

/// Asks, when the program starts without a project, which one to open or whether to make a new one.
class frmFirstOpen : public QDialog
{
    Q_OBJECT

public:
    explicit frmFirstOpen(QWidget *owner = nullptr);

    /// The project file to open, which exists; empty for a new project.
    QString path() const { return m_path; }

    /// Checks the choice first: the dialog stays while there is no such file.
    void accept() override;

    /// It was chosen from the list of recent projects.
    bool isRecent() const;

private:
    QRadioButton *optNew;
    QRadioButton *optOpen;
    QListWidget *lstPRJ;
    QString m_path;
};
