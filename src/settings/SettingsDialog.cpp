#include "settings/SettingsDialog.h"

#include "common/Dialogs.h"
#include "common/Folders.h"
#include "common/Language.h"
#include "toolkit/TabPages.h"

#include <QGroupBox>
#include <QLabel>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

SettingsDialog::SettingsDialog(const QString &name, int title, QWidget *owner)
    : QDialog(owner), m_content(new QVBoxLayout(this))
{
    setObjectName(name);
    setWindowTitle(GetLangString(title));
}

QVBoxLayout *SettingsDialog::addPage(int text)
{
    if (!m_pages) {
        m_pages = new TabPages;
        m_pages->setObjectName(u"TabStrip1"_s);
        m_content->addWidget(m_pages);
    }
    auto *const page = new QWidget;
    m_pages->addTab(page, GetLangString(text));
    auto *const layout = new QVBoxLayout(page);
    layout->setAlignment(Qt::AlignTop);
    return layout;
}

QVBoxLayout *SettingsDialog::addFrame(QVBoxLayout *page, int text)
{
    auto *const frame = new QGroupBox(GetLangString(text));
    page->addWidget(frame);
    return new QVBoxLayout(frame);
}

void SettingsDialog::refuse(int text, QWidget *control)
{
    tell(GetLangString(text), MsgInformation);
    goTo(control);
}

void SettingsDialog::goTo(QWidget *control)
{
    for (int i = 0; i < m_pages->count(); ++i) {
        if (m_pages->widget(i)->isAncestorOf(control))
            m_pages->setCurrentIndex(i);
    }
    control->setFocus();
}

void showPath(QLabel &label, const QString &path)
{
    label.setTextFormat(Qt::PlainText);
    label.setText(CompactPath(path, 39));
    label.setToolTip(path);
}
