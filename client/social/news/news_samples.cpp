#include "client/app/samples.h"
#include "client/net/sample_data.h"
#include "client/property/sample_building.h"
#include "client/social/news/daily_news_menu_panel.h"

namespace client {

void AddNewsSamples(Samples& samples) {
    samples.Add("DailyNewsMenuPanel", [](engine::Object& parent, const SampleTexts&) {
        UseSampleData();
        ShowWithoutScene(
            *parent.GetRect()->GetScreen().templates.Create("DailyNewsMenuPanel", parent)->Find<DailyNewsMenuPanel>());
    });
}

}  // namespace client
