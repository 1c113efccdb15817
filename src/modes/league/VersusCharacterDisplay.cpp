#include "modes/league/VersusCharacterDisplay.h"

#include "data/heroes/HeroSpriteManager.h"
#include "data/items/ItemDataLibrary.h"
#include "data/items/ItemExtensions.h"
#include "engine/Log.h"
#include "engine/widgets/Image.h"
#include "foundation/GameState.h"
#include "foundation/LocalizationObject.h"
#include "records/IconPresets.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(VersusCharacterDisplay,
    FIELDS(
        _charImage, _factionImage, _medal, _ground, _rankBackground, _rankRim, _levelText, _rankBackgrounds, _rankRims),
    EVENTS())

void VersusCharacterDisplay::Show(const Shared::HeroPossession& hero, const Hero::HeroFrontData* definition) {
    if (!definition) return;
    BaseUiHandler::Show();
    Hero::FactionType faction = definition->HeroData.Faction;
    _factionImage->Shown = _iconManager->GetFactionIcon(faction);
    _medal->Shown = _iconManager->GetSigilElementIcon(faction);
    _ground->Shown = _iconManager->GetSigilElementIcon(faction, DisplayType::BACKGROUND);
    if (_levelText) _levelText->SetTagValue("[level]", std::to_string(hero.Level));
    InitRarityVisual(definition->HeroData.Star);

    HeroLook look = definition;
    if (auto owned = dynamic_cast<const Shared::HeroRosterData*>(&hero))
        look = Item::GetWornAssetId(*_items, owned->Skin, *definition);
    _iconManager->Show(*_charImage, nullptr);  // somebody else's would be worse than none
    Callback<Sprite> take = _iconManager->Into(*_charImage);
    _heroSpriteManager->LoadPotraitSprite(look, take,
        On([this, take, definition](BundleError) { _heroSpriteManager->LoadPotraitSprite(definition, take); }));
}

void VersusCharacterDisplay::InitRarityVisual(int rarity) {
    InitRankBG(rarity);
    InitRankRim(rarity);
}

void VersusCharacterDisplay::InitRankBG(int rarity) {
    if (_rankBackgrounds.size() < 4) return Log::Error("Rank Background Array Count is Insufficient");
    _rankBackground->Object().SetActive(rarity >= 4);
    if (rarity >= 4) _rankBackground->Shown = _rankBackgrounds[rarity == 4 ? 0 : rarity == 5 ? 1 : rarity < 10 ? 2 : 3];
}

void VersusCharacterDisplay::InitRankRim(int rarity) {
    if (_rankRims.size() < 5) return Log::Error("Rank Rim Array Count is Insufficient");
    _rankRim->Object().SetActive(true);
    if (rarity > 0)
        _rankRim->Shown = _rankRims[rarity < 4 ? 0 : rarity == 4 ? 1 : rarity == 5 ? 2 : rarity < 10 ? 3 : 4];
}

void ShowParty(const std::vector<Ref<VersusCharacterDisplay>>& cards,
    const std::vector<std::shared_ptr<Shared::HeroPossession>>& party, const IHeroFrontLibrary& heroes) {
    for (size_t i = 0; i < cards.size(); ++i) {
        const Hero::HeroFrontData* hero =
            i < party.size() && !party[i]->HeroId.empty() ? heroes.TryGetHeroFrontData(party[i]->HeroId) : nullptr;
        if (hero)
            cards[i]->Show(*party[i], hero);
        else
            cards[i]->Hide();
    }
}

}  // namespace ZVK
