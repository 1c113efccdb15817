#include "social/settings/SettingPanels.h"

#include "data/player/PlayerMemory.h"
#include "engine/Layouts.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/RecordTexts.h"
#include "social/settings/SettingMenuUiHandler.h"
#include "story/tutorial/TutorialViews.h"

namespace ZVK {

// ---- All panels

DEFINE_COMPONENT(SettingPanelUiHandler, FIELDS(_closeButton), EVENTS())
DEFINE_COMPONENT(ServerPopupUiHandler, FIELDS(), EVENTS())

void SettingPanelUiHandler::OnCreate() {
    _closeButton->Clicked.Add(On([this] { Close(); }));
}

void SettingPanelUiHandler::Open() {
    _settingMenuUiHandler->SetActivePlayerDetails(false);
    FadeIn();
}

void SettingPanelUiHandler::Close() {
    FadeOut(On([this] { _settingMenuUiHandler->SetActivePlayerDetails(true); }));
}

// ---- Questions and answers

DEFINE_COMPONENT(FAQItem, FIELDS(_topic, _button), EVENTS())

void FAQItem::Display(const std::string& topic, Callback<> click) {
    _topic->SetValue(topic);
    _button->Clicked.Set(std::move(click));
}

DEFINE_COMPONENT(SupportPopupUiHandler,
    FIELDS(_guideButton, _FAQTray, _topicEntry, _topicPanel, _questionPanel, _scrollRect, _QuestionText), EVENTS())

void SupportPopupUiHandler::OnCreate() {
    SettingPanelUiHandler::OnCreate();
    _guideButton->Clicked.Add(On([this] { _guide->FadeIn(); }));
}

void SupportPopupUiHandler::Open() {
    const auto& topics = _playerMemory->FAQ;
    while (_topics.size() < topics.size()) _topics.push_back(_layouts->Copy(*_topicEntry, *_FAQTray));
    for (size_t i = 0; i < _topics.size(); ++i) {
        _topics[i]->Object().SetActive(i < topics.size());
        if (i < topics.size())
            _topics[i]->Display(GetTopic(*topics[i]), On([this, topic = topics[i]] { ShowAnswers(*topic); }));
    }
    SettingPanelUiHandler::Open();
}

void SupportPopupUiHandler::ShowAnswers(const Shared::FAQModel& topic) {
    _topicPanel->FadeOut();
    std::string text;
    for (const auto& [question, answer] : GetAnswers(topic))
        text += "<sprite=icon/help> <size=34><color=#ffb140>" + question + "</color></size>\n" + answer + "\n\n";
    _QuestionText->SetValue(text);
    _questionPanel->FadeIn();
    StartRoutine(YieldScrollRect(_scrollRect, 1, true));
}

void SupportPopupUiHandler::Close() {
    if (!_questionPanel->Object().IsActive()) return SettingPanelUiHandler::Close();
    _questionPanel->FadeOut();
    _topicPanel->FadeIn();
}

// ---- A line that unfolds

DEFINE_COMPONENT(FAQUIHandler, FIELDS(_arrowUp, _arrowDown, _questionPanel, _button), EVENTS())

void FAQUIHandler::OnCreate() {
    _button->Clicked.Add(On([this] {
        bool isOpen = !_arrowUp->IsActive();
        _arrowUp->SetActive(isOpen);
        _arrowDown->SetActive(!isOpen);
        _questionPanel->SetActive(isOpen);
    }));
}

}  // namespace ZVK
