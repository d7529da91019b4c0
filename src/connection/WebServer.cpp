#include "connection/WebServer.h"

#include "common/Formats.h"
#include "common/Language.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

void addOnce(QList<int> &codes, int code)
{
    if (!codes.contains(code))
        codes.append(code);
}

} // namespace

WebServer::WebServer() : Key(NewGUID()) { }

void WebServer::ResetCounterUPD()
{
    UpdateProgress::operator=({});
}

void WebServer::RestartCycle()
{
    ResetCounterUPD();
    m_managedKO.clear(); // Another model may stand in its place by now.
    FORCE_UPD = true;
    Tipo = -1;
}

void WebServer::SetSysStr(const QString &key)
{
    static const QHash<QString, int> texts{{u"ILL"_s, 1859}, {u"AUT"_s, 1860}, {u"AI"_s, 1861},
        {u"DIFF"_s, 1862}, {u"TERMO"_s, 1863}, {u"LOAD"_s, 1864}, {u"PP"_s, 1865}, {u"GE"_s, 2096},
        {u"LM"_s, 2505}};
    if (const int id = texts.value(key))
        CurSysUPDstr = GetLangString(id);
}

void WebServer::AddRequestKO(int code)
{
    addOnce(m_requestKO, code);
}

void WebServer::AddKOManaged(int code)
{
    addOnce(m_managedKO, code);
}
