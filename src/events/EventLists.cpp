#include "events/EventLists.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

constexpr EventColumn columns[] = {
    {155, nullptr, "T.ID_STATO_TRATTAMENTO", EventColumn::Icon},
    {156, "L.DATA_EVENTO", "T.DATA_INIZIO_EVENTO", EventColumn::Date},
    {157, nullptr, "T.DATA_INCARICO", EventColumn::Date},
    {158, nullptr, "T.DATA_CHIUSURA", EventColumn::Date},
    {159, nullptr, "T.DATA_FINE_EVENTO", EventColumn::Date},
    {160, "L.STATO_ALL_CAMPO", "T.STATO_ULTIMO_ALL_CAMPO_VAR", EventColumn::Icon},
    {161, nullptr, "T.NOTA"},
    {162, "L.DESCRI_PROGETTO", "L.DESCRI_PROGETTO"},
    {163, "L.DESCRI_INTERFACCIA", "L.DESCRI_INTERFACCIA"},
    {164, "L.ADDR_INTERFACCIA", "L.ADDR_INTERFACCIA"},
    {165, "L.PORTA_INTERFACCIA", "L.PORTA_INTERFACCIA", EventColumn::Number},
    {166, "L.ART_INTERFACCIA", "L.ART_INTERFACCIA"},
    {167, "L.VER_FRW_INTERFACCIA", "L.VER_FRW_INTERFACCIA"},
    {168, "L.PROVENIENZA_EVENTO", "L.PROVENIENZA_EVENTO"},
    {169, "L.DESCRI_PROVENIENZA", "L.DESCRI_PROVENIENZA"},
    {170, "L.DESCRI_TIPOLOGIA", "L.DESCRI_TIPOLOGIA"},
    {172, "L.DESCRI_EVENTO", "L.DESCRI_EVENTO"},
    {173, "L.PARAM_EVENTO", "L.PARAM_EVENTO", EventColumn::Number},
    {174, "L.VALORE", "L.VALORE", EventColumn::Number},
    {175, "L.DESCRI_TIPO_EVENTO", nullptr},
    {176, nullptr, "T.DATA_FORZATURA_RESET", EventColumn::Date},
    {177, "L.ID_CATEGORIA", nullptr, EventColumn::Icon},
    {178, "S.DATA_EVENTO", nullptr, EventColumn::Date},
};

constexpr EventIcon icons[] = {
    {187, u'!', 0xD03030},
    {188, u'…', 0x2060D0},
    {189, u'✓', 0x808080},
    {190, u'i', 0x3080C0},
    {191, u'!', 0xE08A00},
    {132, u'✎', 0x607080},
    {193, u'▲', 0xD03030},
    {194, u'▼', 0x309050},
    {192, u'✕', 0x8050A0},
};

struct IconColumn
{
    int column;
    int texts[3];
};
constexpr IconColumn iconColumns[] = {
    {155, {187, 188, 189}}, {160, {193, 194, 192}}, {177, {191, 190, 132}}};

} // namespace

const EventColumn &EventColumn::of(int text)
{
    return *std::ranges::find(columns, text, &EventColumn::text);
}

const QList<EventList> &EventList::all()
{
    static const QList<int> gateway{164, 165, 166, 167};
    static const QList<EventList> all{
        {
            .name = "grdEventi",
            .tool = "eventi",
            .title = 103,
            .isLive = true,
            .columns = {177, 170, 172, 174, 173, 169, 163, 156, 175, 160},
            .offered = QList<int>{162} + gateway + QList<int>{168},
            .fixed = {177, 170, 172, 169, 156},
        },
        {
            .name = "grdEventiGRP",
            .tool = "eventigrp",
            .title = 104,
            .columns = {177, 178, 162, 156, 163, 170, 172, 169, 175, 160},
            .offered = gateway + QList<int>{168, 173, 174},
            .fixed = {177, 178, 156, 170, 172},
            .group = 178,
        },
        {
            .name = "grdAllarmi",
            .tool = "allarmi",
            .title = 105,
            .isOfTreatments = true,
            .isLive = true,
            .order = Qt::DescendingOrder,
            .condition = " AND T.STATO_ULTIMO_ALL_CAMPO_VAR=1",
            .columns = {155, 156, 170, 172, 169, 168, 163, 157},
            .offered = QList<int>{160, 161, 162} + gateway + QList<int>{173, 174},
            .fixed = {155, 156, 170, 172, 169},
        },
        {
            .name = "grdTratt",
            .tool = "trattamento",
            .title = 107,
            .isOfTreatments = true,
            .isForOperators = true,
            .isLive = true,
            .order = Qt::DescendingOrder,
            .condition = " AND T.ID_STATO_TRATTAMENTO IN (1, 2)",
            .columns = {155, 170, 172, 169, 168, 163, 156, 157, 159, 176, 160},
            .offered = QList<int>{161, 162} + gateway + QList<int>{173, 174},
            .fixed = {155, 170, 172, 169, 156},
        },
        {
            .name = "grdTrattTot",
            .tool = "trattamentotot",
            .title = 109,
            .isOfTreatments = true,
            .isForOperators = true,
            .columns = {155, 170, 172, 169, 168, 163, 156, 157, 159, 176, 158, 160},
            .offered = QList<int>{161, 162} + gateway + QList<int>{173, 174},
            .fixed = {155, 170, 172, 169, 156},
        },
    };
    return all;
}

const EventIcon &EventIcon::of(int text)
{
    return *std::ranges::find(icons, text, &EventIcon::text);
}

const EventIcon *EventIcon::of(int column, int value)
{
    const auto *found = std::ranges::find(iconColumns, column, &IconColumn::column);
    const bool isKnown = found != std::end(iconColumns) && value >= 1 && value <= 3;
    return isKnown ? &of(found->texts[value - 1]) : nullptr;
}

QIcon EventIcon::picture() const
{
    static QHash<int, QIcon> drawn;
    QIcon &icon = drawn[text];
    if (icon.isNull()) {
        icon = draw();
        icon.addPixmap(draw(), QIcon::Selected); // Not tinted.
    }
    return icon;
}

QPixmap EventIcon::draw() const
{
    constexpr int size = 64; // Enough for a screen of high resolution.
    QPixmap picture(size, size);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(colour));
    painter.drawEllipse(picture.rect().adjusted(2, 2, -2, -2));
    QFont font(u"DejaVu Sans"_s);
    font.setPixelSize(size * 5 / 8);
    font.setBold(true);
    painter.setFont(font);
    painter.setPen(Qt::white);
    painter.drawText(picture.rect(), Qt::AlignCenter, QString(sign));
    return picture;
}
