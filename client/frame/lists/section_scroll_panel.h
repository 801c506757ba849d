// A plain list whose cells stand in sections, each under a header.
#pragma once

#include <string>

#include "client/frame/lists/list_header.h"
#include "client/frame/lists/scroll_panel.h"

namespace client {

// Base of the cells of sectioned lists.
template <class T> class SectionScrollCellController : public ScrollCell<T> {};

template <class T> class SectionScrollPanelController : public BaseScrollPanelController<T> {
public:
    engine::Handle<ListHeaderController> listHeaderController;
    engine::TemplateName sectionContainerTemplate{"ListSection"};
    ListHeader::HeaderType headerType = ListHeader::HeaderType::Static;
    std::vector<engine::Handle<engine::Object>> sectionContainers;

    virtual int NumberOfSections() { return 0; }
    virtual std::string HeaderTitleAtSectionIndex(int) { return ""; }
    // Below NumberOfSections.
    virtual int SectionIndexForModel(const T&) { return 0; }
    // Where further cells of a section go; null when there is no such section.
    virtual engine::Object* AddExtraCellForSectionContainer(int section) {
        return section >= 0 && section < static_cast<int>(sectionContainers.size()) ? sectionContainers[section].Get()
                                                                                    : nullptr;
    }

    void ReloadCells(const std::vector<T>& elements, float position = 0) override;
    void Bind(engine::Binder& binder) override {
        BaseScrollPanelController<T>::Bind(binder);
        BIND(binder, listHeaderController, sectionContainerTemplate, headerType);
    }
};

template <class T> void SectionScrollPanelController<T>::ReloadCells(const std::vector<T>& elements, float) {
    this->ClearAllCells();
    listHeaderController->ClearHeaders();
    sectionContainers.clear();
    engine::Templates& templates = this->GetRect().GetScreen().templates;
    for (int section = 0; section < NumberOfSections(); ++section) {
        listHeaderController->AddHeader(ListHeaderController::kLast, HeaderTitleAtSectionIndex(section), "",
                                        headerType);
        sectionContainers.emplace_back(templates.Create(sectionContainerTemplate.name, *this->contentContainer));
    }
    for (const T& element : elements)
        if (engine::Object* cell = this->AddCell(element, false, true))
            if (engine::Object* section = AddExtraCellForSectionContainer(SectionIndexForModel(element)))
                cell->SetParent(*section);
}

}  // namespace client
