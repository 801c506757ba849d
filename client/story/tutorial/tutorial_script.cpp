#include "client/frame/feature_manager.h"
#include "client/frame/text/translate.h"
#include "client/net/current.h"
#include "client/story/tutorial/tutorial_block.h"
#include "model/user/user.h"

namespace client {

namespace {

using Phase = game::TutorialPhase;
using Stand = TutorialStandPosition;
using Touch = TouchTargetType;
using Guide = TutorialGuideAction;
using Action = TutorialPlayerAction;

struct Step {
    Phase phase;
    Stand stand;
    Touch touch;
    Guide guide;
    Action action;
    std::vector<const char*> story;
};

const Step kSteps[] = {
    {Phase::NotStarted,
     Stand::low,
     Touch::None,
     Guide::OpenOnboardingPanel,
     Action::ConfirmOnboarding,
     {"Welcome to Velmora Dravik!",
      "I’m Imrelda, your new personal assistant. Let's get you setup with your own ID card.", ""}},
    {Phase::HelloWorld,
     Stand::low,
     Touch::None,
     Guide::None,
     Action::Rotate,
     {"Velmora is a location based simulation. As you walk around the real world, your game avatar will automatically "
      "update.",
      "You can look around your current location by dragging on the screen. Give this a try!"}},
    {Phase::TapOnExtruded,
     Stand::low,
     Touch::Extruded,
     Guide::RequireVacantBuilding,
     Action::OpenBuildingPanel,
     {"You’re a natural, boss!!", "In Velmora, You can only purchase properties around your area.",
      "It appears there are several blocks up for sale nearby.",
      "Vacant properties appear with a red sale marker. Tap on a vacant property to inspect it."}},
    {Phase::BuyBuilding,
     Stand::low,
     Touch::PurchaseButton,
     Guide::RequirePurchaseBuildingButton,
     Action::BuyBuilding,
     {"Tap on the purchase button to purchase this property. Or close the panel to find other properties."}},
    {Phase::SignContract,
     Stand::mid,
     Touch::None,
     Guide::SignOnContract,
     Action::SignContract,
     {"Great Choice! Your solicitor has prepared a contract of sale.", "Swipe on the signature field to buy!"}},
    {Phase::CollectItem,
     Stand::high,
     Touch::ItemOnTheGround,
     Guide::PickDroppingItem,
     Action::PickUpItem,
     {"Woohoo! You've just bought your first property!",
      "Properties can be renovated using items. You can find items as you walk around or purchase items from a store.",
      "Lucky for you, I did some shopping at IDEA on the weekend. Please choose one to have as a gift!"}},
    {Phase::TapOnAssetPanel,
     Stand::low,
     Touch::AssetPanel,
     Guide::TapOnAssetPanel,
     Action::TapOnAssetPanel,
     {"Ah, Good choice! Let's place that into your property to improve it's value.",
      "Tap on your tablet at the bottom right corner of the screen to list your properties."}},
    {Phase::TapPlayerAsset,
     Stand::low,
     Touch::PlayerDivision,
     Guide::TapOnDivisionCell,
     Action::TapOnDivision,
     {"You only have one property at the moment. Let's select it."}},
    {Phase::TapEditButton,
     Stand::mid,
     Touch::EditButton,
     Guide::TapOnEditButton,
     Action::EditButton,
     {"In your property page you can carry out renovations based on the type of items placed in the property.",
      "Please tap the ‘edit’ button."}},
    {Phase::PutItemIntoBuilding,
     Stand::low,
     Touch::ItemInventoryCell,
     Guide::TapOnItemCell,
     Action::TapOnItemCell,
     {"Tap the [itemDesign] to place it in your new property."}},
    {Phase::TapOnPutInOk,
     Stand::low,
     Touch::OkSendItemButton,
     Guide::TapOnOkSendItem,
     Action::TapOnOkSendItem,
     {"Tap ‘confirm’ to confirm delivery."}},
    {Phase::TapOnUpgradeButton,
     Stand::low,
     Touch::UpgradeButton,
     Guide::TapOnUpgradeButton,
     Action::TapOnUpgradeButton,
     {"Tap the ‘upgrade’ to see possible renovation options."}},
    {Phase::TapOnAvailableBuildingDesign,
     Stand::mid,
     Touch::BuildingDesignUpgrade,
     Guide::TapOnBuildingDesign,
     Action::TapOnBuildingDesign,
     {"Tap the upgrade button to carry out renovations"}},
    {Phase::TapOnAssetPanel2,
     Stand::mid,
     Touch::AssetPanel,
     Guide::TapOnAssetPanel,
     Action::TapOnAssetPanel,
     {"The only thing left is finding a Tenant. Open your tablet again."}},
    {Phase::TapOnViewApplicantButton,
     Stand::low,
     Touch::TapOnSelectTenantButton,
     Guide::TapOnSelectTenantButton,
     Action::TapOnSelectTenantButton,
     {"Your new [buildingdesign] is empty at the moment.",
      "Tap the ‘assign tenant’ button to see a list of candidates."}},
    {Phase::TapOnFirstTenant,
     Stand::low,
     Touch::TapOnFirstTenant,
     Guide::TapOnFirstTenant,
     Action::TapOnFirstTenant,
     {"Aww... There's only one applicant at the moment.", "But not to worry! She still pays rent.",
      "Please tap the button to approve the tenant."}},
    {Phase::TapOnAssetPanel3,
     Stand::mid,
     Touch::AssetPanel,
     Guide::TapOnAssetPanel,
     Action::TapOnAssetPanel,
     {"This tenant is super nice! She offered to pay us a deposit in advance!",
      "Let's collect it now. Please tap on your tablet again."}},
    {Phase::TapOnCollectRental,
     Stand::low,
     Touch::CollectRentalButton,
     Guide::TapCollectRental,
     Action::TapCollectRental,
     {"See the attractive looking blue button? Tap it to collect your first payment!"}},
    {Phase::TapOnProfileButton,
     Stand::low,
     Touch::ProfileButton,
     Guide::TapOnProfileButton,
     Action::TapOnProfileButton,
     {"Awesome! You are on your way to fame and fortune!", "It looks like you've also unlocked a new Achievement!",
      "Tap your profile picture to view your achievements."}},
    {Phase::TapOnAchievementTab,
     Stand::low,
     Touch::AchievementTab,
     Guide::TapOnAchievementTab,
     Action::TapOnAchievementTab,
     {"Tap on the achievement tab."}},
    {Phase::TapOnCollectAchievementReward,
     Stand::low,
     Touch::TapOnCollectAchievementReward,
     Guide::TapOnCollectAchievementReward,
     Action::TapOnCollectAchievementReward,
     {"Look! You've already reached your first milestone!", "Tap to collect your reward!"}},
    {Phase::TapOnProfileButton2,
     Stand::low,
     Touch::ProfileButton,
     Guide::TapOnProfileButton,
     Action::TapOnProfileButton,
     {"I think that's almost everything I needed to show you.", "But there’s one last thing!",
      "Research can provide you with some cool technology to help you out.", "Please open your profile once more."}},
    {Phase::TapOnResearchTab,
     Stand::low,
     Touch::ResearchTab,
     Guide::TapOnResearchTab,
     Action::TapOnResearchTab,
     {"The Research tab shows you a list of available research ideas."}},
    {Phase::TapOnResearchDrone,
     Stand::low,
     Touch::ResearchButton,
     Guide::TapOnResearchBattery,
     Action::TapOnResearchDrone,
     {"Let’s take that Drone Piloting course. Tap on it to have a look."}},
    {Phase::TapOnStartResearch,
     Stand::high,
     Touch::StartResearch,
     Guide::TapOnStartResearch,
     Action::TapOnStartResearch,
     {"By using a drone, you can pick up items from a distance.",
      "Of course, you can still walk there in person to pick it up if you like. Drone battery is limited after all.",
      "Let’s start this research so we can use drones!"}},
    {Phase::Finish,
     Stand::low,
     Touch::None,
     Guide::None,
     Action::None,
     {"That's it for today Boss! I think we've gone over the Dravik 101 tutorial.",
      "I can't wait to see your real estate grow.",
      "For now, maybe try out that new Drone by tapping on a distant item! I'll see you around!"}},
};

TutorialBlock::Lines Translated(const std::vector<const char*>& story) {
    TutorialBlock::Lines lines;
    for (const char* line : story) lines.push_back(*line ? Translate(line) : "");
    return lines;
}

// Who has just got their ID card has been welcomed already.
TutorialBlock::Lines Greeting(bool hasOnboarded) {
    if (hasOnboarded)
        return Translated({"Great! Your ID card is ready. I'll give you a quick rundown on how everything works."});
    const game::ZVUser* player = SignedInUser();
    const bool isWoman = player && player->genderType == game::GenderType::Female;
    return Translated({isWoman ? "Welcome to Velmora Dravik Miss!" : "Welcome to Velmora Dravik Sir!",
                       "I’m Imrelda, your new personal assistant. I'll give you a quick tour to get you ready!"});
}

void AddDetails(TutorialBlock& block, bool hasOnboarded) {
    switch (block.phase) {
        case Phase::HelloWorld: {
            const auto greeting = Greeting(hasOnboarded);
            block.story.insert(block.story.begin(), greeting.begin(), greeting.end());
            break;
        }
        case Phase::TapOnExtruded:
            block.touchRequirement = TouchRequirement::Affordable;
            block.rollBackStory =
                Translated({"Oh!?", "Not to your liking? There’s gotta be something that will catch your eye!"});
            block.cannotProgressStrings = Translated(
                {"Hmm.. the current area is a little desolate. Please try traveling to a more populated district."});
            break;
        case Phase::BuyBuilding:
            block.rollBackPlayerAction = Action::TapCloseMenu;
            block.rollBackGuideAction = Guide::TapCloseMenu;
            break;
        case Phase::TapOnAssetPanel2:
            block.story.insert(block.story.begin(),
                               Translate("Congratulations Boss! You are the new owner of this beautiful ") +
                                   Translate("[buildingdesign]") + ".");
            [[fallthrough]];
        case Phase::TapOnAssetPanel:
        case Phase::TapOnAssetPanel3: block.touchRequirement = TouchRequirement::AssetPanel; break;
        default: break;
    }
}

}  // namespace

TutorialBlocks TutorialFactory::CreateTutorials() {
    const game::ZVUser* player = SignedInUser();
    const bool hasOnboarding = FeatureManager::RapidOnboarding && player && player->IsNewUser();
    TutorialBlocks blocks;
    for (const Step& step : kSteps) {
        if (step.phase == Phase::NotStarted && !hasOnboarding) continue;
        TutorialBlock& block = *blocks.emplace_back(std::make_shared<TutorialBlock>());
        block.phase = step.phase;
        block.standPosition = step.stand;
        block.touchTargetType = step.touch;
        block.guideAction = step.guide;
        block.playerAction = step.action;
        block.story = Translated(step.story);
        AddDetails(block, hasOnboarding);
    }
    return blocks;
}

}  // namespace client
