#pragma once

#include <QDialog>

class QLabel;
class QTabWidget;
class QVBoxLayout;

/// A dialog with settings on pages. Enter takes them over and Escape leaves them as they were.
class SettingsDialog : public QDialog
{
    Q_OBJECT

protected:
    /// The numbers stand for texts.
    SettingsDialog(const QString &name, int title, QWidget *owner);

    QVBoxLayout *content() const { return m_content; }
    /// A new page; its controls go into frames.
    QVBoxLayout *addPage(int text);
    static QVBoxLayout *addFrame(QVBoxLayout *page, int text);

    /// Brings the user to a control on any page.
    void goTo(QWidget *control);
    /// The same, and tells him what is wrong there.
    void refuse(int text, QWidget *control);

private:
    QTabWidget *m_pages = nullptr;
    QVBoxLayout *m_content;
};

/// Shows a path, shortened where it is long and then whole as a tooltip.
void showPath(QLabel &label, const QString &path);
