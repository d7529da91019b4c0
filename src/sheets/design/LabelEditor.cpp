#include "sheets/design/LabelEditor.h"

#include "common/Formats.h"
#include "objects/drawing/SheetLabel.h"
#include "project/SheetGeometry.h"
#include "toolkit/Members.h"
#include "toolkit/Units.h"

#include <QApplication>
#include <QMimeData>
#include <QScrollBar>
#include <QTextBlock>
#include <QTextLayout>
#include <QtMath>

using namespace Qt::StringLiterals;

LabelEditor::LabelEditor(SheetLabel &label, const QColor &ground, QWidget *surface)
    : TextField(surface), m_label(label)
{
    setObjectName(u"txtLBL"_s);
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    document()->setDocumentMargin(label.margin());
    setFont(toPixels(label.Font));
    setLineWrapMode(label.WordWrap || label.Orientation == 1 ? WidgetWidth : NoWrap);
    setWordWrapMode(label.Orientation == 1 ? QTextOption::WrapAnywhere : QTextOption::WordWrap);
    QPalette colours;
    colours.setColor(QPalette::Text, toColour(label.ForeColor));
    colours.setColor(QPalette::Base, ground);
    setPalette(colours);

    setPlainText(label.shownText());
    selectAll();
    follow();
    connect(this, &QPlainTextEdit::textChanged, this, &LabelEditor::change);
    connect(&label, &SheetLabel::edited, this, &LabelEditor::follow);
    connect(&label, &QObject::destroyed, this, &QObject::deleteLater);
    // After a dialog or another program the user goes on, and may drag text there. Other windows of
    // this program may change the label.
    connect(qApp, &QApplication::focusChanged, this, [this](const QWidget *, const QWidget *now) {
        if (now && now != this && !QApplication::activeModalWidget()
            && !QApplication::activePopupWidget()) // Its menu.
            hide();
    });
    show();
    setFocus();
}

void LabelEditor::follow()
{
    const QRect place = toPixels(m_label.bounds());
    // Below one line nothing could be read.
    setGeometry(QRect(place.topLeft(), place.size().expandedTo({8, fontMetrics().height()})));
}

void LabelEditor::change()
{
    LetProp(&m_label, u"Caption", inOneLine(toPlainText()));
    const SheetGeometry sheet(parentWidget()->size());
    m_label.propertyEdited(u"Caption", sheet.area().size());
    if (m_label.AutoSize)
        m_label.moveTo(sheet.cornerInside(m_label.bounds()));
}

/// Pasted with the end of its line, a text would be out of sight above the cursor.
void LabelEditor::insertFromMimeData(const QMimeData *source)
{
    if (source->hasText())
        insertPlainText(inOneLine(source->text()));
}

void LabelEditor::inputMethodEvent(QInputMethodEvent *event)
{
    TextField::inputMethodEvent(event);
    follow();
    if (!m_label.AutoSize || event->preeditString().isEmpty())
        return;
    // The label doesn't make room yet for what is only being composed.
    const QSizeF written = document()->firstBlock().layout()->boundingRect().size();
    resize(size().expandedTo({qCeil(written.width()), qCeil(written.height()) + 1}));
    horizontalScrollBar()->setValue(0);
}

void LabelEditor::keyPressEvent(QKeyEvent *event)
{
    constexpr Qt::Key ends[] = {
        Qt::Key_Escape, Qt::Key_Return, Qt::Key_Enter, Qt::Key_Tab, Qt::Key_Backtab};
    if (!std::ranges::count(ends, event->key()))
        return TextField::keyPressEvent(event);
    finish();
}

void LabelEditor::finish()
{
    hide();
    parentWidget()->setFocus();
}

void LabelEditor::hideEvent(QHideEvent *event)
{
    if (!event->spontaneous()) // Else the window was only minimised.
        deleteLater();
}
