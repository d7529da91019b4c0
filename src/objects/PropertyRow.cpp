#include "objects/PropertyRow.h"

#include "objects/BusAddress.h"
#include "objects/StatePicture.h"

#include <QObject>

namespace {
bool hasSizeOfPicture(const QObject &o)
{
    return StatePicture::side(o.property("TipoIMM").toInt()) > 0;
}
bool hasSizeOfText(const QObject &o)
{
    return o.property("AutoSize") == true;
}
bool hasFixedWidth(const QObject &o)
{
    return hasSizeOfPicture(o) || (hasSizeOfText(o) && o.property("WordWrap") == false);
}
bool hasFixedHeight(const QObject &o)
{
    return hasSizeOfPicture(o) || hasSizeOfText(o);
}
bool hasFixedAddress(const QObject &o)
{
    return o.property("AddressMode") == 0;
}
bool hasSystemAddress(const QObject &o)
{
    return !hasFixedAddress(o);
}
bool isOnPrivateRiser(const QObject &o)
{
    return o.property("LivelloQBL") == BusAddress::PrivateRiser;
}
bool leadsToNoSheet(const QObject &o)
{
    return o.property("LinkType") != 6;
}
bool leadsToNoPage(const QObject &o)
{
    return o.property("LinkType") != 7;
}
bool startsProgram(const QObject &o)
{
    return o.property("LinkType") == 10;
}
bool startsNoProgram(const QObject &o)
{
    return !startsProgram(o);
}
} // namespace

using enum Qt::Orientation;

const Rows::List Rows::object{
    {524, "Index"},
    {528, "WhatsThisHelpID", Edit::OfProject::Layers},
};
const Rows::List Rows::place{
    {531, "Left", Edit::Place{Horizontal}},
    {532, "Top", Edit::Place{Vertical}},
};
const Rows::List Rows::size{
    {545, "Width", Edit::Extent{Horizontal}, hasFixedWidth},
    {546, "Height", Edit::Extent{Vertical}, hasFixedHeight},
};
const Rows::List Rows::invisible{{1645, "InvisibleRunTime", Edit::YesNo()}};
const Rows::List Rows::fault{{1306, "PictureGuasto", Edit::Picture{604, 603}}};
const Rows::List Rows::pictures{
    {605, "PictureOn", Edit::Picture{604, 603}},
    {606, "PictureOff", Edit::Picture{604, 603}},
    {1230, "PictureUnknow", Edit::Picture{604, 603}},
    {607, "TipoIMM", Edit::List{ValueLists::PictureSize}},
};
const Rows::List Rows::states = pictures + List{{598, "MaskColor", Edit::Colour()}};
const Rows::List Rows::switched{
    {2090, "PictureOff", Edit::Picture{604, 603}},
    {2089, "PictureOn", Edit::Picture{604, 603}},
    {1230, "PictureUnknow", Edit::Picture{604, 603}},
    {607, "TipoIMM", Edit::List{ValueLists::PictureSize}},
    {598, "MaskColor", Edit::Colour()},
    {564, "Etichetta", Edit::Text()},
};
const Rows::List Rows::gateway{
    {525, "PwdVelk", Edit::Text{9, "0-9", true}},
    {526, "ServerIp", Edit::Address(), hasSystemAddress},
    {1934, "SystemAddress", Edit::Number{1, 100000}, hasFixedAddress},
    {1931, "AddressMode", Edit::List{ValueLists::AddressMode}},
};
const Rows::List Rows::level{
    {1245, "AddInterFaceQBL", Edit::Number{0, 15}, isOnPrivateRiser},
    {1242, "LivelloQBL", Edit::List{ValueLists::Level}},
};
const Rows::List Rows::actuator{
    {1838, "Gruppi", Edit::Groups()},
    {620, "Configuratore_M", Edit::List{ValueLists::Pul}},
    {621, "Configuratore_PL", Edit::List{ValueLists::Addr15}},
    {622, "Configuratore_A", Edit::List{ValueLists::Digit10}},
};
const Rows::List Rows::link{
    {2219, "LinkAddress", Edit::Text{100}, leadsToNoPage, startsNoProgram},
    {2512, "LinkAddress", Edit::Text{100}, nullptr, startsProgram},
    {2208, "LinkType", Edit::List{ValueLists::Links}},
};

Rows::List Rows::linkedSheet(int caption)
{
    return {{caption, "LinkSheet", Edit::OfProject::Sheets, leadsToNoSheet}};
}

Rows::List Rows::notes(int caption)
{
    return {{caption, "TagString", Edit::Text{30}}};
}

Rows::List Rows::label(int length, bool isCut)
{
    return {{530, "Etichetta", Edit::Text{length, "", false, isCut}}};
}

Rows::List Rows::buttonLook(int pictureUp, int backColorUp, const List &captions)
{
    const List picture{
        {1573, "CaptionAlign", Edit::List{ValueLists::PicturePos}},
        {1269, "PicturePosition", Edit::List{ValueLists::PicturePos}},
        {592, "PictureDown", Edit::Picture{594, 593}},
        {pictureUp, "PictureUp", Edit::Picture{594, 593}},
        {567, "Font", Edit::Font()},
        {566, "ForeColor", Edit::Colour()},
        {1255, "CaptionEffect", Edit::List{ValueLists::CaptionEffect}},
    };
    const List colours{
        {598, "MaskColor", Edit::Colour()},
        {1254, "Backover", Edit::Colour()},
        {599, "BackColorDown", Edit::Colour()},
        {backColorUp, "BackColorUp", Edit::Colour()},
    };
    return picture + captions + colours;
}
