#pragma once

namespace engine {
class Scenes;
class Templates;
}  // namespace engine

namespace client {

void RegisterOthers(engine::Templates& templates);
void AddOthersToMapScene(engine::Scenes& scenes);  // after the places

}  // namespace client
