// Any text is a requirement that player, room and tenant meet or not, or ends in an error that the rules name. As a
// formula of the room, it has the same value whether it was read beforehand or not.
#include "base/texts.h"
#include "design/formulas/building_factors.h"
#include "model/division/room_formula.h"
#include "model/testing/fuzzing.h"

using namespace game;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const Landlord context;
    context.reports.clear();
    const std::string_view text = AsText(data, size);
    const ZVUser& player = *context.user;
    const ZVDivision& room = *context.room;
    Finishes([&] { player.IsMeetRequirement(context, text, &room); });
    Finishes([&] { player.HasEnoughResources(context, text); });
    Finishes([&] { room.IsMeetRequirement(context, text, &player); });
    Finishes([&] { room.BaseRequirement(context, text); });
    Finishes([&] { context.tenants->tenants.begin()->second->IsMeetRequirement(context, text, room); });

    const RoomFormula formula(text);
    if (!formula.IsParsed() || Lowered(text).find("random") != std::string::npos) return 0;
    double parsed = 0, replaced = 0;
    const bool hasValue = Finishes([&] { parsed = formula.ValueFor(context, room); });
    Require(hasValue ==
            Finishes([&] { replaced = ExpressionParser::Eval(room.ReplacePredefinedSymbol(context, text)); }));
    Require(AreSame(parsed, replaced));
    return 0;
}
