#include "base/translate.h"

#include <doctest/doctest.h>

#include "base/json.h"

using namespace base;

TEST_CASE("a text is shown in the player's language, or in English where the table has none") {
    CHECK(Translate("Ok") == "Ok");
    SetTranslation(
        FromJson<TranslateFileData>(R"({"translates":{"Ok":"Gut","Near {0}":"{0} ist nah"},"wordPlural":{}})"));
    CHECK(Translate("Ok") == "Gut");
    CHECK(Translate("ok") == "ok");
    CHECK(Translate("Near {0}", "{1} %s") == "{1} %s ist nah");
    SetTranslation(nullptr);
    CHECK(Translate("Near {0}", 5) == "Near 5");
}

TEST_CASE("placeholders that make no sense stay as they are") {
    struct Case {
        const char *format, *expected;
    };
    for (const auto& [format, expected] : std::initializer_list<Case>{
             {"{0} and {1}", "1234567 and b"},
             {"{1}{1}", "bb"},
             {"{0:n0}/{1:n0}", "1,234,567/b"},
             {"{2} {-1} {} {x} {0", "{2} {-1} {} {x} {0"},
             {"{{0}}", "{1234567}"},
             {"{99999999999999999999}", "{99999999999999999999}"},
             {"100% {0:#}", "100% {0:#}"},
         })
        CHECK(Fill(format, 1234567, "b") == expected);
    CHECK(Fill("{0:n0} {1:n0} {2} {3}", -1234, 999999.6, 0.5, 0.07 * 100) == "-1,234 1,000,000 0.5 7");
    SetGroupSeparator("\u00a0");
    CHECK(Fill("{0:n0} {1:n0}", -1234567, 999) == "-1\u00a0234\u00a0567 999");
    SetGroupSeparator(",");
}
