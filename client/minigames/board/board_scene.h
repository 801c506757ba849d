/*
 * Offers the board's scene to the code that plays on it. The handles are filled in OnCreate, so
 * they can be used, and MakeLabels called, only after that. The private steps are parts of
 * OnCreate and OnLateUpdate.
 */
#pragma once

#include "client/map/player/character_brain.h"
#include "client/minigames/board/mini_dravik_dice_controller.h"
#include "client/minigames/board/mini_dravik_property_cell_controller.h"

namespace client {

// The table with the board on it: cells, figures, the die and the camera.
class BoardScene : public engine::Component {
public:
    engine::Handle<engine::Camera> camera;
    // Sorted by kind, so neither list alone goes round the whole board; a cell's stepIndex tells
    // its place on the way.
    std::vector<engine::Handle<MiniDravikPropertyCellController>> gridCells, corners;
    engine::Handle<engine::Object> player1Container, player2Container;
    engine::Handle<engine::Object> middleRenderer;
    engine::Handle<MiniDravikDiceController> dice;

    void MakeLabels(engine::Object& layer);  // over the houses

    void OnCreate() override;
    void OnUpdate(const engine::Frame& frame) override;
    void OnLateUpdate(const engine::Frame&) override;

private:
    void AddCells();
    MiniDravikPropertyCellController& AddCell(int32_t index, const engine::ShapeRef& road);
    void AddDie();
    engine::Object& AddPlayer(const char* name, std::uint32_t colour);
    void MakeRoomForBoth();
    void RaiseLabels();
    void DrawDieShadow();

    engine::Handle<engine::Object> dieShadow_;
};

}  // namespace client
