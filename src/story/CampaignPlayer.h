#pragma once

#include "battle/IBattleManager.h"
#include "data/campaign/CampaignDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerProgress.h"
#include "engine/Component.h"
#include "foundation/GameState.h"

namespace Engine {
class Lifecycle;
class Scenes;
}  // namespace Engine

namespace ZVK {

class AnalyticDataManager;
class AssetBundleManager;
class IAudioManager;
class SegmentStage;
class VNManager;

namespace Battle {
class BattleFormationData;
class ResultReporter;
}  // namespace Battle

// Plays the campaign, segment by segment: a story, or a battle. Whatever comes next and is marked to continue follows
// at once; then the caller's action runs, once. A continuing story that follows a battle is told over its scene.
class CampaignPlayer : public Service, public ICampaignState, public IInitializable {
public:
    void Initialize() override;

    // The player's current segment, and what continues it. Fires `CampaignPlaySegmentSignal`.
    void PlaySegment(Callback<> finish = {});
    // A segment of any chapter once more. The server hears nothing of it. Like the next one it begins behind a closed
    // curtain. When there is nothing to play, the curtain opens again and the player is told; then `failed` runs.
    void PlaySegmentIndividually(
        const std::string& chapterId, const std::string& segmentId, Callback<> onDone, Callback<> failed = {});
    // Asks the server for the current segment's team and hands it to the battle manager. A failure is told to the
    // player before `failed` runs.
    using TeamPreset = std::shared_ptr<Shared::TeamPresetDataModel>;
    void LoadTeamPreset(Callback<TeamPreset> loaded, Callback<> failed = {});

    // After a story: tells the player when it was the last one there is, then runs the action. Nothing happens while a
    // story is on the screen.
    void VNEndStoryCheck(
        Callback<> onVNCheckDone, const std::string& customChapterId = {}, const std::string& customSegmentId = {});

    const Shared::SegmentDataModel* GetCurrentSegment() const;  // null before the player is loaded
    bool IsCurrentSegmentVN() const override;
    bool IsVNPlaying() const;
    bool WasVNPlayed() const { return _wasVNPlayed; }
    bool IsPlayingStory() const override { return WaitsForCurtain || IsVNPlaying(); }
    // Whoever plays a story once it is closed. Until then, too, nothing else may open by itself.
    Ref<Component> WaitsForCurtain;

private:
    using Segment = Shared::SegmentDataModel;

    void InternalPlaySegment(const Segment& segment, Callback<> finish);
    void PlayStory(const std::string& chapterId, const Segment& segment, bool isReplay, Callback<> finish);
    void PlayBattle(const Segment& segment, const Battle::BattleCommand& command, Callback<> failed);

    void OnDoneStory(Callback<> onFinish);
    void OnDoneBattle(Callback<> callback) { CheckNextSegment(std::move(callback)); }
    void OnBattleWon(const Battle::BattleConfirmResult& result, Battle::ShowRewardCallback callback);
    void OnBattleLost(Callback<> callback);
    void CheckNextSegment(Callback<> onSequenceDone);
    Callback<> AfterStory(Callback<> then);  // takes it off the screen first

    // Tells the server how a segment went. `done` gets null when it refused, and the player has given up.
    using ResultAnswer = Callback<const CampaignBattleResultResponse*>;
    void Report(const Battle::BattleConfirmResult& result, const PlayerProgress::Ids& formation, ResultAnswer done);
    void OfferDownload();
    void Tell(const char* popup, Callback<> then);

    Inject<SegmentStage> _stage;
    Inject<VNManager> _vnManager;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<PlayerProgress> _playerProgress;
    Inject<CampaignDataManager> _campaignDataManager;
    Inject<SignalManager> _signalManager;
    Inject<Battle::IBattleManager> _battleManager;
    Inject<Battle::BattleFormationData> _formationData;
    Inject<Battle::ResultReporter> _results;
    Inject<IAudioManager> _audioManager;  // which plays in battles and in the menu what was saved last
    Inject<AssetBundleManager> _bundles;
    Inject<AnalyticDataManager> _analyticDataManager;
    Inject<Scenes> _scenes;
    Inject<Lifecycle> _lifecycle;

    Battle::BattleCommand _battleCommand;  // of all battles of the campaign
    // That was begun last. It isn't played again when it stays the current one.
    const Segment* _currentSegment = nullptr;
    bool _wasVNPlayed = false, _isVNSkipped = false;
};

}  // namespace ZVK
