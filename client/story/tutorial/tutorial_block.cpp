/*
 * Decides when a step is done or leads back. Deeds count only after the last line of the story has
 * been signalled; a step that asks for no deed is completed by that signal itself.
 */
#include "client/story/tutorial/tutorial_block.h"

namespace client {

void TutorialBlock::DoAction(TutorialPlayerAction action) {
    if (!storyFinished) return;
    if (action == playerAction && tutorialBlockCompleteDelegate) tutorialBlockCompleteDelegate(*this);
    if (storyFinished && action == rollBackPlayerAction && tutorialRollBackDelegate) tutorialRollBackDelegate(*this);
}

void TutorialBlock::LastSentenceSignal(const std::string& lastSentence) {
    if (story.empty() || lastSentence != story.back()) return;
    storyFinished = true;
    if (playerAction == TutorialPlayerAction::None && tutorialBlockCompleteDelegate)
        tutorialBlockCompleteDelegate(*this);
}

}  // namespace client
