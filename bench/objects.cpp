#include "connection/ClassQBL.h"
#include "connection/Connector.h"
#include "objects/actuators/AttLuciQBL30.h"

#include <benchmark/benchmark.h>

// A frame from one gateway with 50 lamps of its own, beside a house with nothing else and one with
// 5,000 lamps: the other 4,950 may make it cost half as much again.

using namespace Qt::StringLiterals;

namespace {

constexpr int LampsOfAGateway = 50;

void ReceiveFrame(benchmark::State &state)
{
    Connector qbl;
    std::vector<std::unique_ptr<AttLuciQBL30>> lamps;
    for (int i = 0; i < state.range(0); ++i) {
        auto lamp = std::make_unique<AttLuciQBL30>();
        lamp->setServerIp(u"192.168.1.%1"_s.arg(i / LampsOfAGateway));
        lamp->setProperty("Configuratore_A", i % 9 + 1);
        lamp->setProperty("Configuratore_PL", i % LampsOfAGateway / 9);
        lamps.push_back(std::move(lamp));
    }
    const QString frames[] = {u"*1*1*15##"_s, u"*1*0*15##"_s};
    int turn = 0;
    for (auto _ : state)
        qbl->RX_VelkCmd(u"MON"_s, u"192.168.1.0"_s, u"20000"_s, {}, frames[turn ^= 1], {});
}

} // namespace

BENCHMARK(ReceiveFrame)->Arg(LampsOfAGateway)->Arg(5000);
BENCHMARK_MAIN();
