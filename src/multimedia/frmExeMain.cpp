#include "multimedia/frmExeMain.h"

#include <QLabel>
#include <QPixmap>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

frmExeMain::frmExeMain(QWidget *owner)
    : QWidget(owner, Qt::Tool | Qt::WindowTitleHint | Qt::CustomizeWindowHint),
      m_picture(new QLabel(this)), m_text(new QLabel(this))
{
    setObjectName(u"frmExeMain"_s);
    setWindowTitle(u"Avi Builder"_s);
    setAttribute(Qt::WA_ShowWithoutActivating);
    m_picture->setFixedSize(160, 120);
    m_picture->setAlignment(Qt::AlignCenter);
    m_text->setAlignment(Qt::AlignCenter);
    auto *const layout = new QVBoxLayout(this);
    layout->addWidget(m_picture);
    layout->addWidget(m_text);
}

void frmExeMain::show(const QImage &frame, int number)
{
    m_picture->setPixmap(QPixmap::fromImage(frame.scaled(m_picture->size(), Qt::KeepAspectRatio)));
    m_text->setText(u"Frame n° %1 salvata"_s.arg(number));
    setVisible(true);
}
