#include "client/social/news/daily_news_menu_panel.h"

#include "base/game_time.h"
#include "client/frame/alerts/standard_alerts.h"
#include "client/frame/audio/sound_manager.h"
#include "client/frame/feature_manager.h"
#include "client/frame/lists/children.h"
#include "client/frame/open_panel.h"
#include "client/frame/rules.h"
#include "client/frame/text/translate.h"
#include "client/frame/widgets/pages.h"
#include "client/net/current.h"
#include "design/names/storage_names.h"
#include "design/tables/calendar_news.h"

using namespace engine;

namespace client {

// --- A page

void DailyNewsCell::UpdateUI(const game::ZVCalendarNews& news) {
    const std::chrono::year_month_day day(std::chrono::floor<std::chrono::days>(news.startDate.Time()));
    const std::string_view month = base::DateTimeHelper::ConvertMonthToShortString(int32_t(unsigned(day.month())));
    dateText->SetText(base::Fill("{0} {1} {2}", unsigned(day.day()), month, int(day.year())));
    titleText->SetText(news.title.str());
    contentText->SetText(news.content.str());

    const auto file = news.ZvFileDesign(Rules());
    newsImage->GetObject().SetActive(file != nullptr);
    newsImage->SetSprite(nullptr);
    if (!file) return;
    const auto show = std::make_shared<SpriteHandler::element_type>(
        GetObject(), [this](const SpriteRef& sprite, const std::string&, bool, int) {
            newsImage->SetSprite(sprite);
            if (!sprite) newsImage->GetObject().SetActive(false);
        });
    AssetBundlerLoader::Instance()->LoadSprite(game::S3StorageHelper::GetFileUrl(FeatureManager::AssetUrl, *file),
                                               show);
}

// --- The panel

void DailyNewsMenuPanel::Bind(Binder& binder) {
    MenuPanel::Bind(binder);
    BIND(binder, newsCellTemplate_, contentContainer, noNewsText, pageViewScroller, pageControl,
         &DailyNewsMenuPanel::CollectRewardPressed, &DailyNewsMenuPanel::WatchAdButtonPressed);
}

void DailyNewsMenuPanel::OnCreate() {
    MenuPanel::OnCreate();
    pageViewScroller->onPageViewChangedDelegate.Connect(*this, [this](int page) { OnPageViewChangedDelegate(page); });
}

void DailyNewsMenuPanel::OnEnable() {
    newsItems = game::ZVCalendarNews::GetAllValidNews(Rules());
    std::ranges::stable_sort(newsItems, std::greater(), [](const auto& news) { return news->startDate.str(); });
    if (!newsItems.empty()) Run(BuildPages());
    noNewsText->SetActive(newsItems.empty());
    pageControl->SetNumberOfPages(static_cast<int>(newsItems.size()));
}

Routine DailyNewsMenuPanel::BuildPages() {
    co_await EndOfFrame();
    DestroyChildObjects(*contentContainer);
    for (const auto& news : newsItems) {
        Object* page = GetRect().GetScreen().templates.Create(newsCellTemplate_.name, *contentContainer);
        page->Find<DailyNewsCell>()->UpdateUI(*news);
    }
    pageViewScroller->GetRect().clips = false;  // a wide window shows the other news beside the first
    pageViewScroller->ScrollToPage(1, false);
}

void DailyNewsMenuPanel::OnPageViewChangedDelegate(int page) { pageControl->SetCurrentPage(page); }

void DailyNewsMenuPanel::CollectRewardPressed() {
    OpenPanel("DailyRewardPanel");
    SoundManager::PlayMenuPopupSound();
}

void DailyNewsMenuPanel::WatchAdButtonPressed() {
    AlertController::ShowBasicAlert(
        Translate("Show an ad!"),
        Translate("Once we have an Ad SDK installed this will toggle an ad and give % extra rent spirit"));
}

}  // namespace client
