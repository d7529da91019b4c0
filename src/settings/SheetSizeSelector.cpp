#include "settings/SheetSizeSelector.h"

#include "common/Language.h"
#include "settings/SheetSizePicture.h"
#include "toolkit/CharacterFilter.h"

#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>

using namespace Qt::StringLiterals;

namespace {
constexpr QSize usualSizes[] = {{640, 480}, {800, 600}, {1024, 768}, {1280, 1024}, {1600, 1200}};
constexpr int OtherSize = 6;
constexpr QSize firstOtherSize(1500, 1500);

QString sizeText(const QSize &size)
{
    return u"%1 x %2"_s.arg(size.width()).arg(size.height());
}

QLineEdit *makeSide(const QString &name)
{
    auto *const side = new QLineEdit;
    side->setObjectName(name);
    side->setMaxLength(4);
    side->setValidator(new CharacterFilter(side, u"[0-9]*"_s));
    side->setFixedWidth(side->fontMetrics().averageCharWidth() * 10);
    return side;
}

QLabel *makeLabel(int text, QWidget *control)
{
    auto *const label = new QLabel(GetLangString(text));
    label->setBuddy(control);
    return label;
}
} // namespace

SheetSizeSelector::SheetSizeSelector(const Surroundings &around, const Texts &texts)
    : m_around(around), cmbDimArea(new QComboBox), txtW(makeSide(u"txtW"_s)),
      txtH(makeSide(u"txtH"_s)), lblMinSize(new QLabel), m_picture(new SheetSizePicture)
{
    cmbDimArea->setObjectName(u"cmbDimArea"_s);
    lblMinSize->setObjectName(u"lblMinSize"_s);
    for (int i = 0; i < int(std::size(usualSizes)); ++i)
        cmbDimArea->addItem(sizeText(usualSizes[i]), i + 1);
    cmbDimArea->addItem(GetLangString(texts.other), OtherSize);

    auto *const layout = new QGridLayout(this);
    layout->setContentsMargins({});
    layout->addWidget(makeLabel(texts.sizes, cmbDimArea), 0, 0);
    layout->addWidget(cmbDimArea, 0, 1, 1, 4);
    layout->addWidget(makeLabel(texts.width, txtW), 1, 0);
    layout->addWidget(txtW, 1, 1);
    layout->addWidget(makeLabel(texts.height, txtH), 1, 2);
    layout->addWidget(txtH, 1, 3);
    layout->addWidget(makeLabel(1877, nullptr), 2, 0);
    layout->addWidget(lblMinSize, 2, 1, 1, 4);
    layout->addWidget(m_picture, 3, 0, 1, 5, Qt::AlignHCenter);
    layout->setColumnStretch(4, 1);

    connect(cmbDimArea, &QComboBox::currentIndexChanged, this, &SheetSizeSelector::takeEntry);
    connect(txtW, &QLineEdit::textChanged, this, &SheetSizeSelector::showSizes);
    connect(txtH, &QLineEdit::textChanged, this, &SheetSizeSelector::showSizes);
}

void SheetSizeSelector::choose(int entry, const QSize &size)
{
    cmbDimArea->setCurrentIndex(cmbDimArea->findData(entry));
    takeEntry(); // The list may have shown it already.
    txtW->setText(QString::number(size.width()));
    txtH->setText(QString::number(size.height()));
}

void SheetSizeSelector::takeEntry()
{
    const int entry = cmbDimArea->currentData().toInt();
    const bool isUsual = entry > 0 && entry < OtherSize;
    txtW->setEnabled(!isUsual);
    txtH->setEnabled(!isUsual);
    const QSize size = isUsual ? usualSizes[entry - 1] : firstOtherSize;
    txtW->setText(QString::number(size.width()));
    txtH->setText(QString::number(size.height()));
}

QVariant SheetSizeSelector::entry() const
{
    return cmbDimArea->currentData();
}

QSize SheetSizeSelector::size() const
{
    return {txtW->text().toInt(), txtH->text().toInt()};
}

bool SheetSizeSelector::isLargeEnough() const
{
    return size().width() >= usualSizes[0].width() && size().height() >= usualSizes[0].height();
}

void SheetSizeSelector::setFullScreen(bool fullScreen)
{
    m_isFullScreen = fullScreen;
    showSizes();
}

void SheetSizeSelector::showSizes()
{
    if (size().isEmpty())
        return; // The user is about to type it.
    const QSize withBanner = size() + QSize(0, m_around.banner);
    m_picture->show(size(), m_isFullScreen ? withBanner : withBanner + m_around.frame);
    lblMinSize->setText(sizeText(withBanner));
}
