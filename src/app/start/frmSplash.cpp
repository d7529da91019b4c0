#include "app/start/frmSplash.h"

#include "common/AppConfig.h"
#include "common/Folders.h"

#include <QApplication>
#include <QIcon>
#include <QImageReader>
#include <QLabel>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {
QLabel *addLabel(QVBoxLayout *layout, const QString &name, const QString &text, double size = 1)
{
    auto *label = new QLabel(text);
    label->setObjectName(name);
    label->setTextFormat(Qt::PlainText);
    QFont font = label->font();
    font.setPointSizeF(font.pointSizeF() * size);
    font.setBold(size > 1);
    label->setFont(font);
    layout->addWidget(label);
    return label;
}

/// An installation may bring a picture of its own.
QPixmap picture()
{
    const QString system = DataFolder() + "/system"_L1;
    const QPixmap own(system + "/splash.gif"_L1);
    const QString drawing = system + "/splash.svg"_L1;
    return own.isNull() ? QIcon(drawing).pixmap(QImageReader(drawing).size()) : own;
}
} // namespace

frmSplash::frmSplash(Use use, QWidget *owner)
    : QDialog(owner, Qt::FramelessWindowHint | (use == Start ? Qt::SplashScreen : Qt::Dialog)),
      isInformation(use == Information)
{
    if (!isInformation)
        QApplication::instance()->installEventFilter(this);
    setObjectName(u"frmSplash"_s);
    setWindowTitle(APPConfig.AppName);
    setStyleSheet(u"frmSplash { background: white; border: 1px solid #8797ad; } "
                  "QLabel { color: #20324f; }"_s);

    auto *image = new QLabel;
    image->setPixmap(picture());
    auto *texts = new QVBoxLayout;
    texts->setContentsMargins(24, 14, 24, 18);
    addLabel(texts, u"lblSWName"_s, APPConfig.AppName, 2.2);
    addLabel(texts, u"lblSWDescri"_s, APPConfig.ESTENDEDDESCRIPTION, 1.1);
    QLabel *version = addLabel(texts, u"lblVersion"_s,
        u"version %1.%2\n build     %3"_s.arg(
            APPConfig.V_MAJOR, APPConfig.V_MINOR, APPConfig.V_BUILD));
    if (isInformation)
        addLabel(texts, u"lblVersDravolinex"_s,
            "Engine version "_L1 + QString::fromLatin1(QUORVANE_VERSION));

    QString address;
    QString company;
    APPConfig.GetURL(1, address, company);
    const bool isOwnBrand = company.compare("VARNELI"_L1, Qt::CaseInsensitive) == 0;
    addLabel(texts, u"lblCopyright"_s,
        isOwnBrand ? u"© Varneli. All rights reserved."_s : u"© The makers of Quorvane"_s);
    if (!isOwnBrand)
        version->setStyleSheet(u"color: rgb(239, 24, 33)"_s);

    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(1, 1, 1, 1);
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->addWidget(image);
    layout->addLayout(texts);
}

bool frmSplash::eventFilter(QObject *object, QEvent *event)
{
    // It would hide what the user is asked or told.
    if (event->type() == QEvent::Show && object != this && object->isWidgetType()
        && static_cast<const QWidget *>(object)->isWindow())
        hide();
    return QDialog::eventFilter(object, event);
}

void frmSplash::mousePressEvent(QMouseEvent *)
{
    if (isInformation)
        accept();
}

void frmSplash::keyPressEvent(QKeyEvent *)
{
    if (isInformation)
        accept();
}
