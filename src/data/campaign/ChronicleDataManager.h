#pragma once

#include "data/campaign/CampaignDataManager.h"
#include "data/requests/Endpoint.h"
#include "records/CampaignMessages.h"
#include "simulation/BattleConfirmResult.h"

#include <optional>

namespace ZVK {

class GameClock;
struct ChronicleRequestManager;
class PlayerDataManager;

// The stories of single heroes: what there is, what is highlighted, and how far the player is. Whoever has bought a
// chronicle may play it, and everybody while it is highlighted. Look-ups answer null for what isn't there. Fires
// `PlayerChronicleUpdateSignal` whenever any of it changes.
class ChronicleDataManager : public Service, public IInitializable {
public:
    using ChronicleModel = std::shared_ptr<const Shared::ChronicleDataModel>;

    void Initialize() override;
    // Asks for what never came, or is out of date.
    void Refresh();

    const std::vector<ChronicleModel>& Chronicle() const { return _chronicle; }
    const Shared::PlayerChronicleDataModel* PlayerChronicle() const { return _playerChronicle.get(); }
    std::vector<std::string> Highlighted() const;

    // Each answers once. What was paid and given is the player's by then, and his record says so.
    using Refused = Callback<bool>;  // whether the player has been told already
    void UnlockChronicle(const std::string& chronicleId, Callback<> unlocked, Refused failed);
    using CompleteAnswer = Answer<CompleteChronicleResponse>;
    void CompleteSegment(const std::string& chronicleId, const std::string& segmentId, CompleteAnswer done);
    void CompleteBattleSegment(const std::string& chronicleId, const std::string& segmentId,
        const std::vector<std::string>& formation, const Battle::BattleConfirmResult& result, CompleteAnswer done);
    void ClaimChronicleRewards(const std::string& chronicleId, Callback<> claimed, Refused failed);

    ChronicleModel GetChronicleByChronicleId(std::string_view chronicleId) const;
    ChronicleModel GetChronicle(std::string_view heroId) const;
    static const Shared::ChronicleSegment* GetSegment(
        const Shared::ChronicleDataModel& chronicle, std::string_view segmentId);
    static std::vector<EnemyData> GetEnemies(const Shared::ChronicleBattleContent* content);

    bool IsHighlighted(std::string_view chronicleId) const;
    bool IsChronicleUnlocked(std::string_view chronicleId) const;  // bought
    bool IsPlayable(std::string_view chronicleId) const {
        return IsChronicleUnlocked(chronicleId) || IsHighlighted(chronicleId);
    }
    bool IsSegmentCompleted(std::string_view chronicleId, std::string_view segmentId) const;
    bool IsSegmentReachable(const Shared::ChronicleDataModel& chronicle, std::string_view segmentId) const;
    int ChronicleCompletedCount(const Shared::ChronicleDataModel& chronicle) const;
    bool IsChronicleCompleted(const Shared::ChronicleDataModel& chronicle) const;
    bool IsChronicleRewardsClaimed(std::string_view chronicleId) const;
    bool IsPrizeWaiting(const Shared::ChronicleDataModel& chronicle) const;  // read to its end and not claimed
    // At which the player is: the first one that isn't completed, or the last.
    const Shared::ChronicleSegment* GetLatestSegment(const Shared::ChronicleDataModel& chronicle) const;
    int UnlockPrice(const Shared::ChronicleDataModel& chronicle) const;

private:
    void ReloadPlayer();
    void Tell();

    Inject<ChronicleRequestManager> _requestManager;
    Inject<PlayerDataManager> _playerDataManager;
    Inject<SignalManager> _signalManager;
    Inject<GameClock> _clock;
    std::vector<ChronicleModel> _chronicle;
    std::shared_ptr<Shared::PlayerChronicleDataModel> _playerChronicle;
    std::optional<std::vector<std::string>> _highlighted;
    DateTime _chronicleCameAt, _highlightedCameAt;
};

}  // namespace ZVK
