#pragma once

#include "objects/ObjectView.h"
#include "objects/buttons/CommandButton.h"

#include <QPixmap>

class GSlider;
class MyButton;

/// The buttons and the slider of a command button.
class CommandButtonView : public ObjectView
{
    Q_OBJECT

public:
    CommandButtonView(CommandButton *object, QWidget *parent);

protected:
    void refresh() override;

private:
    /// What a picture of the installer's is made from.
    struct Source
    {
        QString file;
        QSize room;
        int maskColour = 0;

        bool operator==(const Source &) const = default;
    };
    struct Button
    {
        MyButton *widget = nullptr;
        Source source;
        QPixmap picture;
    };
    MyButton *addButton(CommandButton::Side side);
    void addSlider();
    void refreshButton(CommandButton::Side side, const ButtonLook &look, const QString &file);
    /// For screen readers, of a button without a caption.
    QString nameOf(CommandButton::Side side) const;
    void refreshSlider();

    CommandButton &m_object;
    Button m_buttons[2];
    GSlider *m_slider;
};
