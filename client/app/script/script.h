// Scripts for a ScriptedPlayer: one step a line. `./play --help` lists the steps, README.md tells more.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "client/app/script/scripted_player.h"

namespace client {

// What stands in a line in the places of its pattern's capitals.
class Words {
public:
    explicit Words(std::vector<std::string> words) : words_(std::move(words)) {}

    const std::string& operator[](std::size_t i) const { return words_.at(i); }  // as written, so with its quotes
    std::string Text(std::size_t i) const;                                       // without them
    double Number(std::size_t i) const { return ReadNumber((*this)[i]); }
    std::filesystem::path Picture(std::size_t i) const;  // in build/played, wherever the script was started

private:
    std::vector<std::string> words_;
};

// The language of scripts. A word of a pattern in capitals stands for any one word or quoted text; of several patterns
// that fit, the one with the most words of its own is taken.
//
//     steps.Add("collect the rent of ROOM", [](ScriptedPlayer& player, const Words& words) { ... });
//     steps.AddCondition("the player owns COUNT rooms", [](ScriptedPlayer&, const Words& words) { return ...; });
class ScriptSteps {
public:
    template <class Result> struct Phrase {
        std::string pattern;
        std::function<Result(ScriptedPlayer&, const Words&)> run;
    };
    using Step = Phrase<void>;
    using Condition = Phrase<bool>;  // for "wait for" and "check", also after "not"

    static const ScriptSteps& All();
    void Add(std::string pattern, decltype(Step::run) run) { steps.push_back({std::move(pattern), std::move(run)}); }
    void AddCondition(std::string pattern, decltype(Condition::run) holds) {
        conditions.push_back({std::move(pattern), std::move(holds)});
    }
    static bool Holds(const std::string& condition, ScriptedPlayer& player);  // as it stands after "check"
    std::string Help() const;

    std::vector<Step> steps;
    std::vector<Condition> conditions;
};

// Reading throws PlayFailure for a line that means nothing, before anything is played.
class Script {
public:
    static Script FromFile(const std::filesystem::path& file);
    static Script FromText(const std::string& text);

    void Play(ScriptedPlayer& player) const;  // a PlayFailure names file and line

    std::vector<std::string> options;  // from lines such as: options --speed 60
    std::filesystem::path otherGame;   // the script of a second game that this one starts
    bool takesPictures = false;

private:
    struct Line {
        std::string place;  // file, number and text
        std::function<void(ScriptedPlayer&)> run;
    };

    void AddOptions(const std::vector<std::string>& words, const std::filesystem::path& folder);
    void AddOtherGame(const std::filesystem::path& file, const std::string& place);
    void ReadFile(const std::filesystem::path& file, int depth);
    void Read(const std::string& text, const std::filesystem::path& file, int depth);

    std::vector<Line> lines_;
};

}  // namespace client
