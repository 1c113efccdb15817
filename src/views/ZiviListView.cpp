#include "views/ZiviListView.h"

#include "data/heroes/HeroSpriteManager.h"
#include "data/items/ItemExtensions.h"
#include "data/player/PlayerHeroes.h"
#include "data/tutorial/TutorialManager.h"
#include "engine/Animator.h"
#include "engine/DoubleTap.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "foundation/GameState.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/LocalizationObject.h"
#include "records/IconPresets.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(ZiviListView,
    FIELDS(LevelRoot, FactionRoot, StarContainer, BarRoot, Altar, Lock, Notification, _ground, _icon, _frame, _medal,
        _faction, _class, _selection, _stars, _level, _button, _overlay, _skinIndicator, _health, _energy,
        _imagesToDarken, _normalColor, _darkColor, _starSize, _dawnStarSize, _defaultSelection, _goldenSelection,
        _interactiveTarget, _interactiveTargetSecond),
    EVENTS())

// ---- Who is shown

void ZiviListView::Init(const Shared::HeroRosterData& hero, Callback<> onClick, Callback<> onLoad) {
    const Hero::HeroFrontData* data = _heroDataLibrary->TryGetHeroFrontData(hero.HeroId);
    Fill(hero.HeroId, data, hero.Level, data ? data->HeroData.Star : 1, std::move(onClick));
    _skinIndicator->SetActive(!hero.Skin.empty());
    if (!data) {
        ShowFace(nullptr);
        return onLoad();
    }
    std::string worn = _heroSpriteManager->CurrentIconSprite(&hero);
    LoadFace(worn.empty() ? Item::GetWornAssetId(*_items, hero.Skin, *data) : worn, *data, std::move(onLoad));
}

void ZiviListView::Init(const Hero::HeroFrontData& hero, int level, Callback<> onClick) {
    Fill(hero.HeroData.HeroId, &hero, level, hero.HeroData.Star, std::move(onClick));
    LoadFace(hero.DefaultSkinAssetId, hero, {});
}

void ZiviListView::Init(std::shared_ptr<const ListViewInfo> info) {
    const Hero::HeroFrontData* hero = _heroDataLibrary->TryGetHeroFrontData(info->Id);
    Callback<> press = On([info] { info->ZiviListButtonPressed(); });
    Fill(info->Id, hero, info->Level, info->Rarity, info->ZiviListButtonPressed ? press : nullptr);
    if (info->CharacterFactionIcon) ShowFaction(info->CharacterFactionIcon);
    _health->SetValue(info->HealthRatio);
    _energy->SetValue(info->EnergyRatio);
    if (hero && !info->CharacterIcon)
        LoadFace(hero->DefaultSkinAssetId, *hero, {});
    else
        ShowFace(info->CharacterIcon);
}

void ZiviListView::InitializeView(const ZiviListView_Model& model, bool) {
    Init(*model.Roster, model.OnClick);
    SetInteractiveID("ZIVILIST" + model.Roster->HeroId);
    SetInteractiveIDSecond("ZIVILISTINDEX" + std::to_string(model.OrderIndex));
    Lock->SetActive(_playerHeroes->IsHeroLocked(model.Roster->RosterId));
    ShowMarks(model);
}

void ZiviListView::ShowMarks(const ZiviListView_Model& model) {
    Altar->SetActive(model.Marked->IsPicked);
    SetInteractible(!model.Marked->IsClosed);
}

void ZiviListView::Fill(
    const std::string& id, const Hero::HeroFrontData* hero, int level, int rarity, Callback<> onClick) {
    if (std::exchange(_id, id) != id) _tappedAt = -1;
    for (const Ref<SceneObject>& mark : {Altar, Notification, _skinIndicator, BarRoot}) mark->SetActive(false);
    for (const Ref<SceneObject>& part : {LevelRoot, StarContainer}) part->SetActive(true);
    SetColorNormal();

    auto faction = hero ? hero->HeroData.Faction : Hero::FactionType::None;
    _ground->Shown = _iconManager->GetSigilElementIcon(faction, DisplayType::BACKGROUND);
    if (!_ground->Shown) _ground->Shown = _iconManager->GetZiviRarityIcon(DisplayType::BACKGROUND, rarity);
    _medal->Shown = _iconManager->GetSigilElementIcon(faction);
    ShowFaction(_iconManager->GetFactionIcon(faction));
    _class->ShowOrHide(hero ? _iconManager->GetClassIcon(hero->HeroData.Class) : nullptr);
    SetRarityVisual(rarity);
    _level->SetTagValue("[level]", std::to_string(level));
    SetOnClick(std::move(onClick));
    SetInteractiveID(id);
}

void ZiviListView::ShowFaction(Sprite icon) {
    FactionRoot->SetActive(icon != nullptr);
    _faction->Shown = std::move(icon);
}

void ZiviListView::SetRarityVisual(int rarity) {
    _frame->ShowOrHide(_iconManager->GetZiviRarityIcon(DisplayType::FRAME, rarity));
    Sprite star = _iconManager->GetZiviRarityIcon(DisplayType::STAR, rarity);
    int count = IconManager::StarCount(rarity);
    float size = rarity > 5 ? std::min(_dawnStarSize, StarContainer->Size().X / static_cast<float>(count)) : _starSize;
    for (int i = 0; i < static_cast<int>(_stars.size()); ++i) {
        Image& image = *_stars[static_cast<size_t>(i)];
        image.Object().SetSize({size, size});
        image.ShowOrHide(i < count ? star : nullptr);
    }
}

// ---- The face

void ZiviListView::LoadFace(const std::string& assetId, const Hero::HeroFrontData& hero, Callback<> onLoad) {
    if (assetId == _face) return onLoad();
    ShowFace(nullptr);  // somebody else's would be worse than none
    _face = assetId;
    auto take = [this, load = _loads, onLoad](Sprite face) {
        if (load == _loads) {
            if (!face) _face.clear();  // so that the next time it is tried again
            _icon->ShowOrHide(std::move(face));
        }
        onLoad();
    };
    // A skin that can't be had gives way to the usual one.
    auto useDefault = [this, take, &hero](BundleError) {
        _heroSpriteManager->LoadPotraitSprite(&hero, On(take), On([take](BundleError) { take(nullptr); }));
    };
    _heroSpriteManager->LoadPotraitSprite(assetId, On(take), On(useDefault));
}

void ZiviListView::ShowFace(Sprite face) {
    ++_loads;
    _face.clear();
    _icon->ShowOrHide(std::move(face));
}

// ---- Marks

void ZiviListView::SetOnClick(Callback<> onClick) {
    _button->SetEnabled(static_cast<bool>(onClick));
    _button->Clicked.Set(On([this, onClick = std::move(onClick)] {
        if (!_doubleTap->IsSecond(_tappedAt)) onClick();
    }));
}

void ZiviListView::SetInteractible(bool isInteractible) {
    _overlay->SetActive(!isInteractible);
    _button->SetInteractable(isInteractible);
}

void ZiviListView::InitOnSpawned(ZiviViewSelectionType type) {
    _selection->Shown = type == ZiviViewSelectionType::Golden ? _goldenSelection : _defaultSelection;
}

void ZiviListView::SetSelected(bool isSelected) { _selection->Object().SetActive(isSelected); }

void ZiviListView::SetColor(Color color) {
    for (const Ref<Image>& image : _imagesToDarken) image->Tint = color;
}

void ZiviListView::SetFaceColor(Color color) { _icon->Tint = color; }

void ZiviListView::SetInteractiveID(const std::string& id) {
    if (_interactiveTarget) _interactiveTarget->SetId(id);
}
void ZiviListView::SetInteractiveIDSecond(const std::string& id) {
    if (_interactiveTargetSecond) _interactiveTargetSecond->SetId(id);
}

// ---- The list

DEFINE_COMPONENT(ScrollPage_ZiviListView,
    FIELDS(_scrollRect, _trayContainerParent, _viewTemplate, _scrollLoadingCooldown, _instantLoadCount, _pageLoadCount),
    EVENTS())

bool FilterZiviListView::IsPassedFilter(const ZiviListView_Model& hero) const {
    if (!hero.Front) return IsNoFilter();
    int rarity = hero.Front->HeroData.Star;
    bool isOfFaction = Faction == Hero::FactionType::None || Faction == hero.Front->HeroData.Faction;
    return MinRarity <= rarity && rarity <= MaxRarity && isOfFaction;
}

void ScrollPage_ZiviListView::InitModels(const std::vector<std::shared_ptr<Shared::HeroRosterData>>& heroes) {
    std::vector<ZiviListView_Model> models;
    for (const auto& hero : heroes) {
        int place = static_cast<int>(models.size());
        ZiviListView_Model& model = models.emplace_back();
        model.UniqueKey = hero->RosterId;
        model.MajorChangeIdentifier = _heroSpriteManager->CurrentIconSprite(hero.get());
        // Whom a lesson points at stands first, not below the screen.
        bool isPointedAt = _tutorialManager && _tutorialManager->IsPointedAt("ZIVILIST" + hero->HeroId);
        model.OrderIndex = isPointedAt ? -1 : place;
        model.Roster = hero;
        model.Front = _heroDataLibrary->TryGetHeroFrontData(hero->HeroId);
        model.OnClick = On([this, place] { OnClickItem(place); });
    }
    ScrollPageBase::InitModels(std::move(models));
}

template <class F>
void ScrollPage_ZiviListView::Mark(std::string_view rosterId, F change) {
    auto model = std::ranges::find(ModelList(), rosterId, &ZiviListView_Model::UniqueKey);
    if (model == ModelList().end()) return;
    change(*model->Marked);
    if (ZiviListView* card = Find(rosterId)) card->ShowMarks(*model);
}

void ScrollPage_ZiviListView::SetPicked(std::string_view rosterId, bool isPicked) {
    Mark(rosterId, [isPicked](auto& marks) { marks.IsPicked = isPicked; });
}
void ScrollPage_ZiviListView::SetClosed(std::string_view rosterId, bool isClosed) {
    Mark(rosterId, [isClosed](auto& marks) { marks.IsClosed = isClosed; });
}
void ScrollPage_ZiviListView::ClearPicked() {
    for (const ZiviListView_Model& model : ModelList()) SetPicked(model.UniqueKey, false);
}

}  // namespace ZVK
