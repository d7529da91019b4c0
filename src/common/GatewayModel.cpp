#include "common/GatewayModel.h"

using namespace Qt::StringLiterals;

QString GatewayModel(int type)
{
    static const QHash<int, QString> models{{0, u"QV100"_s}, {1, u"QV101"_s}, {2, u"QVSERVER"_s},
        {3, u"QVGSM"_s}, {4, u"QV200"_s}, {6, u"QV106"_s}, {7, u"QV107"_s}, {11, u"QVSERVER2"_s},
        {12, u"QV112"_s}, {18, u"QV118"_s}, {19, u"QV119"_s}};
    return models.value(type);
}
