#pragma once

#include "engine/Pictures.h"
#include "foundation/ScrollPageBase.h"
#include "records/Stats.h"

namespace Engine {
class Animator;
class Button;
class DoubleTap;
class Image;
class ProgressBar;
}  // namespace Engine

namespace ZVK {

class HeroSpriteManager;
class IconManager;
class InteractiveTutorialTarget;
class LocalizationObject;
struct IHeroFrontLibrary;
class PlayerHeroes;
class TutorialManager;

namespace Hero {
struct HeroFrontData;
}  // namespace Hero
namespace Item {
class ItemDataLibrary;
}  // namespace Item
namespace Shared {
struct HeroRosterData;
}  // namespace Shared

// What a card shows that is none of the player's heroes: a guest, an enemy, a face to choose. Who stands in the
// catalogue needs no pictures.
struct ListViewInfo {
    std::string Id;  // of the hero, or whatever else finds the entry again
    int Level = 1, Rarity = 1;
    Sprite CharacterIcon, CharacterFactionIcon;
    float HealthRatio = 1, EnergyRatio = 1;
    Callback<> ZiviListButtonPressed;  // without one, the card can't be tapped; it may change later
};

struct ZiviListView_Model : GeneralItemModel {
    struct Marks {
        bool IsPicked = false, IsClosed = false;
    };
    std::shared_ptr<Shared::HeroRosterData> Roster;
    const Hero::HeroFrontData* Front = nullptr;  // null for one that the catalogue doesn't know
    std::shared_ptr<Marks> Marked = std::make_shared<Marks>();
    Callback<> OnClick;
};

// Lets heroes of one faction pass, or of all for `None`, whose rarity lies in a range.
struct FilterZiviListView : IFiltererBase<ZiviListView_Model> {
    FilterZiviListView() = default;
    FilterZiviListView(Hero::FactionType faction, int minRarity, int maxRarity)
        : Faction(faction), MinRarity(minRarity), MaxRarity(maxRarity) {}
    bool IsNoFilter() const { return Faction == Hero::FactionType::None && MinRarity == 0 && MaxRarity == 6; }
    bool IsPassedFilter(const ZiviListView_Model& hero) const override;

    Hero::FactionType Faction = Hero::FactionType::None;
    int MinRarity = 0, MaxRarity = 6;
};

enum class ZiviViewSelectionType { Default, Golden };

// A hero's card, from "parts/hero-card": the face on the ground of its faction, framed in the metal of its rarity, with
// level, stars and class. Every list of heroes is made of them.
//
//     card.Init(*roster, On([this, id] { Choose(id); }));
//
// A card may be used again for another hero. That clears its badge, its mark and its bars; whether it is chosen, locked
// or closed stays as it was.
class ZiviListView : public Component {
    COMPONENT(ZiviListView, Component)
public:
    // One of the player's heroes, in what it wears. `onLoad` comes when the face is there, or can't be had.
    void Init(const Shared::HeroRosterData& hero, Callback<> onClick = {}, Callback<> onLoad = {});
    // One of the catalogue, in its default skin.
    void Init(const Hero::HeroFrontData& hero, int level, Callback<> onClick = {});
    void Init(std::shared_ptr<const ListViewInfo> info);
    void InitializeView(const ZiviListView_Model& model, bool requireMajorChanges);
    void ShowMarks(const ZiviListView_Model& model);

    // After `Init`, which shows the level, the faction and the stars, but no bars.
    Ref<SceneObject> LevelRoot, FactionRoot, StarContainer, BarRoot;
    // Marks that screens switch on and off.
    Ref<SceneObject> Altar;  // to be retired, or otherwise picked
    Ref<SceneObject> Lock, Notification;

    const std::string& Id() const { return _id; }
    void SetOnClick(Callback<> onClick);
    void SetInteractible(bool isInteractible);  // a closed card lies in the shade
    void InitOnSpawned(ZiviViewSelectionType type);
    void SetSelected(bool isSelected);
    void SetColorDark() { SetColor(_darkColor); }
    void SetColorNormal() { SetColor(_normalColor); }
    void SetFaceColor(Color color);  // until the next `Init`
    // By which the tutorial finds it.
    void SetInteractiveID(const std::string& id);
    void SetInteractiveIDSecond(const std::string& id);

private:
    void Fill(const std::string& id, const Hero::HeroFrontData* hero, int level, int rarity, Callback<> onClick);
    void ShowFaction(Sprite icon);
    void SetRarityVisual(int rarity);
    void LoadFace(const std::string& assetId, const Hero::HeroFrontData& hero, Callback<> onLoad);
    void ShowFace(Sprite face);
    void SetColor(Color color);

    Ref<Image> _ground, _icon, _frame, _medal, _faction, _class, _selection;
    std::vector<Ref<Image>> _stars;
    Ref<LocalizationObject> _level;
    Ref<Button> _button;
    Ref<SceneObject> _overlay, _skinIndicator;
    Ref<ProgressBar> _health, _energy;
    std::vector<Ref<Image>> _imagesToDarken;
    Color _normalColor, _darkColor;
    float _starSize = 0, _dawnStarSize = 0;  // those above five stars begin anew with larger ones
    Sprite _defaultSelection, _goldenSelection;
    Optional<InteractiveTutorialTarget> _interactiveTarget, _interactiveTargetSecond;

    Inject<IconManager> _iconManager;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
    Inject<Item::ItemDataLibrary> _items;
    Inject<HeroSpriteManager> _heroSpriteManager;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<DoubleTap> _doubleTap;
    std::string _id;
    std::string _face;  // the asset id of the one that is shown, or on its way
    int _loads = 0;
    double _tappedAt = -1;
};

// The player's heroes, page by page.
class ScrollPage_ZiviListView : public ScrollPageBase<ZiviListView, ZiviListView_Model> {
    COMPONENT(ScrollPage_ZiviListView, Component)
public:
    void InitModels(const std::vector<std::shared_ptr<Shared::HeroRosterData>>& heroes);
    Event<int> OnClickItem;  // the hero's place among those

    // Marks last until heroes are handed in again, wherever the list is scrolled to and whatever it is filtered by.
    void SetPicked(std::string_view rosterId, bool isPicked);
    void SetClosed(std::string_view rosterId, bool isClosed);  // can't be tapped
    void ClearPicked();

private:
    template <class F>
    void Mark(std::string_view rosterId, F change);

    Inject<HeroSpriteManager> _heroSpriteManager;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
    Inject<TutorialManager, Maybe> _tutorialManager;
};

}  // namespace ZVK
