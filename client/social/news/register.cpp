#include "client/frame/module.h"
#include "client/social/news/daily_news_menu_panel.h"

namespace client {

void AddNewsSamples(Samples& samples);

namespace {

void RegisterComponents(engine::Templates& templates) {
    templates.Register<DailyNewsCell>("DailyNewsCell");
    templates.Register<DailyNewsMenuPanel>("DailyNewsMenuPanel");
}

}  // namespace

Module NewsModule() { return {.components = RegisterComponents, .samples = {AddNewsSamples}}; }

}  // namespace client
