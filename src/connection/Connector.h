#pragma once

#include <memory>

class ClassQBL;

/// Holds the shared ClassQBL: the first holder makes it, the last one releases it.
class Connector
{
public:
    Connector();
    ~Connector();

    ClassQBL *get() const { return m_shared.get(); }
    ClassQBL *operator->() const { return m_shared.get(); }

private:
    std::shared_ptr<ClassQBL> m_shared;
};
