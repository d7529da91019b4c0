#pragma once

#include <QHash>
#include <QString>
#include <QVariant>

#include <algorithm>
#include <vector>

/// One property that a skin gives to a part of a console in one state.
struct Var_Status
{
    QString VarName;
    int Key = 0; ///< Group of controls × 10000 + state.
    int ID = 0;  ///< The state.
    int PropertyType = 0;
    int PropertyIndex = 0;
    QVariant Value;
};

/// The looks of one group of controls in one state, in the order of the skin.
class Vars_Status
{
public:
    /// The record of a property index; it is made when there is none yet.
    Var_Status &record(int PropertyIndex)
    {
        const auto found = std::find_if(m_records.begin(), m_records.end(),
            [&](const Var_Status &record) { return record.PropertyIndex == PropertyIndex; });
        if (found != m_records.end())
            return *found;
        Var_Status &added = m_records.emplace_back();
        added.PropertyIndex = PropertyIndex;
        return added;
    }

    auto begin() const { return m_records.cbegin(); }
    auto end() const { return m_records.cend(); }

private:
    std::vector<Var_Status> m_records;
};

/// All the looks of a console, by Var_Status::Key.
using VarStatusTable = QHash<int, Vars_Status>;
