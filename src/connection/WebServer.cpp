#include "connection/WebServer.h"

#include "common/Formats.h"

namespace {

void addOnce(QList<int> &codes, int code)
{
    if (!codes.contains(code))
        codes.append(code);
}

} // namespace

WebServer::WebServer() : Key(NewGUID()) { }

void WebServer::forgetModel()
{
    Tipo = -1;
    m_managedKO.clear();
}

void WebServer::AddRequestKO(int code)
{
    addOnce(m_requestKO, code);
}

void WebServer::AddKOManaged(int code)
{
    addOnce(m_managedKO, code);
}
