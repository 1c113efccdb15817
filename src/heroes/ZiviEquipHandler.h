#pragma once

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Component.h"

namespace ZVK {

class IAudioManager;
class ZiviDetailUiHandler;

// Dresses the hero on the hero's screen: what it may wear of the bag, what of that is better than what it wears, and
// its skins. It stands beside the screen.
class ZiviEquipHandler : public Component {
    COMPONENT(ZiviEquipHandler, Component)
public:
    // Looks through the bag again, for heroes of a class.
    void CheckEquipableItems(Hero::HeroClassType heroClass);
    // Between these two, it looks only once for each class: for whoever goes through many heroes of one bag.
    void StartPool() { _pool.emplace(); }
    void EndPool() { _pool.reset(); }
    // Both empty when there is none. The best one of a slot is that with the greatest id.
    std::string GetBestEquipment(Hero::EquipSlotType slot) const;
    std::string GetBetterEquipment(const Hero::HeroFrontDetail& hero, Hero::EquipSlotType slot) const;

    // One request for the whole hero. While one is on its way, another does nothing.
    void AutoEquip(const std::string& rosterId);
    void UnequipAll(const std::string& rosterId);

    void EquipSkin(const std::string& rosterId, const std::string& skinItemId, Answer<BaseZvkResponse> done);
    void UnequipSkin(const std::string& rosterId, Answer<BaseZvkResponse> done);
    // Only on this screen, until the player leaves.
    void EquipTemporarySkin(const std::string& rosterId, const std::string& skinItemId, Callback<> done);
    void UnequipTemporarySkin(const std::string& rosterId, Callback<> done);

private:
    void PlaySfx(const char* name);

    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<Item::ItemDataLibrary> _items;
    Inject<ZiviDetailUiHandler> _screen;
    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;
    using Equipables = std::map<Hero::EquipSlotType, std::vector<std::string>>;
    Equipables _equipables;
    std::optional<std::map<Hero::HeroClassType, Equipables>> _pool;
    bool _isRequestingEquip = false;
};

}  // namespace ZVK
