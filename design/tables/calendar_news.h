// The news of a day or of a longer period.
#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

class RuleContext;
struct ZVFileDesign;

struct ZVCalendarNews : Record {
    FIELDS(ZVCalendarNews, Record,
        (Text,     calendarNewsId)
        (Date,     startDate)
        (Date,     endDate)
        (Text,     title)
        (Text,     content)
        (Text,     fileDesignId)
        (NewsType, newsType)
    )
    std::string_view ModelId() const override { return calendarNewsId; }

    Ref<const ZVFileDesign> ZvFileDesign(const RuleContext& context) const;  // the picture; null when unknown

    static std::vector<Ref<ZVCalendarNews>> GetAllValidNews(const RuleContext& context);
    // Whether it is valid yet or not; null without any.
    static Ref<ZVCalendarNews> LatestNews(const RuleContext& context);
    // Once a day, and whenever there is something new. The arguments are the stored settings "NewsDay" and
    // "LastNewsDate", as they were when the news were last shown, and today in the form of the first.
    static bool ShouldShowNews(const RuleContext& context, std::string_view newsDay, std::string_view today,
                               std::string_view lastNewsDate);
};

}  // namespace game
