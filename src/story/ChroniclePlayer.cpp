#include "story/ChroniclePlayer.h"

#include "battle/BattleFormationData.h"
#include "battle/ResultReporter.h"
#include "data/campaign/ChronicleSignals.h"
#include "data/player/Landing.h"
#include "engine/Log.h"
#include "foundation/GameState.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "records/Attachments.h"
#include "story/SegmentStage.h"
#include "story/StorySignals.h"
#include "story/novel/VNManager.h"

namespace ZVK {

using namespace Shared;

void ChroniclePlayer::Initialize() {
    _signalManager->Subscribe<VNSkipSignal>(this, [this] { _isSkipped = true; });
}

void ChroniclePlayer::PlayChronicleSegmentIndividually(
    const ChronicleModel& chronicle, const std::string& segmentId, Callback<> onDone, Callback<> failed) {
    const ChronicleSegment* segment = ChronicleDataManager::GetSegment(*chronicle, segmentId);
    if (!segment) return _stage->CannotPlay(failed);
    if (auto battle = dynamic_cast<const ChronicleBattleContent*>(segment->Content.get()))
        return PlayBattle(chronicle, segmentId, *battle, std::move(onDone), failed);
    PlayStory(chronicle, *segment, std::move(onDone), failed);
}

void ChroniclePlayer::PlayBattle(const ChronicleModel& chronicle, const std::string& segmentId,
    const ChronicleBattleContent& content, Callback<> onDone, const Callback<>& failed) {
    const std::string& id = chronicle->ChronicleId;
    const std::string hero = chronicle->RelatedHeroes.empty() ? "" : chronicle->RelatedHeroes.front();
    auto tell = [this, id, segmentId](const char* status) {
        _signalManager->Fire(MetaBattleChronicleSignal(id, segmentId, _formationData->TempPlayerParty, status));
    };
    Battle::BattleCommand command = _stage->IndividualBattle(std::move(onDone));
    command.OnBattleWon = On(
        [this, id, segmentId, hero, tell](const Battle::BattleConfirmResult& result, Battle::ShowRewardCallback show) {
            tell("WIN");
            _landing->LastChronicleZiviId = hero;
            _landing->QuickMenu = QuickMenu::CHRONICLE;
            const std::vector<std::string> formation = _formationData->TempPlayerParty;
            _results->Report<CompleteChronicleResponse>(
                On([this, id, segmentId, formation, result](Callback<Reply> answer) {
                    _chronicleDataManager->CompleteBattleSegment(id, segmentId, formation, result, std::move(answer));
                }),
                On([this, show](Reply reply) {
                    if (!reply) return show({});
                    show(RewardsOf(*reply));
                    _signalManager->Fire(ChronicleBattleEndSignal());
                }));
        });
    command.OnBattleLost = On([tell](Callback<> callback) {
        tell("LOSE");
        callback();
    });
    int background = content.Background.empty() ? 0 : Battle::ToBattleBackgroundIndex(content.Background);
    if (!_stage->PlayBattle(
            ChronicleDataManager::GetEnemies(&content), command, Battle::BattleBackgroundInfo(background)))
        return _stage->CannotPlay(failed);
    _landing->LastChronicleZiviId = hero;  // for the way back
}

// The set of scenes is named in the server's language, whatever the player's is.
void ChroniclePlayer::PlayStory(
    const ChronicleModel& chronicle, const ChronicleSegment& segment, Callback<> onDone, const Callback<>& failed) {
    std::string set = GetOriginalName(*chronicle) + "Chronicle";
    if (!_vnManager->HasChronicle(set)) {
        Log::Error("There is no set of scenes {}", set);
        return _stage->CannotPlay(failed);
    }
    _isSkipped = false;
    _campaign->OnVNStartsPlaying();
    Callback<> finish =
        On([this, id = chronicle->ChronicleId, segmentId = segment.SegmentId, name = segment.Name, onDone] {
            if (_isSkipped) _signalManager->Fire(StoryChronicleSkipSignal(name));
            _signalManager->Fire(StoryChronicleEndSignal(name));
            _vnManager->EndVN();
            onDone();
            _results->Report<CompleteChronicleResponse>(On([this, id, segmentId](Callback<Reply> answer) {
                _chronicleDataManager->CompleteSegment(id, segmentId, std::move(answer));
            }),
                On([this](Reply reply) {
                    if (!reply) return;
                    if (!RewardsOf(*reply).empty()) _signalManager->Fire(DisplayRewardPopupSignal(RewardsOf(*reply)));
                    _signalManager->Fire(ChronicleVNEndSignal());
                }));
        });
    _vnManager->PlayChronicle(set, segment.Name, segment.SegmentId, false, std::move(finish), false);
    if (segment.Name.empty()) return;
    _signalManager->Fire(NarrativeStartedSignal(EventPayload{{"scene_name", segment.Name}}));
    _signalManager->Fire(StoryChronicleStartSignal(segment.Name));
}

}  // namespace ZVK
