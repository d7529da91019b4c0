#include "connection/ClassQBL.h"
#include "connection/Connector.h"
#include "objects/DeviceObject.h"
#include "objects/ObjectKind.h"
#include "toolkit/Members.h"

#include <benchmark/benchmark.h>

// Frames from one gateway with 50 objects of all kinds, beside a house with nothing else and one
// with 5,000 objects: the other 4,950 may make them cost half as much again.

using namespace Qt::StringLiterals;

namespace {

constexpr int ObjectsOfAGateway = 50;

void ReceiveFrames(benchmark::State &state)
{
    Connector qbl;
    const QList<ObjectKind> &kinds = ObjectKind::all();
    std::vector<std::unique_ptr<SheetObject>> objects;
    for (int i = 0; i < state.range(0); ++i) {
        objects.emplace_back(kinds[i % kinds.size()].maker.create(nullptr));
        SheetObject *const object = objects.back().get();
        LetProp(object, u"ServerIp", u"192.168.1.%1"_s.arg(i / ObjectsOfAGateway));
        LetProp(object, u"Configuratore_A", 1);
        LetProp(object, u"Configuratore_PL", 5);
    }
    qbl->GOOnLine(true);

    // Lights, shutters, heating, sound, a breaker, the alarm unit and a contact tell their state.
    const QString frames[] = {u"*1*1*15##"_s, u"*1*0*0##"_s, u"*2*1*15##"_s, u"*#4*0*0*0215##"_s,
        u"*#16*10*1*12##"_s, u"*#18*10*250*0000##"_s, u"*5*11*#1##"_s, u"*25*32#1*30##"_s};
    for (auto _ : state) {
        for (const QString &frame : frames)
            qbl->RX_VelkCmd(u"MON"_s, u"192.168.1.0"_s, u"20000"_s, {}, frame, {});
    }
    state.SetItemsProcessed(state.iterations() * std::size(frames));
}

} // namespace

BENCHMARK(ReceiveFrames)->Arg(ObjectsOfAGateway)->Arg(5000);
