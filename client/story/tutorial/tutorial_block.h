#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "client/net/tutorial.h"
#include "client/story/dialogue/tutorial_panel_controller.h"

namespace client {

enum class TouchRequirement { None = 0, Affordable = 1, AssetPanel = 2, Upgradable = 3, TapOnLeaderboard = 101 };

// A step of the tutorial: what Imrelda says, what the player is to tap, and which deed ends it.
struct TutorialBlock {
    using Lines = std::vector<std::string>;
    using Told = std::function<void(TutorialBlock& block)>;

    game::TutorialPhase phase = game::TutorialPhase::NotStarted;
    TutorialStandPosition standPosition = TutorialStandPosition::low;
    TouchTargetType touchTargetType = TouchTargetType::None;  // the one kind of touch that gets through
    TutorialGuideAction guideAction = TutorialGuideAction::None;
    TutorialPlayerAction playerAction = TutorialPlayerAction::None;  // ends it; None: the end of the story does
    Lines story;

    TouchRequirement touchRequirement = TouchRequirement::None;
    TutorialGuideAction rollBackGuideAction = TutorialGuideAction::None;
    TutorialPlayerAction rollBackPlayerAction = TutorialPlayerAction::None;  // leads back to the step before
    Lines rollBackStory;                                                     // in place of the story for who comes back
    Lines cannotProgressStrings;                                             // while there is nothing to tap

    Told tutorialBlockCompleteDelegate, tutorialRollBackDelegate;
    double startDateTime = 0;    // seconds since the program's start
    bool storyFinished = false;  // the last line has been shown
    bool isDisplaying = false;   // the player knows what to tap

    void DoAction(TutorialPlayerAction action);
    void LastSentenceSignal(const std::string& lastSentence);
};

using TutorialBlocks = std::vector<std::shared_ptr<TutorialBlock>>;

// The whole script for the player who is signed in, in the language of this moment.
namespace TutorialFactory {
TutorialBlocks CreateTutorials();
}

}  // namespace client
