#include "client/frame/module.h"
#include "client/social/conglomerate/conglomerate_icons.h"
#include "client/social/conglomerate/conglomerate_info.h"
#include "client/social/conglomerate/conglomerate_lists.h"
#include "client/social/conglomerate/conglomerate_menu_panel.h"
#include "client/social/conglomerate/conglomerate_search_page.h"
#include "client/social/conglomerate/join_conglomerate_menu_panel.h"

namespace client {

void AddConglomerateSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<ConglomerateIconCell>("ConglomerateIconCell");
    templates.Register<ConglomerateIconScrollController>("ConglomerateIconScrollController");
    templates.Register<ConglomerateInfoDetailPanelController>("ConglomerateInfoDetailPanelController");
    templates.Register<ConglomerateLeaderboardCell>("ConglomerateLeaderboardCell");
    templates.Register<ConglomerateLeaderboardScrollerController>("ConglomerateLeaderboardScrollerController");
    templates.Register<ConglomerateListCellController>("ConglomerateListCellController");
    templates.Register<ConglomerateMemberCellController>("ConglomerateMemberCellController");
    templates.Register<ConglomerateMenuPanel>("ConglomerateMenuPanel");
    templates.Register<ConglomerateSearchCell>("ConglomerateSearchCell");
    templates.Register<ConglomerateSearchScrollerController>("ConglomerateSearchScrollerController");
    templates.Register<JoinConglomerateMenuPanel>("JoinConglomerateMenuPanel");
    templates.Register<JoinConglomerateTabPanelController>("JoinConglomerateTabPanelController");
    templates.Register<SearchConglomeratePanelController>("SearchConglomeratePanelController");
}

}  // namespace

Module ConglomerateModule() { return {.components = RegisterComponents, .samples = {AddConglomerateSamples}}; }

}  // namespace client
