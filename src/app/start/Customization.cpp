#include "app/start/Customization.h"

#include "common/Cipher.h"
#include "common/Folders.h"
#include "common/IniFile.h"
#include "common/Program.h"
#include "objects/Limits.h"
#include "objects/ObjectKind.h"
#include "toolkit/Numbers.h"

#include <QFile>
#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {
/// The text of the file; nothing when a line is not enciphered.
std::optional<QString> decipher(const QString &text)
{
    static const QRegularExpression lineEnd(u"\\r\\n?|\\n"_s);
    QStringList lines = text.split(lineEnd);
    for (QString &line : lines) {
        const auto plain = CifraStringa(line, CipherKey::Project, u"D"_s);
        if (!plain)
            return {};
        line = *plain;
    }
    return lines.join(u'\n');
}
} // namespace

void LoadCustomization()
{
    QFile file(DataFolder() + "/custom.dat"_L1);
    if (!file.open(QFile::ReadOnly))
        return;
    const auto text = decipher(QString::fromLatin1(file.readAll()));
    if (!text)
        return;
    const auto limit = [&text](const QString &key) -> std::optional<int> {
        const QString value = ReadIniText(*text, u"CUSTOMIZE"_s, key);
        if (value.isEmpty())
            return {};
        return int(std::clamp(std::nearbyint(LeadingNumber(value)), 0.0, 10'000.0));
    };

    QStringList keys{u"MAXFOGLI"_s, u"MAXDISPLAYCAMERA"_s};
    for (const ObjectKind &kind : ObjectKind::all())
        keys.append(QString::fromLatin1(kind.limit.key));
    for (const QString &key : keys) {
        if (const auto value = limit(key))
            Limits::set(key, *value);
    }
    Program::MAXSERVER = limit(u"MAXSERVER"_s).value_or(Program::MAXSERVER);
}
