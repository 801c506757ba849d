#include "client/frame/widgets/tag_cells.h"

#include "client/frame/lists/children.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "design/tables/asset_design.h"
#include "model/interfaces.h"

using namespace engine;

namespace client {

void TagCell::SetColor(Colour tagColor, Colour textColor) {
    ground_ = tagColor;
    tagText->SetColour(textColor);
}

void TagCell::Draw(Canvas& canvas, Area area) { canvas.Fill(area, area.height / 2, ground_); }

void TagCellController::UpdateTags(const game::ITaggable& record) { UpdateTags(record.Tags()); }

void TagCellController::UpdateTags(const base::List<base::Text>& tags) {
    DestroyChildObjects(GetObject());
    for (const base::Text& tag : tags)
        if (game::ZVTagDesign::ShouldShowTag(Rules(), tag.str())) AddCell(tag.str());
}

void TagCellController::AddCell(const std::string& tag) {
    TagCell& cell = *GetRect().GetScreen().templates.Create(tagCellTemplate.name, GetObject())->Find<TagCell>();
    cell.UpdateUI(Translate(tag));
    cell.SetColor(tagColor, textColor);
}

}  // namespace client
