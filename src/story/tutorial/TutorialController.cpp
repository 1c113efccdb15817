#include "story/tutorial/TutorialController.h"

#include "data/player/DailyBonusDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Log.h"
#include "foundation/AnalyticSignals.h"
#include "foundation/LocalSettingsUtility.h"
#include "records/CampaignPlace.h"
#include "story/CampaignPlayer.h"

#include <limits>

namespace ZVK {

namespace {

// Lessons that belong to one place of the campaign, and are too late once so many entries are done.
struct Lesson {
    std::string_view TutorialId;
    CampaignPlace Place;
    int End = std::numeric_limits<int>::max();
};
constexpr Lesson lessons[] = {
    {"FV2-010_FirstBattle", {0, 1}},
    {"FV2-020_ComboTutorial", {0, 2}},
    {"FV2-030_StoryIntro", {0, 3}},
    {"FV2-040_ClaimDailyLogin", {0, 4}, 4},
    {"FV2-060_SummonFirst", {0, 4}, 5},
    {"FV2-070_LevelUpZivi", {0, 4}, 6},
    {"FV2-075_AutoTutorial", {0, 4}, 7},
    {"FV2-080_FreePlay", {0, 5}, 8},
    {"ftueKrisnaga", {0, 16}, 11},
    {"ftue15_zivisynth", {1, 3}},
    {"ftue_errand", {1, 8}},
    {"ftue22_friend", {1, 11}},
    {"ftue17_blacksmith", {2, 8}},
    {"ftue_general_store", {2, 11}},
    {"ftue_labyrinth", {3, 2}},
    {"ftue_tower", {4, 2}},
    {"ftue_arena", {4, 8}},
};

// Entries about features that free players find by themselves: how many are done once such a place is left behind.
struct Passed {
    std::string_view Name;
    CampaignPlace Place;
    int Count;
};
constexpr Passed passed[] = {
    {"Summon", {0, 4}, 4},
    {"Zivi Synth Intro", {1, 3}, 9},
    {"Zivi Synth", {1, 3}, 10},
    {"Errand", {1, 8}, 11},
    {"Friend", {1, 11}, 12},
    {"Blacksmith Intro", {2, 8}, 13},
    {"Blacksmith", {2, 8}, 14},
    {"General Store", {2, 11}, 15},
    {"Labyrinth", {3, 2}, 16},
    {"Tower", {4, 2}, 17},
    {"Arena", {4, 8}, 18},
};

constexpr int ManyCompleted = 10;

}  // namespace

void TutorialController::CheckTutorialPopup() {
    while (_player->IsPlayerDataAvailable()) {
        if (_campaign->WasVNPlayed()) return _campaign->VNEndStoryCheck(On(&TutorialController::CheckTutorialPopup));
        QuickSyncPopupTutorialData();
        size_t index = static_cast<size_t>(_playerProgress->TutorialCompletedCount());
        auto entry = _tutorialManager->GetTutorialDatas(index);
        if (!entry) return;
        CampaignPlace now = _playerProgress->Place();
        const auto& sequence = entry->TutorialSequence;
        if (CheckInteractiveTutorialRequirement(sequence ? sequence->TutorialId : "")) {
            if (sequence && _tutorialManager->IsTriggered(index, now.Chapter, now.Segment) && MayBegin())
                Begin(index, entry);
            return;
        }
        if (!entry->IsReached(now)) return;
        AutoSave();
    }
}

void TutorialController::Begin(size_t index, std::shared_ptr<const TutorialData> entry) {
    const auto& sequence = entry->TutorialSequence;
    InteractiveTutorialStartSignal start(
        sequence, On([this, index, chain = sequence->ChainToNextTutorial] { ConfirmRead(index, chain); }));
    start.FirstStep = _tutorialManager->CheckPoint(*entry);
    start.OnCheckPoint = On([this, entry](size_t step) { _tutorialManager->SaveCheckPoint(*entry, step); });
    _signalManager->Fire(start);
}

bool TutorialController::CheckInteractiveTutorialRequirement(std::string_view tutorialId) const {
    auto lesson = std::ranges::find(lessons, tutorialId, &Lesson::TutorialId);
    if (lesson == std::end(lessons)) return true;
    if (!_tutorialManager->IsCurrentlyOnChapter(lesson->Place) ||
        _playerProgress->TutorialCompletedCount() >= lesson->End)
        return false;

    if (tutorialId == "FV2-040_ClaimDailyLogin")
        return _dailyBonus->LoginDay() == 1 && !_dailyBonus->PlayerhasClaimedThisDay();
    if (tutorialId == "FV2-060_SummonFirst") return _player->HasItem("TCK001");
    if (tutorialId == "ftue15_zivisynth") {
        constexpr int Needed = 4;
        return std::ranges::count_if(_playerHeroes->HeroFrontDetails, [this](const auto& hero) {
            return hero.second->HeroId() == "050" && !_playerHeroes->IsHeroLocked(hero.first);
        }) >= Needed;
    }
    if (tutorialId == "ftue17_blacksmith") {
        int weapons = _player->GetItemCount("WPN02");
        bool hasGold = _player->CheckResourceAvailability(Shared::CurrencyType::Gold, 1450);
        Log::Info("Blacksmith lesson: {} weapons, gold {}, {} entries done", weapons, hasGold,
            _playerProgress->TutorialCompletedCount());
        return weapons >= 3 && hasGold;
    }
    return true;
}

void TutorialController::QuickSyncPopupTutorialData() {
    if (!_player->IsPlayerDataAvailable() || !_playerProgress->IsInFreePlay()) return;
    if (_playerProgress->TutorialCompletedCount() > ManyCompleted) _signalManager->Fire(FinishTutorialSignal());
    bool hasMoved = false;
    for (const auto& entry : _tutorialManager->GetAllTutorialDatas()) {
        auto place = std::ranges::find(passed, entry->Name, &Passed::Name);
        if (place == std::end(passed) || _playerProgress->TutorialCompletedCount() >= place->Count ||
            _playerProgress->Place() <= place->Place)
            continue;
        _localSettings->SaveTutorial(place->Count);
        hasMoved = true;
    }
    if (hasMoved) OnRead();
}

void TutorialController::AutoSave() { _localSettings->SaveTutorial(_playerProgress->TutorialCompletedCount() + 1); }

void TutorialController::ConfirmRead(size_t index, bool chain) {
    auto entry = _tutorialManager->GetTutorialDatas(index);
    _isNextAwaited = chain;
    _playerProgress->RecordTutorial(
        entry->Name, static_cast<int>(index) + 1, On([this, chain](std::shared_ptr<RecordTutorialResponse> reply) {
            _isNextAwaited = false;
            if (reply->IsSuccess && chain) CheckTutorialPopup();
        }));
}

void TutorialController::CheckButton(size_t index, const Step& enable, const Step& disable, bool forceOpen) const {
    bool isOpen = forceOpen || index < static_cast<size_t>(_playerProgress->TutorialCompletedCount());
    (isOpen ? enable : disable)();
}

void TutorialController::CheckButton(const Step& enable, const Step& disable, const TutorialData& entry) const {
    bool isOpen = entry.IsReached(_playerProgress->Place());
    (isOpen ? enable : disable)();
}

}  // namespace ZVK
