// Taking a large city in, and starting in it.
#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <fstream>

#include "atlas/extract/import.h"
#include "atlas/survey.h"
#include "base/folders.h"
#include "base/testing/temp_folder.h"

namespace {

// 500 columns by 400 rows give the 200,000 buildings that the aim below speaks of.
constexpr int kColumns = 500, kRows = 400;  // of houses, some 30 m apart

// Ten digits are needed because a stream writes six by default: the corner at 48.00012 would come
// out as 48.0001.
void WriteCity(const std::filesystem::path& file) {
    std::ofstream out(file);
    out.precision(10);
    out << "<osm version='0.6'>\n";
    for (int house = 0; house < kColumns * kRows; ++house) {
        // The corners go round the house in order. For i = 0 to 3 the latitude part is 0, 0, .4,
        // .4 and the longitude part 0, .5, .5, 0, since i / 2 and (i + 1) / 2 % 2 are whole
        // numbers.
        for (int i = 0; i < 4; ++i)
            out << "<node id='" << house * 4 + i + 1 << "' lat='" << 48 + (house / kColumns + i / 2 * .4) * .0003
                << "' lon='" << 11 + (house % kColumns + (i + 1) / 2 % 2 * .5) * .0004 << "'/>\n";
        out << "<way id='" << house + 1 << "'>";
        // The first node is named again at the end, which closes the outline. Node ids start at 1,
        // so house 1 has nodes 5 to 8.
        for (const int i : {1, 2, 3, 4, 1}) out << "<nd ref='" << house * 4 + i << "'/>";
        out << "<tag k='building' v='yes'/><tag k='addr:street' v='Street " << house / kColumns
            << "'/><tag k='addr:housenumber' v='" << house % kColumns << "'/></way>\n";
    }
    out << "</osm>\n";
}

// The folder is a base and so exists before `source` and `map` are made from its path.
struct LargeCity : TempFolder {
    const std::filesystem::path source = path / "city.osm", map = path / "map.db";
    LargeCity() { WriteCity(source); }
};

// Aim: 200,000 buildings within 30 s and 1 GB. The memory is the whole program's: run it alone.
void ExtractImport(benchmark::State& state) {
    const LargeCity city;
    for (auto _ : state) atlas::Import(city.source, city.map);
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    // Linux gives ru_maxrss in kilobytes. It is a peak that never falls again.
    state.counters["MB"] = static_cast<double>(usage.ru_maxrss) / 1024;
}
BENCHMARK(ExtractImport)->UseRealTime()->Iterations(1)->Unit(benchmark::kMillisecond);

void FirstLook(benchmark::State& state, const std::filesystem::path& map, atlas::LatLng place) {
    for (auto _ : state)
        benchmark::DoNotOptimize(atlas::Survey(base::FetchedFolder() / "tiles", map).Within(place, 500));
}

// Aim: no slower than in Astana.
void ExtractFirstLook(benchmark::State& state) {
    const LargeCity city;
    atlas::Import(city.source, city.map);
    // The middle of the city: .06 / .0003 is row 200 of 400, and .1 / .0004 is column 250 of 500.
    FirstLook(state, city.map, {48.06, 11.1});
}
BENCHMARK(ExtractFirstLook)->Iterations(5)->Unit(benchmark::kMillisecond);

void Reference_ExtractFirstLookInAstana(benchmark::State& state) { FirstLook(state, {}, {51.1759, 71.4386}); }
BENCHMARK(Reference_ExtractFirstLookInAstana)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
