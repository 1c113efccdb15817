#pragma once

#include "foundation/BaseUiHandler.h"
#include "hub/HubSignals.h"

namespace Engine {
class Button;
}  // namespace Engine

namespace ZVK {

class GameClock;
class HubFeatures;
class MainMenuController;
class PlayerDataManager;
class PlayerTasks;
class Scheduler;
class TreasureChestHandler;
class TutorialManager;

namespace HttpRequest {
struct BaseResponse;
}
namespace Shared {
enum class QuestRedirection;
struct QuestItem;
}  // namespace Shared

// Base of the screens that list tasks. Each task leads to the screen where it is done, and is claimed here.
class QuestScreenUiHandler : public BaseScreenUiHandler {
    COMPONENT(QuestScreenUiHandler, BaseScreenUiHandler)
public:
    // `from` is where the player tapped, on the screen.
    virtual void ClaimPoint(
        const std::string& questId, const std::shared_ptr<Shared::QuestItem>& task, Vector3 from) = 0;
    void Redirect(Shared::QuestRedirection target);
    void GoTo(const Shared::QuestItem& task);  // where it is done
    // True while the player can't go there yet.
    bool CheckRedirectButton(Shared::QuestRedirection target) const;
    bool CheckRedirectButton(const Shared::QuestItem& task) const;

    // Runs once, when the player leaves by the back button or the device's back key.
    void AddBackListener(Callback<> action) { SetWayBack(std::move(action)); }
    // Runs once, in whatever way the screen is closed.
    void AddCloseListener(Callback<> action) { _onClose = std::move(action); }

protected:
    void OnCreate() override;
    void OnDisable() override;

    // Where the screens differ; the rest only closes them.
    virtual void RedirectElsewhere(Shared::QuestRedirection /*target*/) { FadeOut(); }
    virtual void GoToQuest(const std::string& questId);
    void GoToTab(MainTabScreen tab);
    // The player comes back from something that lay over this screen, or his record has come anew.
    virtual void Reload() = 0;

    // Where a task was claimed, another one's way lies now. For a moment it leads nowhere: the finger still claims.
    void HoldWays();
    void PlayClaimEffect();
    void PlaySfx(const char* sound);

    Inject<MainMenuController> _controller;
    Inject<HubFeatures> _features;
    Inject<PlayerDataManager> _player;
    Inject<PlayerTasks> _playerTasks;
    Inject<Scheduler> _scheduler;
    Inject<GameClock> _clock;

private:
    void OpenEpisodes(const char* page);
    Routine ShowClaimEffect();

    Ref<Button> _backButton;
    Ref<SceneObject> _vfxClaimQuestPoint;
    Inject<TutorialManager> _tutorial;
    Inject<TreasureChestHandler> _chest;
    Callback<> _onClose;
    double _leadsAwayFrom = 0;  // by the clock's seconds
    RoutineId _claimEffect;
};

}  // namespace ZVK
