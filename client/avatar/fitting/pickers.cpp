#include "client/avatar/fitting/pickers.h"

#include "client/figure/looks.h"
#include "client/frame/rules.h"
#include "client/net/current.h"
#include "model/user/look_parts.h"
#include "model/user/user.h"

using namespace engine;
using namespace game;

namespace client {

namespace {

constexpr Vec3 kHairTones[] = {
    {.35f, .2f, .13f}, {.12f, .11f, .13f}, {.9f, .75f, .42f}, {.76f, .33f, .14f}, {.8f, .8f, .83f}};
constexpr Vec3 kEyeTones[] = {{.42f, .26f, .14f}, {.23f, .48f, .75f}, {.3f, .58f, .36f}, {.5f, .55f, .6f}};

GenderType PlayersGender() { return CurrentPlayer() ? CurrentPlayer()->genderType : GenderType::Unknown; }

}  // namespace

std::string TextOfColour(Vec3 colour) { return SkinText({colour.r, colour.g, colour.b}); }

// ---- The palette

void CosmeticColorCellController::Bind(Binder& binder) {
    ChoiceCell::Bind(binder);
    BIND(binder, swatch_);
}

void CosmeticColorCellController::UpdateCell(const ColorContainer& colour, int index) {
    cosmeticColor = colour.MyColor;
    swatch_->SetColour(ZVColor::ColorConvertFromString(TextOfColour(cosmeticColor)));
    SetChosen(index == 0);
}

void CosmeticColorPanelController::Bind(Binder& binder) {
    ChoiceList::Bind(binder);
    BIND(binder, _cosmeticType);
}

std::span<const Vec3> CosmeticColorPanelController::Colors() const {
    if (_cosmeticType == OnBoardingCosmeticType::Hair) return kHairTones;
    if (_cosmeticType == OnBoardingCosmeticType::Eyes) return kEyeTones;
    return kSkinTones;
}

void CosmeticColorPanelController::OnStart() {
    for (const Vec3 colour : Colors()) _data.push_back({colour});
    ReloadData();
    if (_cosmeticType == OnBoardingCosmeticType::Face) ResetColorPanelForStore();
    isInitialled = true;
}

std::string CosmeticColorPanelController::CurrentSkin() const {
    if (look) return look->skinColorRGBString.str();
    return CurrentPlayer() ? CurrentPlayer()->GetUserLookConfig()->skinColorRGBString.str() : "";
}

Vec3 CosmeticColorPanelController::GetDefaultColor() const {
    return _cosmeticType == OnBoardingCosmeticType::Face ? Colors().back() : Colors().front();
}

Vec3 CosmeticColorPanelController::GetCurrentColor() const {
    const auto colours = Colors();
    const auto found = std::ranges::find(colours, CurrentSkin(), TextOfColour);
    return found == colours.end() ? colours.back() : *found;
}

void CosmeticColorPanelController::Mark(Vec3 colour) {
    MarkWhere([&](const CosmeticColorCellController& cell) { return cell.cosmeticColor == colour; });
}

void CosmeticColorPanelController::ResetColorPanelForStore() {
    Mark(GetCurrentColor());
    if (const auto saved = ColourOf(CurrentSkin())) colorChangeDelegate.Raise(_cosmeticType, *saved);
}

Vec3 CosmeticColorPanelController::ResetColorPanel() {
    Mark(GetDefaultColor());
    return GetDefaultColor();
}

void CosmeticColorPanelController::Chosen(const CosmeticColorCellController& cell) {
    colorChangeDelegate.Raise(_cosmeticType, cell.cosmeticColor);
}

// ---- Cosmetics

void CosmeticScrollCellController::Bind(Binder& binder) {
    ChoiceCell::Bind(binder);
    BIND(binder, iconImage);
}

void CosmeticScrollCellController::UpdateCell(const CosmeticRef& design, int index) {
    myCosmeticDesign = design;
    if (loadingIcon_) loadingIcon_->Invalidate();
    SetChosen(index == 0);
    if (!design) return;
    GetObject().name = design->cosmeticDesignId.str();
    loadingIcon_ = AssetBundlerLoader::Show(*iconImage, design->IconAssetDesign(Rules()));
}

void CosmeticScrollPanelController::Bind(Binder& binder) {
    ChoiceList::Bind(binder);
    BIND(binder, cosmeticType, subCosmeticType);
}

CosmeticRef CosmeticScrollPanelController::GetCurrentCosmetic() const {
    if (cosmeticType == CosmeticType::Makeup)
        return ZVCosmeticDesign::GetDefaultSubCosmeticDesigns(Rules(), PlayersGender())[subCosmeticType];
    return ZVCosmeticDesign::GetDefaultCosmeticDesigns(Rules(), PlayersGender())[cosmeticType];
}

void CosmeticScrollPanelController::OnEnable() {
    if (!CurrentPlayer() || std::exchange(isInitial, true)) return;
    _data = cosmeticType == CosmeticType::Makeup
                ? ZVCosmeticDesign::FindOnboardingCosmeticDesigns(Rules(), cosmeticType,
                                                                  FindLookPart(cosmeticType, subCosmeticType)->tag)
                : ZVCosmeticDesign::FindOnboardingCosmeticDesigns(Rules(), cosmeticType);
    ReloadData();
}

void CosmeticScrollPanelController::ReloadData(float position) {
    ChoiceList::ReloadData(position);
    if (const auto usual = GetCurrentCosmetic(); usual && selectedCosmeticId.empty())
        selectedCosmeticId = usual->cosmeticDesignId.str();
    MarkWhere([this](const auto& cell) { return cell.myCosmeticDesign->cosmeticDesignId == selectedCosmeticId; });
}

void CosmeticScrollPanelController::Chosen(const CosmeticScrollCellController& cell) {
    changeCosmeticDelegate.Raise(*cell.myCosmeticDesign, subCosmeticType);
}

void HairScrollPanelController::OnEnable() {
    if (!CurrentPlayer() || std::exchange(isInitial, true)) return;
    UpdateList(ZVCosmeticDesign::FindByTypeAndGender(Rules(), CosmeticType::HairStyle, PlayersGender()));
}

void HairScrollPanelController::UpdateList(std::vector<CosmeticRef> designs) {
    _data = std::move(designs);
    ReloadData();
}

void HairScrollPanelController::ResetHairPanel() {
    isInitial = false;
    _data.clear();
    ClearAllCells();
}

void HairScrollPanelController::Chosen(const CosmeticScrollCellController& cell) {
    if (cell.myCosmeticDesign) changeCosmeticDelegate.Raise(*cell.myCosmeticDesign);
}

}  // namespace client
