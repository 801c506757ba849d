#pragma once

#include <string_view>

#include "base/record.h"

namespace engine {

// Sets the record's fields from the first element named `tag`: each from the element of its name inside, a list from
// the elements inside that. False if there is no such element. Throws base::JsonError for a value that does not fit.
bool ReadXml(base::Record& record, std::string_view xml, std::string_view tag);

}  // namespace engine
