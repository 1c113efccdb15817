#include "data/tutorial/TutorialManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "foundation/LocalSettingsUtility.h"

#include <cstdlib>

namespace ZVK {

namespace {

constexpr std::string_view CheckPointKey = "TUTORIALSTEP";  // the entry's name, and the step's number

std::shared_ptr<TutorialData> FirstWith(
    TutorialMenuLock menuLock, const std::vector<std::shared_ptr<TutorialData>>& entries) {
    auto found = std::ranges::find(entries, menuLock, &TutorialData::TutorialMenuLock);
    return found == entries.end() ? nullptr : *found;
}

}  // namespace

bool TutorialExtensions::IsFeatureUnlocked(const PlayerProgress& progress,
    const std::vector<std::shared_ptr<TutorialData>>& entries, TutorialMenuLock menuLock) {
    auto entry = FirstWith(menuLock, entries);
    return entry && entry->IsReached(progress.Place());
}

void TutorialManager::Initialize() {
    _preset->Initialize();
    _signalManager->Subscribe<PlayerDataLoadedSignal>(this, &TutorialManager::TakePlayer, Retroactive);
}

void TutorialManager::TakePlayer(const PlayerDataLoadedSignal& loaded) {
    constexpr std::string_view OwnerKey = "TUTORIALPLAYER";
    const auto& completed = loaded.Player->Tutorial.TutorialsCompleted;
    size_t count = GetAllTutorialDatas().size();
    while (count > 0 && !std::ranges::count(completed, GetAllTutorialDatas()[count - 1]->Name)) --count;
    bool isFurther = static_cast<int>(count) > _localSettings->InteractiveTutorialCompletedCount();
    if (!isFurther && _settings->GetText(OwnerKey) == loaded.Player->PlayerId) return;
    _localSettings->SaveTutorial(static_cast<int>(count));
    _settings->Delete(CheckPointKey);
    _settings->SetText(OwnerKey, loaded.Player->PlayerId);
}

bool TutorialManager::IsTriggered(size_t index, int chapter, int segment) const {
    return _preset->IsTriggered(index, chapter, segment, _scenes->Active() ? _scenes->Active()->Name() : "");
}

std::shared_ptr<const TutorialData> TutorialManager::GetTutorialData(TutorialMenuLock menuLock) const {
    return FirstWith(menuLock, GetAllTutorialDatas());
}

bool TutorialManager::IsFeatureLocked(TutorialMenuLock menuLock) const {
    return !_player->IsPlayerDataAvailable() ||
           !TutorialExtensions::IsFeatureUnlocked(*_playerProgress, GetAllTutorialDatas(), menuLock);
}

bool TutorialManager::IsCurrentlyOnChapter(CampaignPlace place) const {
    return _player->IsPlayerDataAvailable() && _playerProgress->Place() == place;
}

bool TutorialManager::IsPointedAt(std::string_view target) const {
    auto next = GetTutorialDatas(static_cast<size_t>(_playerProgress->TutorialCompletedCount()));
    return next && next->TutorialSequence &&
           std::ranges::any_of(
               next->TutorialSequence->Dialogues, [&](const auto& step) { return step->ButtonId == target; });
}

size_t TutorialManager::CheckPoint(const TutorialData& entry) const {
    std::vector<std::string> saved = _settings->GetList(CheckPointKey);
    if (saved.size() != 2 || saved[0] != entry.Name) return 0;
    const auto& steps = entry.TutorialSequence->Dialogues;
    size_t step = std::strtoul(saved[1].c_str(), nullptr, 10);
    return step < steps.size() && steps[step]->IsCheckPoint ? step : 0;  // it may have been written anew
}

void TutorialManager::SaveCheckPoint(const TutorialData& entry, size_t step) {
    _settings->SetText(CheckPointKey, entry.Name + "," + std::to_string(step));
}

void TutorialManager::ResetTutorial() {
    _localSettings->SaveTutorial(0);
    _settings->Delete(CheckPointKey);
}

}  // namespace ZVK
