// The people of the story who are no players. Each is a new child with a Figure, an Outfit and the animator returned.
#pragma once

#include "client/figure/figure_animator.h"
#include "model/enums.h"

namespace client {

FigureAnimator& AddBaby(engine::Object& parent, game::GenderType gender);  // 0.85 m when it stands
FigureAnimator& AddLawyer(engine::Object& parent);                         // with an NPCAnimationController
FigureAnimator& AddImrelda(engine::Object& parent);                        // the player's assistant, with one, too

// Those who stand in the streets and have something to say, with an NPCAnimationController. Null for an unknown name.
FigureAnimator* AddCharacter(engine::Object& parent, std::string_view name);

}  // namespace client
