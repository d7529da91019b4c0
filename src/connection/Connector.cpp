#include "connection/Connector.h"

#include "connection/ClassQBL.h"

Connector::Connector()
{
    static std::weak_ptr<ClassQBL> shared;
    m_shared = shared.lock();
    if (!m_shared) {
        m_shared = std::make_shared<ClassQBL>();
        shared = m_shared;
    }
}

Connector::~Connector() = default;
