/*
 * Registers samples that show the dressing stores, the onboarding panels, the outfit list and the
 * choice of race, without a server. Each sample goes through Open, which prepares the current
 * player from the sample texts and only then creates the panel from its template. The samples that
 * show goods are filled afterwards from WholeRange, which stands in for the offer of a store.
 */
#include "client/app/samples.h"
#include "client/avatar/onboarding/onboarding_menu_panel.h"
#include "client/avatar/onboarding/race_select_controller.h"
#include "client/avatar/stores/dressing_stores.h"
#include "client/frame/rules.h"
#include "client/net/sample_data.h"
#include "design/config/default_config.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

// These panels look at the player as soon as they exist.
template <class Panel>
Panel& Open(const std::string& name, Object& parent, const SampleTexts& texts, GenderType gender) {
    ZVUser& player = *UseSampleData(texts.person).CurrentUser();
    player.genderType = gender;
    player.suburb = texts.street;
    player.GiveDefaultForMissiongParts(*Rules().Config().userDefault);
    // The template must carry a component of the type Panel, since the result of Find is used
    // without a check.
    Panel& panel = *App::Current().templates.Create(name, parent)->Find<Panel>();
    // Decided while compiling, so that panels of other kinds are opened without being asked for an
    // Animator.
    if constexpr (std::derived_from<Panel, MenuPanel>) Animator::Of(panel).SetOn("PanelOpenInstant");
    return panel;
}

// Puts on sale the designs of these five types that have a store price, each for that price. The
// types come in the order of the list.
Ref<ZVPlayableStore> WholeRange() {
    const auto store = std::make_shared<ZVPlayableStore>();
    for (const auto type :
         {CosmeticType::HairStyle, CosmeticType::Shirt, CosmeticType::Pant, CosmeticType::Shoes, CosmeticType::Makeup})
        for (const auto& design : ZVCosmeticDesign::FindByType(Rules(), type)) {
            if (design->storePriceCostString.empty()) continue;
            // Edit gives the list for writing, and emplace_back returns the new entry, so the two
            // fields below are set inside the store.
            auto& cosmetic = *store->sellingCosmeticDesigns.Edit().emplace_back(std::make_shared<ZVStoreCosmetic>());
            cosmetic.cosmeticDesignId = design->cosmeticDesignId;
            cosmetic.costString = design->storePriceCostString;
        }
    return store;
}

}  // namespace

void AddAvatarSamples(Samples& samples) {
    // The lambda keeps a bare pointer until the sample is opened; that holds because it points to
    // a string literal.
    for (const char* store : {"ClothingStorePanel", "CustomiseCharacterPanel"})
        samples.Add(store, [store](Object& parent, const SampleTexts& texts) {
            // Both panels are found through their common base class, which has ShowStore.
            auto& panel = Open<CustomiseCharacterPanelBase>(store, parent, texts, GenderType::Female);
            panel.ShowStore(*WholeRange());
        });
    for (const char* panel : {"OnboardingMenuPanel", "CustomiseCharacterMenuPanel"})
        samples.Add(panel, [panel](Object& parent, const SampleTexts& texts) {
            Open<MenuPanel>(panel, parent, texts, GenderType::Male);
        });
    samples.Add("OutfitList", [](Object& parent, const SampleTexts& texts) {
        auto& list = Open<OutfitScrollPanelController>("OutfitList", parent, texts, GenderType::Male);
        list.ShowStore(*WholeRange());
    });
    samples.Add("RaceSelect", [](Object& parent, const SampleTexts& texts) {
        Open<RaceSelectController>("RaceSelect", parent, texts, GenderType::Female);
    });
}

}  // namespace client
