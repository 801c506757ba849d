#pragma once

#include <string>

namespace client {

// What players and the server write, for samples: short or long and in several languages.
struct SampleTexts {
    std::string person = "Mira Chen";
    std::string street = "12 Harbour Street";
    std::string company = "Corner Café";
    std::string message = "See you at the market!";
};

}  // namespace client
