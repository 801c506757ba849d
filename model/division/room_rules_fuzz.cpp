// Whatever room a server sends: its prices, rent and space can be worked out, or end in an error that the rules name.
#include "design/formulas/formulas.h"
#include "model/testing/fuzzing.h"

using namespace game;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const Landlord context;
    context.reports.clear();
    const auto room = std::make_shared<ZVDivision>();
    try {
        ReadJson(*room, AsText(data, size));
    } catch (const JsonError&) {
        return 0;
    }
    int64_t distanceDuty, stampDuty;
    Ref<CostRewardObject> rent;
    Finishes([&] { Formulas::RentalOf(context, *room, context.now, rent); });
    Finishes([&] { Formulas::UserDailyBasicRental(context, {room}); });
    Finishes([&] {
        Formulas::MergeCost(context, {room});
        Formulas::SellToSystemPrice(context, *room);
    });
    Finishes([&] { room->PriceForUser(context, distanceDuty, stampDuty); });
    Finishes([&] { room->IsMeetRequirement(context, "availablespace+count(tag:seat)+sqm>floor", context.user.get()); });
    Finishes([&] {
        room->CalculateImprovementBenefit(context);
        room->DivisionScore(context);
    });
    return 0;
}
