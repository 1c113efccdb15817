#pragma once

#include "engine/Component.h"
#include "foundation/SignalManager.h"

namespace ZVK {

class EventDataManager;
class EventOfferView;
class GameClock;
class LocalSettingsUtility;
class MainMenuUiHandler;
class PlayerDataManager;
class PlayerProgress;
class QuestDataManager;
class Scheduler;
class TutorialManager;
struct IEventDungeons;
struct IUiLayerSaverService;

// Offers the events to a player who has come home: once in a visit of the main menu, and not again for an hour, or for
// the rest of the day if he likes. The offer takes its turn among the popups that greet him.
class EventOfferManager : public Component, public IInitializable {
    COMPONENT(EventOfferManager, Component)
public:
    void Initialize() override;

    void SetCooldown(bool isForToday);
    // Lets the other greetings go on once the player is home again.
    void ContinueAtHome(Callback<> next);

private:
    void DisplayEventOffer();
    bool IsSafeToShowEventOffer() const;
    bool IsInCooldown() const;
    bool IsHome() const;
    std::string CooldownKey() const;

    Inject<EventOfferView> _view;
    Inject<MainMenuUiHandler> _homeScreen;
    Inject<SignalManager> _signalManager;
    Inject<TutorialManager> _tutorialManager;
    Inject<IUiLayerSaverService> _uiLayers;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _playerProgress;
    Inject<EventDataManager> _events;
    Inject<IEventDungeons> _dungeons;
    Inject<QuestDataManager> _quests;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Scheduler> _scheduler;
    Inject<GameClock> _clock;
    Callback<> _next;  // waits for the player's return
};

}  // namespace ZVK
