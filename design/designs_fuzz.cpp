// Whatever designs a server sends: they are refused with a JsonError, or the balance can be worked out with them.
#include "design/formulas/formulas.h"
#include "design/tables/calendar_news.h"
#include "model/testing/fuzzing.h"

using namespace game;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static Landlord context;
    context.reports.clear();
    try {
        context.designs = *ReadDesigns(AsText(data, size), [](const RuleError&) {});
    } catch (const JsonError&) {
        return 0;
    }
    ZVDivision& room = *context.room;
    const ZVDefaultConfig& config = context.Config();
    int64_t duty, tax;
    Ref<CostRewardObject> rent;
    UtcTime time;
    Finishes([&] { room.CalculateImprovementBenefit(context); });
    Finishes([&] { Formulas::SalePriceFor(context, room, context.user.get(), context.divisions, 5000, duty, tax); });
    Finishes([&] { Formulas::RentalOf(context, room, context.now, rent); });
    Finishes([&] { Formulas::InstantPigReward(context, context.divisions, 900, tax); });
    Finishes([&] { Formulas::RechargedPowerFromLastUsageToNow(context, 10, ZVUserDrone(), time); });
    Finishes([&] { room.GenerateNewNpcApplicants(context, 7, {}, ZVTenantDesign::NpcTenantDesigns(context)); });
    Finishes([&] {
        config.GetAvailablePromotion(context);
        config.TodayNews(context);
    });
    Formulas::NeedGemForCash(context, Formulas::MergeCost(context, context.divisions));
    Formulas::TruckDeliveryArrivalTime(context, 1, config.truckSpeed, config.truckBaseDurationInMinute, 0);
    for (const auto& [id, design] : context.designs.buildings.AllDesigns())
        ZVBuildingDesign::BuildingDesignTree(context, *design);
    return 0;
}
