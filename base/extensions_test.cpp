#include "base/extensions.h"

#include <doctest/doctest.h>

#include "base/translate.h"

using namespace base;

TEST_CASE("an amount shows the variant of the next threshold above it") {
    for (const auto [value, threshold] : {std::pair{5, 10}, {10, 100}, {150, 1000}, {1000, 1000}, {5000, 1000}})
        CHECK(GeneralHelper::GetVariantValue(value, {100, 10, 1000}) == threshold);
    CHECK(GeneralHelper::GetVariantValue(5, {}) == 0);
}

TEST_CASE("a random value of an enumeration takes one draw, and leaves out 0 unless asked") {
    enum class Rarity { None, Legendary = 7 };
    SeededRandom random(0);  // 0.726, 0.817
    CHECK(EnumExtensions::RandomEnum(Rarity::Legendary, false, random) == Rarity(6));
    CHECK(EnumExtensions::RandomEnum(Rarity::Legendary, true, random) == Rarity(6));
}

TEST_CASE("the version of a list grows with that of any record in it") {
    const List<TranslateFileData> records{std::make_shared<TranslateFileData>(), nullptr,
                                          std::make_shared<TranslateFileData>()};
    records.Get()[0]->ModelVersion = 3;
    records.Get()[2]->CopyFrom(*records.Get()[0]);
    CHECK(ZVExtensions::CollatedVersion(records) == 4);
}
