#include "data/tutorial/TutorialManager.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "engine/Scenes.h"
#include "engine/Settings.h"
#include "foundation/LocalSettingsUtility.h"

namespace ZVK {

namespace {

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
    if (_settings->GetText(OwnerKey) == loaded.Player->PlayerId) return;
    const auto& completed = loaded.Player->Tutorial.TutorialsCompleted;
    size_t count = GetAllTutorialDatas().size();
    while (count > 0 && !std::ranges::count(completed, GetAllTutorialDatas()[count - 1]->Name)) --count;
    _localSettings->SaveTutorial(static_cast<int>(count));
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

void TutorialManager::ResetTutorial() { _localSettings->SaveTutorial(0); }

}  // namespace ZVK
