#include "client/frame/widgets/stars.h"

#include <algorithm>
#include <stdexcept>

#include "client/frame/lists/children.h"

using namespace engine;

namespace client {

void UIStar::Bind(Binder& binder) {
    BIND(binder, fullStarSprite, fullStarFillSprite, progressStarSprite, progressStarFillSprite, outlineImage,
         fillImage, fillPercentage);
}

void UIStar::UpdateUI() {
    const bool isProgress = starType == StarType::Progress;
    fillImage->filled = std::clamp(fillPercentage, 0.f, 1.f);
    fillImage->SetPicture(isProgress ? progressStarFillSprite : fullStarFillSprite);
    outlineImage->SetPicture(isProgress ? progressStarSprite : fullStarSprite);
}

void GenericPopulator::Populate(int count) {
    constexpr int kMost = 20;  // the number comes from the server, and no row has room for more
    DestroyChildObjects(GetObject());
    populatedObjects.clear();
    for (int i = 0; i < std::min(count, kMost); ++i) AddCell();
}

Object& GenericPopulator::AddCell() {
    Object* cell = GetRect().GetScreen().templates.Create(cellTemplate.name, GetObject());
    if (!cell) throw std::runtime_error("no cell template '" + cellTemplate.name + "'");
    if (auto* image = cell->Find<Image>()) image->SetColour(graphicColor);
    populatedObjects.emplace_back(cell);
    return *cell;
}

void StarPopulator::PopulateStars(int level, int subLevel, int totalSubLevels) {
    constexpr float kProgressScale = 0.9f;
    Populate(level);
    if (subLevel <= 0) return;
    Object& last = AddCell();
    last.scale = Vec3(kProgressScale);
    if (auto* star = last.Find<UIStar>()) {
        star->SetType(UIStar::StarType::Progress);
        star->SetFillPercentage(static_cast<float>(subLevel) / static_cast<float>(std::max(totalSubLevels, 1)));
    }
}

}  // namespace client
