#include "quests/board/QuestScreenUiHandler.h"

#include "data/campaign/ChronicleSignals.h"
#include "data/requests/Endpoint.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "foundation/GameClock.h"
#include "foundation/IAudioManager.h"
#include "foundation/PlayerSignals.h"
#include "foundation/PopupSignals.h"
#include "foundation/Scheduler.h"
#include "foundation/UiSignals.h"
#include "foundation/WhileShown.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuController.h"
#include "hub/daily/TreasureChestHandler.h"
#include "records/Quests.h"

namespace ZVK {

using Shared::QuestRedirection;

DEFINE_COMPONENT(QuestScreenUiHandler, FIELDS(_backButton, _vfxClaimQuestPoint), EVENTS())

void QuestScreenUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _backButton->Clicked.Add(On([this] { CloseScreen(); }));
    // Its hero's page would open below this screen.
    WhileShown<ChronicleOpenSignal>(*_signalManager, this, [this] { Hide(); });
    _signalManager->Subscribe<CloseUISignal>(this, [this](const CloseUISignal& closed) {
        IHubFeature* episodes = _features->Find(HubFeature::Episode);
        if (!IsActiveAndEnabled() || !episodes || !closed.UI || closed.UI.get() != episodes->Screen()) return;
        if (!closed.UI->Object().IsActive()) Reload();
    });
    WhileShown<PlayerDataReloadedSignal>(*_signalManager, this, [this] { Reload(); });
}

void QuestScreenUiHandler::OnDisable() {
    BaseScreenUiHandler::OnDisable();
    SetWayBack({});  // the player went elsewhere
    _onClose.RunOnce();
}

// ---- The way to a task

void QuestScreenUiHandler::HoldWays() { _leadsAwayFrom = _clock->Seconds() + 0.5; }

void QuestScreenUiHandler::Redirect(QuestRedirection target) {
    if (_clock->Seconds() < _leadsAwayFrom) return;
    PlaySfx("SFX_ButtonAccept");
    auto enter = [this](SubMenu menu) { _controller->ShowSubMenu(menu, true, this); };
    switch (target) {
        case QuestRedirection::Campaign: return GoToTab(MainTabScreen::Campaign);
        case QuestRedirection::ZiviList:
        case QuestRedirection::Altar: return GoToTab(MainTabScreen::ZiviList);
        case QuestRedirection::Friend: return GoToTab(MainTabScreen::Friend);
        case QuestRedirection::Rent: return enter(SubMenu::LendZivi);
        case QuestRedirection::Errand: return enter(SubMenu::Errand);
        case QuestRedirection::Blacksmith: return enter(SubMenu::Blacksmith);
        case QuestRedirection::GeneralStore: return enter(SubMenu::Store);
        case QuestRedirection::Gacha: return enter(SubMenu::Gacha);
        case QuestRedirection::Fusion: return enter(SubMenu::Ascension);
        // These are scenes of their own, which take this screen's place.
        case QuestRedirection::Tower: return _controller->ShowSubMenu(SubMenu::Tower, false);
        case QuestRedirection::Labyrinth: return _controller->ShowSubMenu(SubMenu::Labyrinth, false);
        case QuestRedirection::Arena:
        case QuestRedirection::FightClub:
            if (!_features->FindOrTell(HubFeature::FightClub)) return;
            GoToTab(MainTabScreen::City);
            _scheduler->AddScheduledAction(0.3f, On([this] { _controller->ShowSubMenu(SubMenu::FightClub, true); }));
            return;
        case QuestRedirection::Episode: return OpenEpisodes("campaign");
        case QuestRedirection::Chronicle: return OpenEpisodes("chronicle");
        default: return RedirectElsewhere(target);
    }
}

// Tasks about another quest, or its chests, are done there.
static std::string QuestAskedFor(const Shared::QuestItem& task) {
    if (auto claims = dynamic_cast<const Shared::ClaimQuestItem*>(&task)) return claims->QuestId;
    auto chests = dynamic_cast<const Shared::ClaimQuestRewardQuestItem*>(&task);
    return chests ? chests->QuestId : "";
}

static bool IsAboutChest(const Shared::QuestItem& task) {
    return dynamic_cast<const Shared::ClaimPassiveIncomeQuestItem*>(&task);
}

void QuestScreenUiHandler::GoTo(const Shared::QuestItem& task) {
    std::string quest = QuestAskedFor(task);
    if (quest.empty() && !IsAboutChest(task)) return Redirect(task.Redirect);
    if (_clock->Seconds() < _leadsAwayFrom) return;
    PlaySfx("SFX_ButtonAccept");
    if (!quest.empty()) return GoToQuest(quest);
    // Among all there is on that tab, the chest is easily missed.
    _controller->ChangeMainMenuTo(MainTabScreen::Campaign, true);
    GiveWay(On([this] { _chest->Open(); }));
}

void QuestScreenUiHandler::GoToQuest(const std::string& questId) {
    GiveWay(On([this, questId] { _features->Open(HubFeature::Quest, questId); }));
}

void QuestScreenUiHandler::GoToTab(MainTabScreen tab) {
    _controller->ChangeMainMenuTo(tab, true);
    GiveWay({});  // the still behind it shows the tab before
}

// They open over this screen, so that their back button leads here.
void QuestScreenUiHandler::OpenEpisodes(const char* page) {
    if (auto episodes = _features->FindOrTell(HubFeature::Episode)) episodes->Open(page);
}

bool QuestScreenUiHandler::CheckRedirectButton(const Shared::QuestItem& task) const {
    return IsAboutChest(task) ? _tutorial->IsFeatureLocked(TutorialMenuLock::PASSIVELOOT)
                              : CheckRedirectButton(task.Redirect);
}

bool QuestScreenUiHandler::CheckRedirectButton(QuestRedirection target) const {
    switch (target) {
        case QuestRedirection::Errand: return _controller->CheckErrandLock();
        case QuestRedirection::Blacksmith: return _controller->CheckBlacksmithLock();
        case QuestRedirection::Arena: return _controller->CheckArenaLock();
        case QuestRedirection::Labyrinth: return _controller->CheckLabyrinthLock();
        case QuestRedirection::GeneralStore: return _controller->CheckGeneralStoreLock();
        case QuestRedirection::Fusion: return _controller->CheckSynthLock();
        case QuestRedirection::Tower: return _tutorial->IsFeatureLocked(TutorialMenuLock::TOWER);
        default: return false;
    }
}

// ---- Claims

void QuestScreenUiHandler::PlayClaimEffect() {
    StopRoutine(_claimEffect);
    _vfxClaimQuestPoint->SetActive(false);
    _claimEffect = StartRoutine(ShowClaimEffect());
}

Routine QuestScreenUiHandler::ShowClaimEffect() {
    _vfxClaimQuestPoint->SetActive(true);
    co_await Seconds(0.5f);
    _vfxClaimQuestPoint->SetActive(false);
}

void QuestScreenUiHandler::PlaySfx(const char* sound) {
    if (_audioManager) _audioManager->PlaySfx(sound);
}

}  // namespace ZVK
