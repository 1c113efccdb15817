#pragma once

#include "data/tutorial/TutorialPresets.h"
#include "foundation/PlayerSignals.h"

namespace Engine {
class Scenes;
class Settings;
}  // namespace Engine

namespace ZVK {

class LocalSettingsUtility;
class PlayerDataManager;
class PlayerProgress;

namespace TutorialConstants {
inline constexpr int TUTORIAL_FREEPLAY_CHAPTER = CampaignPlaces::FreePlay.Chapter,
                     TUTORIAL_FREEPLAY_SEGMENT = CampaignPlaces::FreePlay.Segment;
// Segments of the intro where nobody comforts the player after a defeat.
inline constexpr int DISABLE_HIDDEN_TUTORIAL_SEGMENTS[] = {1, 2, 4, 16};
}  // namespace TutorialConstants

struct TutorialExtensions {
    // Whether the player has come to the place of the first entry with this lock. Without an entry it stays locked.
    static bool IsFeatureUnlocked(const PlayerProgress& progress,
        const std::vector<std::shared_ptr<TutorialData>>& entries, TutorialMenuLock menuLock);
};

// The catalogue of lessons, which also says from where in the campaign on each feature is open. Screens ask it before
// they open one, and hold back popups and offers while a lesson runs.
//
// How many lessons are done is kept on the device, for the player who is on it. Another player's number follows from
// the server's list, and so does his own when he has had more on another device.
class TutorialManager : public Service, public IInitializable, public ITutorialState {
public:
    void Initialize() override;

    static constexpr bool IsEnabled() { return true; }
    const std::vector<std::shared_ptr<TutorialData>>& GetAllTutorialDatas() const { return _preset->TutorialDatas; }
    std::shared_ptr<TutorialData> GetTutorialDatas(size_t index) const { return _preset->GetTutorialDatas(index); }
    size_t GetTutorialDatasIndex(int chapter, int segment) const {
        return _preset->GetTutorialDatasIndex(chapter, segment);
    }
    std::shared_ptr<TutorialData> SpecialTriggerTutorial() const { return _preset->SpecialTriggerTutorialData; }
    bool IsTriggered(size_t index, int chapter, int segment) const;

    std::shared_ptr<const TutorialData> GetTutorialData(TutorialMenuLock menuLock) const override;
    bool IsFeatureLocked(TutorialMenuLock menuLock) const;
    bool IsCurrentlyOnChapter(CampaignPlace place) const;
    // Whether the next lesson points at it.
    bool IsPointedAt(std::string_view target) const;

    void BeginTutorial() {
        _isInProgress = true;
        IsPlayerElsewhere = false;
    }
    void EndTutorial() { _isInProgress = false; }
    bool IsTutorialInProgress() const override { return _isInProgress && !IsPlayerElsewhere; }
    // He has left what the step is about, and nothing holds him there. Until he comes back, screens are as always.
    bool IsPlayerElsewhere = false;
    // The step being shown, from the second of a sequence on; during the first it is null.
    std::shared_ptr<const Dialogue> CurrentDialogue;

    // The step from which a lesson goes on that was cut short.
    size_t CheckPoint(const TutorialData& entry) const;
    void SaveCheckPoint(const TutorialData& entry, size_t step);

    void ResetTutorial();

private:
    void TakePlayer(const PlayerDataLoadedSignal& loaded);

    Inject<const TutorialDataPreset> _preset;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _playerProgress;
    Inject<SignalManager> _signalManager;
    Inject<LocalSettingsUtility> _localSettings;
    Inject<Settings> _settings;
    Inject<Scenes> _scenes;
    bool _isInProgress = false;
};

}  // namespace ZVK
