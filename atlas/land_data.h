#pragma once

#include <cstdint>
#include <string>

#include "atlas/outline.h"

namespace atlas {

// What is known about a piece of land, sorted and without what we do not draw. All positions are metres of the unrolled
// globe from `corner`.
struct LandData {
    enum LandKind : std::uint8_t {
        kGrass,
        kPark,
        kWood,
        kField,  // where no tree stands: airfields, farmland
        kWater,
        kPitch,
        kTrack,  // for runners
        kPlayground,
        kParking,
        kPlaza,
        kSand,
        kYard,  // of works, garages, railways and building sites; rock
    };
    enum Rank : std::uint8_t { kPath, kService, kStreet, kAvenue, kMotorway, kRail, kFerry };
    enum SpotKind : std::uint8_t { kPlace, kBusStop, kSignals, kCrossing, kTree, kFountain, kMonument };

    struct Building {
        // What its look tells. Looks from kTower on have few floors, however high they are.
        enum Look : std::uint8_t {
            kHouse,
            kChurch,
            kOrthodox,
            kMosque,
            kSynagogue,
            kTemple,
            kTower,
            kMinaret,
            kLighthouse,
            kChimney,
            kTank
        };

        std::string id, name, street, number, usage;
        Ring ring;
        std::vector<Ring> courtyards;  // they run the other way round
        glm::vec2 middle;
        int levels = 0;
        bool hasGuessedLevels = false;
        Look look = kHouse;
        float height = 0;  // real metres, as it is tagged; 0: unknown
        float scale = 1;  // real metres at the building's own latitude: its size must not depend on where the map began
        std::uint32_t wall = 0, roof = 0;  // colours that are known; 0: none

        // Metres from west to east, up, and from north to south. Rooms and prices follow from it, so it never changes,
        // however the building is drawn.
        glm::vec3 Size() const;
        bool IsPlace() const { return !name.empty() && !usage.empty(); }  // that one can visit
    };
    struct Road {
        Ring line;
        glm::vec2 low, high;
        Rank rank = kPath;
        bool isBridge = false, isHidden = false;  // hidden: in a tunnel, or a pavement that we draw beside every street
        std::string name, usage;

        bool IsRamp() const { return usage.ends_with("_link"); }
        bool IsTram() const { return rank == kRail && usage == "tram"; }
    };
    struct Land {
        Ring ring;
        std::vector<Ring> holes;  // counted odd and even with the ring
        glm::vec2 low, high;
        LandKind kind = kGrass;
        std::string name, usage;

        bool IsTreeless() const { return kind != kGrass && kind != kPark && kind != kWood; }
        // These lie over open water, as piers do.
        bool IsLot() const { return kind == kPitch || kind == kPlayground || kind == kParking || kind == kPlaza; }
    };
    struct Line {  // a fence, a row of trees, a narrow water, or a way of aeroplanes
        enum Kind : std::uint8_t { kFence, kTrees, kStream, kRunway } kind = kFence;
        Ring line;
        glm::vec2 low, high;
        static constexpr float kWidest = 48;  // wider rivers are mapped as areas, too
        float width = 0;                      // real metres, of waters and runways
        std::string name;
    };
    struct Spot {  // what has a point but no outline; places of interest also come from buildings
        SpotKind kind = kPlace;
        glm::vec2 position;
        std::string id, name, usage, street, number;
    };

    glm::dvec2 corner;
    bool isTile = false;  // with streets, so that no town is made up there
    std::vector<Building> buildings;
    std::vector<Road> roads;
    std::vector<Land> lands;
    std::vector<Line> lines;
    std::vector<Spot> spots;

    // These work out bounds and middles, and turn outlines the right way round.
    Building& AddBuilding(Ring ring, float scale);
    Road& AddRoad(Ring line);
    Land& AddLand(Ring ring, LandKind kind, std::vector<Ring> holes = {});
    Line& AddLine(Ring line, Line::Kind kind);

    void Clear(const Square& square);  // makes room for other land
};

}  // namespace atlas
