#include "social/settings/SettingPanels.h"

#include "data/player/PlayerMemory.h"
#include "engine/Layouts.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "social/settings/SettingMenuUiHandler.h"

namespace ZVK {

// ---- All panels

DEFINE_COMPONENT(SettingPanelUiHandler, FIELDS(_closeButton), EVENTS())
DEFINE_COMPONENT(ServerPopupUiHandler, FIELDS(), EVENTS())

void SettingPanelUiHandler::OnCreate() {
    _closeButton->Clicked.Add({this, [this] { Close(); }});
}

void SettingPanelUiHandler::Open() {
    _settingMenuUiHandler->SetActivePlayerDetails(false);
    FadeIn();
}

void SettingPanelUiHandler::Close() {
    FadeOut({this, [this] { _settingMenuUiHandler->SetActivePlayerDetails(true); }});
}

// ---- Questions and answers

DEFINE_COMPONENT(FAQItem, FIELDS(_topic, _button), EVENTS())

void FAQItem::Display(const std::string& topic, Callback<> click) {
    _topic->SetValue(topic);
    _button->Clicked.Set(std::move(click));
}

DEFINE_COMPONENT(SupportPopupUiHandler, FIELDS(_FAQTray, _topicEntry, _topicPanel, _questionPanel, _QuestionText),
    EVENTS())

void SupportPopupUiHandler::OnCreate() {
    SettingPanelUiHandler::OnCreate();
    for (const auto& topic : _playerMemory->FAQ) {
        FAQItem& entry = *_layouts->Copy(*_topicEntry, *_FAQTray);
        entry.Object().SetActive(true);
        entry.Display(topic->Topic, {this, [this, topic] { ShowAnswers(*topic); }});
    }
}

void SupportPopupUiHandler::ShowAnswers(const Shared::FAQModel& topic) {
    _topicPanel->FadeOut();
    std::string text;
    for (const auto& [question, answer] : topic.QA)
        text += "<sprite=icon/help> <size=34><color=#ffb140>" + question + "</color></size>\n" + answer + "\n\n";
    _QuestionText->SetValue(text);
    _questionPanel->FadeIn();
}

void SupportPopupUiHandler::Close() {
    if (!_questionPanel->Object().IsActive()) return SettingPanelUiHandler::Close();
    _questionPanel->FadeOut();
    _topicPanel->FadeIn();
}

// ---- A line that unfolds

DEFINE_COMPONENT(FAQUIHandler, FIELDS(_arrowUp, _arrowDown, _questionPanel, _button), EVENTS())

void FAQUIHandler::OnCreate() {
    _button->Clicked.Add({this, [this] {
        bool isOpen = !_arrowUp->IsActive();
        _arrowUp->SetActive(isOpen);
        _arrowDown->SetActive(!isOpen);
        _questionPanel->SetActive(isOpen);
    }});
}

}  // namespace ZVK
