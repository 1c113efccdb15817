#pragma once

#include "engine/Pictures.h"
#include "foundation/BaseUiHandler.h"
#include "records/Heroes.h"

namespace Engine {
class Image;
}

namespace ZVK {

class HeroSpriteManager;
class IconManager;
class LocalizationObject;
struct IHeroFrontLibrary;

namespace Hero {
struct HeroFrontData;
}
namespace Item {
class ItemDataLibrary;
}

// A hero of either side before a duel: face, faction and level, in the metal of its rarity. Its layout is
// "league/hero".
class VersusCharacterDisplay : public BaseUiHandler {
    COMPONENT(VersusCharacterDisplay, BaseUiHandler)
public:
    using BaseUiHandler::Show;
    // A player's own hero in the skin that it wears. Nothing happens for one that the game doesn't know.
    void Show(const Shared::HeroPossession& hero, const Hero::HeroFrontData* definition);

    void InitRarityVisual(int rarity);
    void InitRankBG(int rarity);
    void InitRankRim(int rarity);

private:
    Ref<Image> _charImage, _factionImage, _medal, _ground, _rankBackground, _rankRim;
    Optional<LocalizationObject> _levelText;
    std::vector<Sprite> _rankBackgrounds, _rankRims;
    Inject<HeroSpriteManager> _heroSpriteManager;
    Inject<Item::ItemDataLibrary> _items;
    Inject<IconManager> _iconManager;
};

// Fills the cards of a party: the places that are taken, in their order.
void ShowParty(const std::vector<Ref<VersusCharacterDisplay>>& cards,
    const std::vector<std::shared_ptr<Shared::HeroPossession>>& party, const IHeroFrontLibrary& heroes);

}  // namespace ZVK
