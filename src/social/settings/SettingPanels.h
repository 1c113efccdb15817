#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Layouts;
class Text;
}  // namespace Engine

namespace ZVK {

class PlayerMemory;
class SettingMenuUiHandler;
class TutorialPopupUiHandler;

namespace Shared {
struct FAQModel;
}  // namespace Shared

// A sheet over the settings screen, in place of the player's card.
class SettingPanelUiHandler : public BaseUiHandler {
    COMPONENT(SettingPanelUiHandler, BaseUiHandler)
public:
    virtual void Open();
    virtual void Close();

protected:
    void OnCreate() override;

private:
    Ref<Button> _closeButton;
    Inject<SettingMenuUiHandler> _settingMenuUiHandler;
};

// Says on which server one plays. There is only one yet, so its tile is switched off.
class ServerPopupUiHandler : public SettingPanelUiHandler {
    COMPONENT(ServerPopupUiHandler, SettingPanelUiHandler)
};

// A topic in the list of questions.
class FAQItem : public Component {
    COMPONENT(FAQItem, Component)
public:
    void Display(const std::string& topic, Callback<> click);

private:
    Ref<Text> _topic;
    Ref<Button> _button;
};

// What players often ask: the topics, and the answers of the one that was tapped. The server sent them at the start.
// Above them stands the guide.
class SupportPopupUiHandler : public SettingPanelUiHandler {
    COMPONENT(SupportPopupUiHandler, SettingPanelUiHandler)
public:
    void Open() override;
    void Close() override;  // the answers first, if they are open

protected:
    void OnCreate() override;

private:
    void ShowAnswers(const Shared::FAQModel& topic);

    Ref<Button> _guideButton;
    Ref<SceneObject> _FAQTray;
    Ref<FAQItem> _topicEntry;
    std::vector<Ref<FAQItem>> _topics;
    Ref<BaseUiHandler> _topicPanel, _questionPanel;
    Ref<ScrollView> _scrollRect;
    Ref<Text> _QuestionText;
    Inject<TutorialPopupUiHandler> _guide;
    Inject<PlayerMemory> _playerMemory;
    Inject<Layouts> _layouts;
};

// A line that unfolds what it is about, and folds it up again.
class FAQUIHandler : public Component {
    COMPONENT(FAQUIHandler, Component)
protected:
    void OnCreate() override;

private:
    Ref<SceneObject> _arrowUp, _arrowDown, _questionPanel;
    Ref<Button> _button;
};

}  // namespace ZVK
