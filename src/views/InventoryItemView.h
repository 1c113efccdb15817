#pragma once

#include "engine/Component.h"
#include "engine/Pictures.h"

#include <string>
#include <vector>

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class IconManager;
class InteractiveTutorialTarget;
struct IHeroFrontLibrary;
struct IItemCatalogue;

namespace Hero {
struct HeroFrontData;
}  // namespace Hero
namespace Shared {
enum class CurrencyType;
enum class PlayerMudraPower;
struct ItemDataModel;
struct ItemEquipment;
struct ItemSkin;
struct ItemSpecial;
struct PlayerMudraModel;
struct RewardItem;
}  // namespace Shared

// The cell in which every screen shows one thing that a player can own or receive, from "parts/item-slot":
//
//     slot.Init(reward.get(), On(&Shop::ShowDetails));
//
// `Init` chooses what is shown. Whoever knows better calls the single steps: first what it is, then how many there are
// and what a tap does. Each step of the first kind clears the cell, so that nothing of its last use remains, not even a
// picture that is still on its way.
class InventoryItemView : public Component {
    COMPONENT(InventoryItemView, Component)
public:
    // A reward or a price; null shows an empty cell. Without an action the cell can't be tapped.
    void Init(const Shared::RewardItem* reward, Callback<> onClick = {});
    // An item; one that the catalogue doesn't know shows an empty cell.
    void Init(const std::string& itemId, float amount, Callback<> onClick = {});
    void Init(const Shared::ItemDataModel& item, float amount, Callback<> onClick = {});

    // What it is. Pictures of heroes may take a moment: the cell hides until then, and calls back when it is complete.
    void SetItemId(const std::string& itemId);
    void SetCurrency(Shared::CurrencyType type);
    void SetEquipment(const Shared::ItemEquipment& equipment);
    void SetHero(const std::string& heroId, Callback<> onLoad = {});
    void SetShard(const std::string& shardId, Callback<> onLoad = {});
    void SetSkin(const Shared::ItemSkin& skin);
    void SetSpecialItem(const Shared::ItemSpecial& item);
    void SetAvatar(const std::string& avatarId);
    void SetFrame(const std::string& frameId);
    void SetMudra(const Shared::PlayerMudraModel* mudra);  // null for a hero who has none
    void SetMudraPower(Shared::PlayerMudraPower power);    // one that can be had
    void Reset();

    void SetAmount(float amount);
    void HideAmount();
    void SetOnClick(Callback<> onClick);
    void SetInteractiveId(const std::string& id);  // by which the tutorial finds it

    // Parts that screens switch on and off, or fill themselves.
    Ref<SceneObject> Root;  // everything that is to be seen
    Ref<Button> DisplayInfo;
    Ref<Image> Icon, BGIcon, FrameIcon, PuzzleIcon;
    Ref<Text> Amount;
    Ref<Text> EquipmentLevelText;  // a roman numeral or a grade
    Ref<SceneObject> Notif;        // a red dot
    Ref<SceneObject> Overlay;      // sold out, or chosen
    Ref<SceneObject> SkinMark, IllustrationMark;
    Ref<SceneObject> StarContainer;
    std::vector<Ref<Image>> StarIcons;

private:
    const Hero::HeroFrontData* FindHero(const std::string& heroId) const;
    void SetIcons(Sprite icon, Sprite background, Sprite frame);
    void SetShardVisual(Sprite icon, int rarity);
    void SetRarityStar(const Sprite& star, int count);
    void SetLevel(const std::string& text);
    // For pictures on their way: does nothing when the cell shows something else by then.
    template <class F>
    Callback<Sprite> ForNow(F done);
    Callback<Sprite> IntoIcon();
    template <class F>
    void LoadPortrait(const std::string& assetId, F done);

    Optional<InteractiveTutorialTarget> _interactiveTarget;
    std::vector<int32_t> _equipmentStars;  // by rarity
    Vector2 _iconSize, _portraitSize;
    Inject<IconManager> _iconManager;
    Inject<IItemCatalogue, Maybe> _itemDataLibrary;
    Inject<IHeroFrontLibrary, Maybe> _heroDataLibrary;
    int _fills = 0;
};

}  // namespace ZVK
