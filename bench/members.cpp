/*
 * Times reads and writes of two properties on a small QObject, through a QMetaProperty fetched
 * beforehand and through GetProp and LetProp with a name. The argument 0 or 1 picks the same place
 * in names and values, so runs with equal arguments touch the same property. Finding the
 * QMetaProperty and preparing the name happen before the timed loop.
 */
#include "toolkit/Members.h"

#include <benchmark/benchmark.h>

#include <QMetaProperty>

// Reading and writing by name beside QMetaProperty with the property already at hand: by name may
// cost three times as much.

using namespace Qt::StringLiterals;

namespace {

class Device : public QObject
{
    Q_OBJECT
    Q_PROPERTY(int Configuratore_PL MEMBER point)
    Q_PROPERTY(QString ServerIp MEMBER serverIp)

public:
    int point = 0;
    QString serverIp;
};

const QVariant values[] = {12, u"127.0.0.1"_s};
const char *const names[] = {"Configuratore_PL", "ServerIp"};

QMetaProperty propertyOf(const benchmark::State &state)
{
    const QMetaObject &type = Device::staticMetaObject;
    return type.property(type.indexOfProperty(names[state.range(0)]));
}

void ReadDirectly(benchmark::State &state)
{
    const Device device;
    const QMetaProperty property = propertyOf(state);
    for (auto _ : state)
        benchmark::DoNotOptimize(property.read(&device));
}

void ReadByName(benchmark::State &state)
{
    const Device device;
    // Upper case makes the name differ from the declared spelling, "SERVERIP" against "ServerIp",
    // so an exact comparison would not match.
    const QString name = QString::fromLatin1(names[state.range(0)]).toUpper();
    for (auto _ : state)
        benchmark::DoNotOptimize(GetProp(&device, name));
}

void WriteDirectly(benchmark::State &state)
{
    Device device;
    const QMetaProperty property = propertyOf(state);
    for (auto _ : state)
        benchmark::DoNotOptimize(property.write(&device, values[state.range(0)]));
}

void WriteByName(benchmark::State &state)
{
    Device device;
    const QString name = QString::fromLatin1(names[state.range(0)]).toUpper();
    for (auto _ : state)
        benchmark::DoNotOptimize(LetProp(&device, name, values[state.range(0)]));
}

}

// Both ends of the range count. A further property needs an entry in both arrays and a wider range
// here.
BENCHMARK(ReadDirectly)->DenseRange(0, 1);
BENCHMARK(ReadByName)->DenseRange(0, 1);
BENCHMARK(WriteDirectly)->DenseRange(0, 1);
BENCHMARK(WriteByName)->DenseRange(0, 1);

#include "members.moc"
