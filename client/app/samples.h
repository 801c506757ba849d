// Panels, cells and alerts with made-up content, for pictures and tests. A folder adds its own in a *_samples.cpp:
//
//     void AddCellSamples(client::Samples& samples) {
//         samples.Add("ChefCell", [](ChefCell& cell, const SampleTexts& texts) { cell.UpdateCell(Chef(texts), 0); });
//         samples.Add("ChefCell hired", ...);      // the first word names the template
//         samples.Add("NotEnoughGems alert", [](engine::Object& parent, const SampleTexts&) { ... });  // any other
//         thing
//     }
//
// ./test --pictures ChefCell draws it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "client/frame/sample_texts.h"
#include "engine/template.h"
#include "engine/ui/screen.h"

namespace client {

class Samples {
public:
    struct Sample {
        std::string name;
        std::function<void(engine::Object& parent, const SampleTexts&)> show;
    };

    Samples();

    // `show` takes a component of the template's root, or the object in which it makes whatever it likes.
    template <class Show> void Add(std::string name, Show show) { AddFor(std::move(name), std::function(show)); }

    const std::vector<Sample>& All() const { return samples_; }

private:
    template <class Shown> void AddFor(std::string name, std::function<void(Shown&, const SampleTexts&)> show) {
        if constexpr (!std::is_same_v<Shown, engine::Object>) {
            const std::string file = name.substr(0, name.find(' '));
            AddFor(std::move(name), std::function([file, show](engine::Object& parent, const SampleTexts& texts) {
                       Shown* shown = Open(file, parent).Find<Shown>();
                       if (!shown) throw std::runtime_error(file + " has another component");
                       show(*shown, texts);
                   }));
        } else {
            samples_.push_back({std::move(name), std::move(show)});
        }
    }
    static engine::Object& Open(const std::string& file, engine::Object& parent);

    std::vector<Sample> samples_;
};

}  // namespace client
