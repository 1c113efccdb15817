#pragma once

#include "data/campaign/ChronicleDataManager.h"

namespace ZVK {

struct ICampaignState;
struct Landing;
class SegmentStage;
class VNManager;

namespace Battle {
class BattleFormationData;
class ResultReporter;
}  // namespace Battle

// Plays the chronicles, segment by segment: a story, or a battle.
class ChroniclePlayer : public Service, public IInitializable {
public:
    void Initialize() override;

    // Begins behind a closed curtain. The server is told when the segment has come to its end. `onDone` runs as soon as
    // the story is over, or with the way back from a battle. When there is nothing to play, the curtain opens again and
    // the player is told; then `failed` runs.
    using ChronicleModel = ChronicleDataManager::ChronicleModel;
    void PlayChronicleSegmentIndividually(
        const ChronicleModel& chronicle, const std::string& segmentId, Callback<> onDone, Callback<> failed = {});

private:
    void PlayBattle(const ChronicleModel& chronicle, const std::string& segmentId,
        const Shared::ChronicleBattleContent& content, Callback<> onDone, const Callback<>& failed);
    void PlayStory(const ChronicleModel& chronicle, const Shared::ChronicleSegment& segment, Callback<> onDone,
        const Callback<>& failed);
    using Reply = std::shared_ptr<CompleteChronicleResponse>;

    bool _isSkipped = false;

    Inject<ICampaignState> _campaign;
    Inject<SegmentStage> _stage;
    Inject<VNManager> _vnManager;
    Inject<ChronicleDataManager> _chronicleDataManager;
    Inject<Landing> _landing;
    Inject<Battle::BattleFormationData> _formationData;
    Inject<Battle::ResultReporter> _results;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
