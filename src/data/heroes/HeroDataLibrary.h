#pragma once

#include "engine/Container.h"
#include "engine/Dictionary.h"
#include "foundation/GameState.h"
#include "foundation/SignalManager.h"
#include "records/HeroDefinitions.h"
#include "records/Heroes.h"

namespace ZVK {

struct ZiviRequestManager;

// All heroes are there, with what is shown of them.
struct HeroDataLoadedSignal : ISignal {};

}  // namespace ZVK

namespace ZVK::Hero {

// What a hero is called on the screen.
std::string DisplayName(const HeroFrontData& hero);

// What the game's heroes are. Their definitions come with the client; the server says which of them are available and
// where their skins stand on the screens. Loaded once per run; what it gives out stays for the whole run.
class HeroDataLibrary : public Service, public IInitializable, public IHeroFrontLibrary {
public:
    void Initialize() override;
    bool IsDataReady() const { return !_heroes.empty(); }

    // All look-ups answer null for what isn't there. Those for heroes are quiet, since callers may hold unknown ids.
    const HeroFrontData* TryGetHeroFrontData(std::string_view heroId) const override;
    const HeroSkinPreset* GetHeroSkinData(std::string_view assetId) const;
    const Shared::HeroVisualDataModel* GetHeroVisualData(std::string_view assetId, bool debugIfNotFound = true) const;

    // In the order of the definitions.
    const Dictionary<std::string, std::shared_ptr<const HeroFrontData>>& GetAllData() const { return _heroes; }
    std::vector<int> Rarities() const;

    // Those of the server.
    const std::vector<std::shared_ptr<Shared::HeroDataModel>>& AvailableHeroes() const { return _availableHeroes; }
    size_t Count() const { return _availableHeroes.size(); }
    size_t CollectableCount() const;

private:
    void LoadHeroes();
    void LoadPresets();
    void LoadVisualData();

    Inject<const AllHeroesPreset> _heroesPreset;
    Inject<const AllHeroSkinsPreset> _skinsPreset;
    Inject<ZiviRequestManager> _requestManager;
    Inject<SignalManager> _signalManager;
    Dictionary<std::string, std::shared_ptr<const HeroFrontData>> _heroes;
    Dictionary<std::string, std::shared_ptr<const HeroSkinPreset>> _skins;              // by asset id
    Dictionary<std::string, std::shared_ptr<Shared::HeroVisualDataModel>> _visualData;  // by asset id
    std::vector<std::shared_ptr<Shared::HeroDataModel>> _availableHeroes;
};

}  // namespace ZVK::Hero
