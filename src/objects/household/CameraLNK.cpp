#include "objects/household/CameraLNK.h"

#include "objects/PropertyRow.h"

using namespace Qt::StringLiterals;

CameraLNK::CameraLNK(QObject *parent) : LabelledDevice(u"Telecamera"_s, parent) { }

void CameraLNK::setADDTelecamera(int address)
{
    if (address < 0 || address > 99)
        return;
    m_address = address;
    emit edited();
}

DocumentRows CameraLNK::documentRows()
{
    static constexpr DocumentRow rows[] = {
        {"tipo", "telecamera", Form::Constant},
        {"index", "Index", Form::Number},
        {"ServerIp", "ServerIp", Form::Text},
        {"pwdvelk", "PwdVelk", Form::Text},
        {"tagstring", "TagString", Form::Hex},
        {"txtetichetta", "Etichetta", Form::Hex},
        {"addtelecamera", "ADDTelecamera", Form::Number},
        {"camerapwd", "CameraPwd", Form::Text},
        {"leveltelecamera", "LevelTelecamera", Form::Number},
        {"TipoIMM", "TipoIMM", Form::Number},
        {"left", "Left", Form::Decimal},
        {"top", "Top", Form::Decimal},
        {"width", "Width", Form::Decimal},
        {"height", "Height", Form::Decimal},
        {"visible", "1", Form::Constant},
        {"layer", "WhatsThisHelpID", Form::Decimal},
        {"invisibleruntime", "InvisibleRunTime", Form::Flag},
        {"addressmode", "AddressMode", Form::Number},
        {"systemaddress", "SystemAddress", Form::Number},
        {"pictureon", "PictureOn", Form::Picture},
        {"pictureoff", "PictureOff", Form::Picture},
        {"pictureunknow", "PictureUnknow", Form::Picture},
    };
    return rows;
}

const PropertyRows &CameraLNK::propertyRows()
{
    static const PropertyRows rows{
        .appearance = Rows::size + Rows::invisible + Rows::notes()
            + Rows::List{{530, "Etichetta", Edit::Label{1024}}} + Rows::pictures,
        .configuration = Rows::gateway
            + Rows::List{{1978, "CameraPwd", Edit::Text{100, "0-9A-Z", true}},
                {534, "ADDTelecamera", Edit::Number{0, 95}},
                {1591, "LevelTelecamera", Edit::List{{{1592, 3}, {1593, 2}}}}},
    };
    return rows;
}
