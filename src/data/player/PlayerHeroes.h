#pragma once

#include "data/heroes/HeroFrontDetail.h"
#include "data/requests/Endpoint.h"
#include "records/HeroMessages.h"
#include "records/Player.h"
#include "records/PlayerMessages.h"

namespace ZVK {

class AnalyticDataManager;
struct AltarRequestManager;
class PlayerBag;
class PlayerDataManager;
class PlayerMemory;
struct PlayerRequestManager;

namespace Hero {
class FrontDetailBuilder;
class FrontDetailEquiper;
}  // namespace Hero
namespace Item {
class ItemDataLibrary;
}

// The player's heroes: what is built from their records, how they grow, what they wear, and the altar.
class PlayerHeroes : public Service {
public:
    using Ids = std::vector<std::string>;

    // In the order in which they are shown. Guests of a battle are never among them.
    std::vector<std::shared_ptr<Shared::HeroRosterData>>& HeroRosters();
    Dictionary<std::string, std::shared_ptr<Shared::HeroRosterData>> HeroRosterDictionary;
    Dictionary<std::string, std::shared_ptr<Hero::HeroFrontDetail>> HeroFrontDetails;
    std::vector<std::string> LockedHeroes;                                 // roster ids
    Dictionary<std::string, std::string> TemporarySkinRosterIdDictionary;  // the skins worn before others were tried on

    std::shared_ptr<Hero::HeroFrontDetail> Build(const std::shared_ptr<Shared::HeroRosterData>& hero);
    void BuildAll();  // anew, from the record
    void LoadLocked(Callback<> done = {});
    // Moves the heroes of the held record into a fresh one, so that what is built from them stays, as far as it still
    // holds.
    void MoveTo(Shared::PlayerDataModel& fresh);

    // A hero won, or one that changed.
    void UpdateHeroDetail(std::shared_ptr<Shared::HeroRosterData> hero);
    void RemoveHeroDetail(const std::string& rosterId);
    void SortZivi();

    bool IsNewZivi(std::string_view heroId) const;  // never collected before
    void GetCollectedZivi();
    void GetHeroCollected(Answer<GetHeroCollectedResponse> done);
    void GetHeroCollectedId(Answer<GetHeroCollectedIdResponse> done);

    void LevelUpHero(const std::string& rosterId, Answer<HeroLevelUpResponse> done, int times = 1);
    void RankUpHero(const std::string& rosterId, Answer<HeroRankUpResponse> done);
    void LockHero(const std::string& rosterId, Answer<LockHeroResponse> done);
    void UnlockHero(const std::string& rosterId, Answer<UnlockHeroResponse> done);
    bool IsHeroLocked(std::string_view rosterId) const;
    void BuyZiviCapacity(int price, Answer<IncreaseHeroCapacityResponse> done);

    void EquipHero(const std::string& rosterId, Hero::EquipSlotType slot, const std::string& itemId,
        Answer<SetHeroEquipmentResponse> done);
    void UnequipHero(const std::string& rosterId, Hero::EquipSlotType slot, const std::string& itemId,
        Answer<UnequipHeroEquipmentResponse> done);
    // One item id for each slot; empty ones leave it as it is.
    void AutoEquip(const std::string& rosterId, const Ids& itemIds, Answer<BulkEquipResponse> done);
    void UnequipAll(const std::string& rosterId, const Ids& itemIds, Answer<BulkUnequipResponse> done);
    void RestoreZiviEquippablesToInventory(const Ids& rosterIds);
    // Whether an equipment is made for the hero's class, and how many pieces of its set the hero wears.
    static bool HasClassBonus(const Hero::HeroFrontDetail& hero, const Shared::ItemEquipment& item);
    int CountSetPieces(const Hero::HeroFrontDetail& hero, const Shared::ItemEquipment& item) const;

    // Nothing happens for a hero that isn't owned.
    void EquipHeroSkin(const std::string& rosterId, const std::string& skinItemId, Answer<BaseZvkResponse> done);
    void UnequipHeroSkin(const std::string& rosterId, Answer<BaseZvkResponse> done);
    void EquipTemporarySkin(const std::string& rosterId, const std::string& skinItemId, Callback<> done);
    void UnequipTemporarySkin(const std::string& rosterId, Callback<> done);
    Ids GetEquippedSkins() const;

    void SacrificeZivi(const Ids& rosterIds, Answer<SacrificeResponse> done);
    void FuseZivi(const std::string& heroId, const Ids& ingredients, Answer<FusionResponse> done);

    static std::string NameForAnalytics(const Hero::HeroFrontData& hero);

private:
    void TakeRaisedHero(const std::shared_ptr<Shared::HeroRosterData>& hero);
    void AdjustItemAfterEquip(const Ids& removed, const Ids& equipped);
    template <class F>
    auto Dress(const std::string& rosterId, const Ids& equipped, F change);
    void WearSkin(Shared::HeroRosterData& hero, const std::string& skinItemId);

    Inject<PlayerDataManager> _player;
    Inject<PlayerBag> _bag;
    Inject<PlayerMemory> _memory;
    Inject<PlayerRequestManager> _requests;
    Inject<AltarRequestManager> _altarRequests;
    Inject<Item::ItemDataLibrary> _items;
    Inject<Hero::FrontDetailBuilder> _builder;
    Inject<Hero::FrontDetailEquiper> _equiper;
    Inject<AnalyticDataManager> _analytics;
    Inject<SignalManager> _signalManager;

    std::vector<std::string> _collectedZivi;  // hero ids, of all that were ever owned
};

}  // namespace ZVK
