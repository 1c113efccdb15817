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
    bool IsReady() const { return AllAvatarAnimatorIsReady(); }
    bool AllAvatarAnimatorIsReady() const;  // all figures are loaded

    // Null for an empty slot.
    BattleAvatar* operator[](int slot) const {
        return slot < 0 || slot >= SlotCount ? nullptr : BattleAvatars[static_cast<size_t>(slot)].get();
    }
    PositionMarker::BattleAvatars BattleAvatars;

    // A new figure, anywhere in the scene; `OnSpawned` puts it in its place.
    BattleAvatar& CreateAvatar();
    // The skin that the hero wears; empty for heroes that nobody owns.
    std::string GetAssetId(int slot) const;

private:
    Inject<IBattleDataManager> _battleManager;
    Inject<PositionMarker> _positionMarker;
    Inject<IOpponentParty, Maybe> _opponent;
};

}  // namespace ZVK::Battle
