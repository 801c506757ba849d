// The game's design tables from the JSON of the server's answer.
#include <benchmark/benchmark.h>
#include <simdjson.h>

#include "base/folders.h"
#include "design/designs.h"

using namespace game;

namespace {

const std::string& Answer() {
    static const std::string json = ReadDesignFolder(ContentFolder() / "design", UtcTime());
    return json;
}

void LoadDesigns(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(ReadDesigns(Answer(), [](const RuleError&) {}));
    state.SetBytesProcessed(state.iterations() * int64_t(Answer().size()));
}
BENCHMARK(LoadDesigns)->Unit(benchmark::kMillisecond);

// The reference: the same text is parsed, and no record is made.
void OnlyParseDesigns(benchmark::State& state) {
    for (auto _ : state) {
        simdjson::dom::parser parser;
        benchmark::DoNotOptimize(parser.parse(Answer()).error());
    }
    state.SetBytesProcessed(state.iterations() * int64_t(Answer().size()));
}
BENCHMARK(OnlyParseDesigns)->Unit(benchmark::kMillisecond);

}  // namespace
