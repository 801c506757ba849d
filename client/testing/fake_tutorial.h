#pragma once

#include "client/net/tutorial.h"

// Stands in for the tutorial for as long as its object lives, and writes down what it is told.
struct FakeTutorial : engine::Component, client::TutorialInterface {
    std::optional<game::TutorialPhase> phase;
    std::optional<client::TouchTargetType> allowed;  // the one kind of touch that it lets through
    bool works = true;                               // whether a step's update succeeds
    std::string heard;                               // requests, actions, and the first line of each hint
    std::size_t hintLines = 0;
    std::optional<int> hand;
    std::vector<client::TutorialObject*> objects;

    explicit FakeTutorial(std::optional<game::TutorialPhase> phase = {}) : phase(phase) {}

    void OnCreate() override { Register(*this, *this); }
    std::optional<game::TutorialPhase> CurrentPhase() const override { return phase; }
    void UpdateTutorialPhase(const std::string& json, std::function<void(bool)> callback, bool) override {
        heard += json;
        callback(works);
    }
    void TutorialActionIn(client::TutorialPlayerAction action) override {
        heard += " action " + std::to_string(static_cast<int>(action));
    }
    bool AllowTouch(client::TouchTargetType target, std::string_view) const override { return target == allowed; }
    void ShowHint(const std::vector<std::string>& story, game::UserHintType, client::TutorialGuideAction) override {
        heard += story.at(0);
        hintLines += story.size();
    }
    void PredetermineTutorialStates() override {}
    void UpdateGuideHandAnimation(int state) override { hand = state; }
    void TutorialObjectProduced(client::TutorialObject& object) override { objects.push_back(&object); }
    void TutorialObjectDestroyed(client::TutorialObject& object) override { std::erase(objects, &object); }
};
