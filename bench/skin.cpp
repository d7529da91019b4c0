// A project with 9,000 lamps gives each of them its look from the skin. The yardstick reads the
// description anew for ten of them only.
#include "skin/Skin.h"
#include "skin/SkinReader.h"
#include "skin/SkinTarget.h"
#include "skin/SkinValue.h"

#include <benchmark/benchmark.h>

#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {

class Lamp : public SkinTarget
{
public:
    bool SetProp(const SkinValue &value) override
    {
        m_pictures.insert(value.name, value.text);
        return true;
    }

private:
    QHash<QString, QString> m_pictures;
};

/// A description with as many nodes as the default skin will have.
class SkinFile
{
public:
    SkinFile()
    {
        QFile file(folder.filePath(u"skin.xml"_s));
        if (!file.open(QIODevice::WriteOnly))
            qFatal("No place for the skin");
        file.write("<QUORVANE_SKIN><synoptic>");
        for (int i = 0; i < 200; ++i)
            file.write("<lamp" + QByteArray::number(i)
                + "><STATUS_IMG><ON TYPE='1'>on</ON><OFF TYPE='1'>off</OFF><DAMAGE "
                  "TYPE='1'>bad</DAMAGE>"
                  "<UNKNOWN TYPE='1'>what</UNKNOWN></STATUS_IMG></lamp"
                + QByteArray::number(i) + ">");
        file.write("</synoptic></QUORVANE_SKIN>");
    }

    QTemporaryDir folder;
};

void apply(benchmark::State &state, int lamps, bool readEachTime)
{
    const SkinFile skin;
    for (auto _ : state) {
        Skin::active().read(skin.folder.path(), skin.folder.path());
        for (int i = 0; i < lamps; ++i) {
            if (readEachTime)
                Skin::active().read(skin.folder.path(), skin.folder.path());
            Lamp lamp;
            ApplySkinXml(u"//synoptic/lamp150"_s, &lamp);
            benchmark::DoNotOptimize(lamp);
        }
    }
}

}

BENCHMARK_CAPTURE(apply, nine_thousand_lamps, 9000, false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(apply, yardstick_ten_readings, 10, true)->Unit(benchmark::kMillisecond);
