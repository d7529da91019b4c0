#include "objects/household/CameraLNK.h"

using namespace Qt::StringLiterals;

CameraLNK::CameraLNK(QObject *parent) : LabelledDevice(u"Telecamera"_s, parent) { }

void CameraLNK::setADDTelecamera(int address)
{
    if (address < 0 || address > 99)
        return;
    m_address = address;
    emit edited();
}

void CameraLNK::forgetState(Loss reason)
{
    if (reason != Loss::Refresh)
        show(reason == Loss::Gateway ? Look::Unknown : Look::Off);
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
