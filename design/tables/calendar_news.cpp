/*
 * Picks news from the calendar in the default config and decides whether to show them to the
 * player. What is valid depends on the context's clock, while the latest news are chosen by start
 * date alone.
 */
#include "design/tables/calendar_news.h"

#include <algorithm>

#include "design/config/default_config.h"
#include "design/designs.h"
#include "design/tables/asset_design.h"
#include "model/rule_context.h"

namespace game {

Ref<const ZVFileDesign> ZVCalendarNews::ZvFileDesign(const RuleContext& context) const {
    return context.GetDesigns().files.FindById(fileDesignId);
}

std::vector<Ref<ZVCalendarNews>> ZVCalendarNews::GetAllValidNews(const RuleContext& context) {
    std::vector<Ref<ZVCalendarNews>> valid;
    // Both bounds are exclusive: news that start or end at this very moment are not valid.
    for (const auto& news : context.Config().calendarNews)
        if (news->startDate.Time() < context.UtcNow() && news->endDate.Time() > context.UtcNow()) valid.push_back(news);
    return valid;
}

Ref<ZVCalendarNews> ZVCalendarNews::LatestNews(const RuleContext& context) {
    Ref<ZVCalendarNews> latest;
    for (const auto& news : context.Config().calendarNews)  // the dates' texts sort like the dates
        if (!latest || news->startDate.str() > latest->startDate.str()) latest = news;
    return latest;
}

bool ZVCalendarNews::ShouldShowNews(const RuleContext& context, std::string_view newsDay, std::string_view today,
                                    std::string_view lastNewsDate) {
    const auto latest = LatestNews(context);
    // A new day is reason enough, even without news; on the same day the latest start date has to
    // be later than the stored one.
    return newsDay != today || (latest && Date(lastNewsDate).Time() < latest->startDate.Time());
}

}  // namespace game
