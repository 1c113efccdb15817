#pragma once

#include "foundation/SignalManager.h"
#include "records/Rewards.h"

namespace Engine {
class Settings;
}

namespace ZVK {

class PlayerDataManager;
class PlayerProgress;
struct ResponseReceivedSignal;

struct PlayerLevelUpSignal : ISignal {
    int Level = 0;                                                // the new one
    Dictionary<int32_t, Shared::RewardDataModel> LevelUpRewards;  // of every level since the last popup
    std::optional<Shared::RewardDataModel> Next;
};
struct PlayerExpUpdateSignal : ISignal {
    explicit PlayerExpUpdateSignal(float expPercent) : ExpPercent(expPercent) {}
    float ExpPercent;
};

// Replies tell of new player levels. Their rewards wait here, also over a restart, until a popup shows them.
class PlayerLevelUpManager : public Service, public IInitializable {
public:
    void Initialize() override;

    bool IsLevelUpRewardExists() const { return !_rewards.empty(); }
    void Refresh();  // tells of a pending level-up again
    PlayerLevelUpSignal Pending() const;
    // Raises the player and adds the rewards, except those that came already with what the server said he has.
    void GiveRewards();
    void Clear();

    // Since the last level. His record only adds up what he gains, also what has become levels.
    int64_t Experience() const;

private:
    void Take(const ResponseReceivedSignal& received);
    void Load();
    void Save();

    Inject<SignalManager> _signalManager;
    Inject<PlayerDataManager> _player;
    Inject<PlayerProgress> _progress;
    Inject<Settings> _settings;
    Dictionary<int32_t, Shared::RewardDataModel> _rewards;   // by level
    std::vector<std::shared_ptr<Shared::RewardItem>> _owed;  // of these, what the player's record doesn't hold yet
    std::optional<Shared::RewardDataModel> _next;
    int _newLevel = -1;           // none
    std::optional<int64_t> _exp;  // as the server told it last, who takes off what a level costs
};

}  // namespace ZVK
