#pragma once

#include "battle/IBattleManager.h"
#include "data/campaign/ChronicleDataManager.h"
#include "data/player/Landing.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerProgress.h"
#include "foundation/GameState.h"

namespace Engine {
class Lifecycle;
class Scenes;
}  // namespace Engine

namespace ZVK {

class AnalyticDataManager;
class AssetBundleManager;
class IAudioManager;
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
    // A segment of a hero's chronicle. The server is told when it has come to its end. `onDone` runs as soon as the
    // story is over, or with the way back from a battle.
    using ChronicleModel = ChronicleDataManager::ChronicleModel;
    void PlayChronicleSegmentIndividually(
        const ChronicleModel& chronicle, const std::string& segmentId, Callback<> onDone, Callback<> failed = {});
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
    bool IsPlayingStory() const override { return IsVNPlaying(); }

private:
    using Segment = Shared::SegmentDataModel;

    void InternalPlaySegment(const Segment& segment, Callback<> finish);
    void PlayStory(const std::string& chapterId, const Segment& segment, bool isReplay, Callback<> finish);
    void PlayBattle(const Segment& segment, const Battle::BattleCommand& command, Callback<> failed);
    void PlayBattle(const std::vector<EnemyData>& enemies, const Battle::BattleCommand& command,
        const Battle::BattleBackgroundInfo& background);

    void OnDoneStory(Callback<> onFinish);
    void OnDoneBattle(Callback<> callback) { CheckNextSegment(std::move(callback)); }
    void OnBattleWon(const Battle::BattleConfirmResult& result, Battle::ShowRewardCallback callback);
    void OnBattleLost(Callback<> callback);
    void CheckNextSegment(Callback<> onSequenceDone);
    void OnIndividualStoryDone(Callback<> onDone);
    void CannotPlay(const Callback<>& failed);
    Battle::BattleCommand IndividualBattle(Callback<> onDone);

    void PlayChronicleBattle(const ChronicleModel& chronicle, const std::string& segmentId,
        const Shared::ChronicleBattleContent& content, Callback<> onDone, const Callback<>& failed);
    void PlayChronicleStory(const ChronicleModel& chronicle, const Shared::ChronicleSegment& segment, Callback<> onDone,
        const Callback<>& failed);
    using ChronicleReply = std::shared_ptr<CompleteChronicleResponse>;
    void EndVN();

    // Tells the server how a segment went. `done` gets null when it refused, and the player has given up.
    using ResultAnswer = Callback<const CampaignBattleResultResponse*>;
    void Report(const Battle::BattleConfirmResult& result, const PlayerProgress::Ids& formation, ResultAnswer done);
    void OfferDownload();
    void Tell(const char* popup, Callback<> then);

    Inject<VNManager> _vnManager;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<Landing> _landing;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerProgress> _playerProgress;
    Inject<CampaignDataManager> _campaignDataManager;
    Inject<ChronicleDataManager> _chronicleDataManager;
    Inject<SignalManager> _signalManager;
    Inject<Battle::IBattleManager> _battleManager;
    Inject<Hero::FrontDetailBuilder> _frontDetailBuilder;
    Inject<Battle::BattleFormationData> _formationData;
    Inject<Battle::ResultReporter> _results;
    Inject<IAudioManager> _audioManager;  // which plays in battles and in the menu what was saved last
    Inject<AssetBundleManager> _bundles;
    Inject<AnalyticDataManager> _analyticDataManager;
    Inject<Scenes> _scenes;
    Inject<Lifecycle> _lifecycle;

    Battle::BattleCommand _battleCommand;  // of all battles of the campaign
    const Segment* _currentSegment =
        nullptr;  // that was begun last; it isn't played again when it stays the current one
    bool _isVNPlaying = false, _wasVNPlayed = false, _isVNSkipped = false;
};

}  // namespace ZVK
