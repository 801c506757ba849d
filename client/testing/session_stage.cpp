#include "client/testing/session_stage.h"

#include "client/net/api_controller.h"

SessionStage::SessionStage()
    : data(client::UseSampleData()),
      api(*client::APIController::Instance()),
      connection(*client::ConnectionManager::Instance()),
      scene(TestScene::In(screen)) {
    Frames(1);
}
