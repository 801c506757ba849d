#include <algorithm>

#include "engine/maps/site.h"

// Waters that the map has as a line.
namespace engine {

void FindStreams(Site& site) {
    atlas::Shores shores;
    for (const Site::House& house : site.houses) shores.houses.push_back(&house.ring);
    for (const Site::Land& land : site.lands)
        if (land.Is(LandData::kWater)) shores.waters.push_back(&land.area);
    for (const Site::Line& item : site.lines)
        if (item.source->kind == LandData::Line::kStream)
            for (const Ring& piece : CutLine(item.line, site.square.Grown(Grid::kMargin)))
                std::ranges::move(atlas::StreamsAlong(piece, item.source->width, shores),
                                  std::back_inserter(site.streams));
}

void PaintStreams(Site& site) {
    for (const auto& [line, width] : site.streams) {
        site.paint.Stroke(line, width + 3, Paving::kBank, GroundLayer::kBanks, true);
        site.paint.Stroke(line, width, Paving::kWater, GroundLayer::kWaters, true);
        site.cover.Pave(line, width + 2, Cover::kBlocked);
    }
}

}  // namespace engine
