#include "client/frame/alert_elements.h"

#include "client/frame/resources.h"

using namespace engine;
using namespace std::string_literals;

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

void CopyLinkAlertElement::CopyLinkToClipboard() {}

void CopyLinkAlertElement::Bind(Binder& binder) {
    TextAlertElement::Bind(binder);
    BIND(binder, &CopyLinkAlertElement::CopyLinkToClipboard);
}

CopyLinkAlertElement& AddCopyLinkElement(Alert& alert, const std::string& link) {
    auto& element = AddContent<CopyLinkAlertElement>(alert, "CopyLinkAlertElement");
    element.SetText(link);
    return element;
}

// --- Buttons

void AlertActionElement::InvokeAction() {
    if (const auto action = AlertAction) action();
}

void AlertActionElement::Bind(Binder& binder) { BIND(binder, &AlertActionElement::InvokeAction); }

void GenericAlertActionElement::Emphasise() {
    labelText->SetKind(GetRect().GetScreen().theme.GetButton("go"));
}

void GenericAlertActionElement::Bind(Binder& binder) {
    AlertActionElement::Bind(binder);
    BIND(binder, labelText);
}

void RedeemAlertActionElement::InvokeAction() {
    if (const auto action = Action) action(*inputField);
}

void RedeemAlertActionElement::Bind(Binder& binder) {
    GenericAlertActionElement::Bind(binder);
    BIND(binder, inputField);
}

RedeemAlertActionElement& AddRedeemActionElement(Alert& alert, const std::string& text,
                                                 std::function<void(TextInput&)> action) {
    auto& element =
        alert.AddElement<RedeemAlertActionElement>(QEConfig::AlertActionElementLocation + "RedeemAlertActionElement"s);
    element.SetLabelText(text);
    element.Action = std::move(action);
    return element;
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
