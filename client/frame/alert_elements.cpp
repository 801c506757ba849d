#include "client/frame/alert_elements.h"

#include "client/frame/resources.h"

using namespace engine;

namespace client {

namespace {

template <class T> T& AddContent(Alert& alert, const std::string& name) {
    return alert.AddElement<T>(QEConfig::AlertElementLocation + name);
}

template <class T> T& AddAction(Alert& alert, const std::string& name, std::function<void()> action) {
    T& element = alert.AddActionElement<T>(QEConfig::AlertActionElementLocation + name);
    element.AlertAction = std::move(action);
    return element;
}

}  // namespace

// --- Content

void TextAlertElement::SetText(const std::string& newText) {
    textString_ = newText;
    UpdateElement();
}

void TextAlertElement::UpdateElement() { text->SetText(textString_); }

TextAlertElement& AddTitleElement(Alert& alert, const std::string& text) {
    auto& element = AddContent<TextAlertElement>(alert, "TitleAlertElement");
    element.SetText(text);
    return element;
}

TextAlertElement& AddDescriptionElement(Alert& alert, const std::string& text) {
    auto& element = AddContent<TextAlertElement>(alert, "DescriptionAlertElement");
    element.SetText(text);
    return element;
}

// --- Buttons

void AlertActionElement::InvokeAction() {
    if (const auto action = AlertAction) action();
}

void AlertActionElement::Bind(Binder& binder) { BIND(binder, &AlertActionElement::InvokeAction); }

void GenericAlertActionElement::SetLabelText(const std::string& text) { labelText->SetText(text); }

void GenericAlertActionElement::Bind(Binder& binder) {
    AlertActionElement::Bind(binder);
    BIND(binder, labelText);
}

GenericAlertActionElement& AddDismissActionElement(Alert& alert, const std::string& text,
                                                   std::function<void()> action) {
    alert.DismissAction = std::move(action);
    auto& element = AddAction<GenericAlertActionElement>(alert, "DismissAlertActionElement",
                                                         [&alert] { alert.DismissAlert(); });
    element.SetLabelText(text);
    return element;
}

GenericAlertActionElement& AddOptionActionElement(Alert& alert, const std::string& text, std::function<void()> action) {
    auto& element = AddAction<GenericAlertActionElement>(alert, "OptionAlertActionElement", std::move(action));
    element.SetLabelText(text);
    return element;
}

}  // namespace client
