#pragma once

#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

class CommunityQuestDataManager;
class CommunityQuestItemView;
class Countdown;
class EventBannerView;
class EventDataManager;
class LocalizationObject;

namespace Shared {
struct CommunityQuestEvent;
struct CommunityQuestResult;
struct EventDataModel;
}  // namespace Shared

// What all players of an event reach together. The server counts, and tells the points anew every hour.
class CommunityQuestView : public BaseScreenUiHandler {
    COMPONENT(CommunityQuestView, BaseScreenUiHandler)
public:
    // Does nothing for an event without such a quest. `onBack` runs once, when the player leaves.
    void ShowCommunityQuest(const std::string& eventId, Callback<> onBack = {});

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    const Shared::CommunityQuestEvent* Quest() const;
    void BeginCount();  // anew every hour
    void SetQuestItem();
    void Display();
    void Claim(const std::string& itemId);  // or of all goals, without an id

    Ref<EventBannerView> _banner;
    Ref<Text> _title;
    Ref<LocalizationObject> _availabilityText;
    Ref<SceneObject> _timerLine;
    Ref<Countdown> _refreshTime;
    Ref<Button> _informationButton, _claimAllButton, _backButton;
    Rows<CommunityQuestItemView> _questViews;

    Inject<EventDataManager> _events;
    Inject<CommunityQuestDataManager> _quests;

    std::string _eventId;
    std::shared_ptr<Shared::CommunityQuestResult> _result;  // the last count that came
    bool _isClaiming = false;
};

}  // namespace ZVK
