// An answer of 20 MB, made of the game's own building designs. Aim: 150 MB/s or more.
#include <benchmark/benchmark.h>
#include <simdjson.h>

#include "api/account/general_service.h"
#include "base/folders.h"
#include "base/json.h"
#include "design/designs.h"
#include "design/tables/building_design.h"

using namespace game;

namespace {

// Built by the first call and kept until the program ends, so both benchmarks read the same text.
// They call it before their loops, which keeps the building out of the times.
const std::string& LargeAnswer() {
    static const std::string json = [] {
        const auto answer = FromJson<LoadDesignsResponse>(ReadDesignFolder(ContentFolder() / "design", {}));
        // Taken before the first Edit, so that the loop goes over the original designs and not
        // over the copies it adds.
        const auto rows = answer->buildingDesigns.Get();
        std::size_t size = 0;
        for (int copy = 0; size < 20'000'000; ++copy)
            for (const auto& [id, row] : rows) {
                // The number of the copy makes the key new, as "x" becomes "x0", "x1" and so on.
                // The size is tested after whole copies only and leaves out the keys, so the text
                // ends up somewhat longer than 20 MB. At least one design is needed, or the size
                // would never grow.
                answer->buildingDesigns.Edit()[id + std::to_string(copy)] = row;
                size += ToJson(*row).size();
            }
        return ToJson(*answer);
    }();
    return json;
}

void ReadAnswerOf20MB(benchmark::State& state) {
    const std::string& json = LargeAnswer();
    for (auto _ : state) {
        auto answer = FromJson<LoadDesignsResponse>(json);
        // Freeing the records is left out of the time.
        state.PauseTiming();
        answer.reset();
        state.ResumeTiming();
    }
    // Bytes of all iterations together, from which the library works out the rate.
    state.SetBytesProcessed(state.iterations() * std::ssize(json));
}
BENCHMARK(ReadAnswerOf20MB)->Unit(benchmark::kMillisecond);

void Reference_ParseItWithoutRecords(benchmark::State& state) {
    const std::string& json = LargeAnswer();
    for (auto _ : state) {
        // A new parser each time, so its buffers are allocated anew as part of the time.
        simdjson::dom::parser parser;
        benchmark::DoNotOptimize(parser.parse(json).error());
    }
    state.SetBytesProcessed(state.iterations() * std::ssize(json));
}
BENCHMARK(Reference_ParseItWithoutRecords)->Unit(benchmark::kMillisecond);

}  // namespace
