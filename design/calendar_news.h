// The news of a day or of a longer period.
#pragma once

#include "base/record.h"
#include "model/enums.h"

namespace game {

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
};

}  // namespace game
