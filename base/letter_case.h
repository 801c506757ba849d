#pragma once

#include <string>
#include <string_view>

namespace base {

std::string Uppered(std::string_view text);  // in all alphabets, as Lowered

}  // namespace base
