#include "editor/PropertyWindows.h"

#include "editor/command/frmConfigVelk.h"
#include "objects/buttons/SendVelk.h"

using namespace Qt::StringLiterals;

namespace {
void editCommand(Project &, const Targets &targets, const QString &, QWidget *owner)
{
    frmConfigVelk(*qobject_cast<SendVelk *>(targets.first()), owner).exec();
}

struct Entry
{
    QLatin1StringView name;
    PropertyWindow window;
};
constexpr Entry windows[] = {
    {"COMANDOVELK"_L1, editCommand},
};
} // namespace

PropertyWindow propertyWindow(const PropertyRow &row)
{
    const auto found = std::find_if(std::begin(windows), std::end(windows),
        [&row](const Entry &entry) { return entry.name == QLatin1StringView(row.name); });
    return found == std::end(windows) ? nullptr : found->window;
}
