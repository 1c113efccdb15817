#pragma once

#include "battle/view/BattleAvatar.h"
#include "battle/view/PositionMarker.h"

namespace ZVK::Battle {

class FrontBattleInfo;
struct IBattleDataManager;
struct IOpponentParty;

// Makes the figures of a battle and gives them out by slot.
class BattleAvatarManager : public Service {
public:
    // Replaces those that stand there. A battle's figures also take part in it.
    void CreateAllAvatars(const FrontBattleInfo& battleInfo, bool isInitBattle);
    void RemoveAllAvatars();
    bool IsReady() const { return _avatarsReady == _avatarCount; }  // all figures are loaded
    bool AllAvatarAnimatorIsReady() const;

    // Null for an empty slot.
    BattleAvatar* operator[](int slot) const {
        return slot < 0 || slot >= SlotCount ? nullptr : BattleAvatars[static_cast<size_t>(slot)].get();
    }
    PositionMarker::BattleAvatars BattleAvatars;

    // A new figure, anywhere in the scene; `OnSpawned` puts it in its place.
    BattleAvatar& CreateAvatar();

private:
    std::string GetAssetId(int slot) const;

    Inject<IBattleDataManager> _battleManager;
    Inject<PositionMarker> _positionMarker;
    Inject<IOpponentParty, Maybe> _opponent;
    int _avatarCount = 0, _avatarsReady = 0;
};

}  // namespace ZVK::Battle
