#include "views/InventoryItemView.h"

#include "data/items/ItemExtensions.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/GameState.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/RecordRules.h"
#include "records/IconPresets.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

using Shared::CurrencyType;
using Shared::PlayerMudraPower;

DEFINE_COMPONENT(InventoryItemView,
    FIELDS(Root, DisplayInfo, Icon, BGIcon, FrameIcon, PuzzleIcon, Amount, EquipmentLevelText, Notif, Overlay, SkinMark,
        IllustrationMark, StarContainer, StarIcons, _interactiveTarget, _equipmentStars, _iconSize, _portraitSize),
    EVENTS())

// ---- Choosing what is shown

void InventoryItemView::Init(const Shared::RewardItem* reward, Callback<> onClick) {
    auto showAmount = [this, reward] { SetAmount(static_cast<float>(reward->Amount)); };
    Reset();
    if (auto currency = dynamic_cast<const Shared::CurrencyRewardItem*>(reward)) {
        SetCurrency(currency->Type);
        showAmount();
    } else if (dynamic_cast<const Shared::ExpRewardItem*>(reward)) {
        SetCurrency(CurrencyType::PlayerXP);
        showAmount();
    } else if (dynamic_cast<const Shared::ArenaTokenRewardItem*>(reward)) {
        SetItemId("ART");
        showAmount();
    } else if (dynamic_cast<const Shared::FightClubLadderRewardItem*>(reward)) {
        SetItemId("FLP");
        showAmount();
    } else if (auto hero = dynamic_cast<const Shared::HeroRewardItem*>(reward)) {
        if (hero->Hero) SetHero(hero->Hero->HeroId);
    } else if (auto item = dynamic_cast<const Shared::GameItemRewardItem*>(reward)) {
        if (item->ItemId.starts_with("IHM"))
            SetMudraPower(PlayerMudraPower::High);
        else
            Init(item->ItemId, static_cast<float>(reward->Amount));
    }
    SetOnClick(std::move(onClick));
}

void InventoryItemView::Init(const std::string& itemId, float amount, Callback<> onClick) {
    Reset();
    if (Item::IsShard(itemId)) {
        SetShard(itemId);
        SetAmount(amount);
    } else if (auto item = _itemDataLibrary ? _itemDataLibrary->GetItemData(itemId) : nullptr) {
        Init(*item, amount);
    }
    SetOnClick(std::move(onClick));
}

void InventoryItemView::Init(const Shared::ItemDataModel& item, float amount, Callback<> onClick) {
    bool comesAlone = true;  // so that nobody wants to read a "1" on it
    if (Item::IsShard(item.ItemId)) {
        SetShard(item.ItemId);
        comesAlone = false;
    } else if (dynamic_cast<const Shared::AvatarDataModel*>(&item)) {
        SetAvatar(item.ItemId);
        amount = 1;
    } else if (dynamic_cast<const Shared::FrameDataModel*>(&item)) {
        SetFrame(item.ItemId);
        amount = 1;
    } else if (auto equipment = dynamic_cast<const Shared::ItemEquipment*>(&item)) {
        SetEquipment(*equipment);
    } else if (auto skin = dynamic_cast<const Shared::ItemSkin*>(&item)) {
        SetSkin(*skin);
    } else if (auto special = dynamic_cast<const Shared::ItemSpecial*>(&item)) {
        SetSpecialItem(*special);
    } else if (auto type = EnumInfoOf(CurrencyType()).NumberOf(item.ItemId);
        type && dynamic_cast<const Shared::CurrencyItem*>(&item)) {
        SetCurrency(static_cast<CurrencyType>(*type));
        comesAlone = false;
    } else {
        SetItemId(item.ItemId);
        comesAlone = false;
        if (dynamic_cast<const Shared::ChestDataModel*>(&item))
            Notif->SetActive(item.ItemId.find("Arsenal") != std::string::npos);
    }
    if (!comesAlone || amount > 1) SetAmount(amount);
    SetOnClick(std::move(onClick));
}

// ---- The kinds

void InventoryItemView::Reset() {
    ++_fills;
    Root->SetActive(true);
    for (const Ref<Image>& image : {Icon, BGIcon, FrameIcon}) image->ShowOrHide(nullptr);
    for (const Ref<SceneObject>& part : {Notif, Overlay, SkinMark, IllustrationMark, StarContainer})
        part->SetActive(false);
    PuzzleIcon->Object().SetActive(false);
    EquipmentLevelText->Object().SetActive(false);
    Icon->Object().SetSize(_iconSize);
    HideAmount();
    SetOnClick({});
}

void InventoryItemView::SetItemId(const std::string& itemId) {
    Reset();
    SetIcons(nullptr, _iconManager->GetItemIcon(itemId, DisplayType::BACKGROUND),
        _iconManager->GetItemIcon(itemId, DisplayType::FRAME));
    _iconManager->LoadItemIcon(itemId, IntoIcon());
}

void InventoryItemView::SetCurrency(CurrencyType type) {
    Reset();
    SetIcons(_iconManager->GetCurrencyIcon(type, DisplayType::ICON),
        _iconManager->GetCurrencyIcon(type, DisplayType::BACKGROUND),
        _iconManager->GetCurrencyIcon(type, DisplayType::FRAME));
}

void InventoryItemView::SetEquipment(const Shared::ItemEquipment& equipment) {
    Reset();
    auto rarity = static_cast<size_t>(std::max(equipment.Rarity, 0));
    int stars = rarity < _equipmentStars.size() ? _equipmentStars[rarity] : 0;
    // Those of the first round have a metal for each star, which heroes and skins have, too.
    SetIcons(nullptr,
        rarity == static_cast<size_t>(stars)
            ? _iconManager->GetShardRarityIcon(DisplayType::BACKGROUND, std::max(stars, 1))
            : _iconManager->GetEquipmentRaritySquareIcon(DisplayType::BACKGROUND, equipment.Rarity),
        _iconManager->GetEquipmentRaritySquareIcon(DisplayType::FRAME, equipment.Rarity));
    _iconManager->LoadEquipmentIcon(equipment, IntoIcon());
    SetLevel(ToRoman(equipment.Rarity));
    SetRarityStar(_iconManager->GetEquipmentRaritySquareIcon(DisplayType::STAR, equipment.Rarity), stars);
}

void InventoryItemView::SetHero(const std::string& heroId, Callback<> onLoad) {
    Reset();
    auto hero = FindHero(heroId);
    if (!hero) {
        Root->SetActive(false);
        return onLoad();
    }
    LoadPortrait(hero->DefaultSkinAssetId, [this, rarity = hero->HeroData.Star, onLoad](Sprite portrait) {
        SetShardVisual(std::move(portrait), rarity);
        onLoad();
    });
}

void InventoryItemView::SetShard(const std::string& shardId, Callback<> onLoad) {
    Shard shard(shardId);
    if (shard.Of == Shard::Kind::Hero) {
        SetHero(shard.HeroId, std::move(onLoad));
    } else {
        Reset();
        std::string id = "SHA" + std::to_string(shard.Rarity - 1);
        Sprite icon =
            _iconManager->GetItemIcon(id + std::to_string(static_cast<int>(shard.Faction)), DisplayType::ICON);
        if (!icon) icon = _iconManager->GetItemIcon(id, DisplayType::ICON);  // its faction has none of its own
        SetShardVisual(std::move(icon), shard.Rarity);
        onLoad();
    }
    PuzzleIcon->ShowOrHide(_iconManager->GetShardRarityIcon(DisplayType::PUZZLE, std::max(shard.Rarity, 1)));
}

void InventoryItemView::SetSkin(const Shared::ItemSkin& skin) {
    Reset();
    std::string asset = Item::GetIllustAssetId(skin);
    bool isIllustration = !asset.empty();
    if (!isIllustration) {
        auto hero = skin.EquipableFor.empty() ? nullptr : FindHero(skin.EquipableFor.back());
        asset = Item::GetVisualAssetId(skin, hero ? *hero : Hero::HeroFrontData());
    }
    LoadPortrait(asset, [this, rarity = skin.Rarity, isIllustration](Sprite portrait) {
        SetIcons(std::move(portrait), _iconManager->GetShardRarityIcon(DisplayType::BACKGROUND, std::max(rarity, 1)),
            _iconManager->GetEquipmentRaritySquareIcon(DisplayType::FRAME, rarity));
        SkinMark->SetActive(true);
        IllustrationMark->SetActive(isIllustration);
    });
}

void InventoryItemView::SetSpecialItem(const Shared::ItemSpecial& item) {
    Reset();
    SetIcons(nullptr, nullptr, nullptr);
    _iconManager->LoadItemIcon(item.IconId.empty() ? item.ItemId : item.IconId, IntoIcon());
    if (auto series = GetInfo<Shared::ItemSeriesInfo>(item.Info)) SetLevel(ToRoman(series->SeriesNumber));
}

void InventoryItemView::SetAvatar(const std::string& avatarId) {
    Reset();
    SetIcons(nullptr, nullptr, nullptr);
    Icon->Object().SetSize(_portraitSize);
    _iconManager->GetAvatarBackground("", ForNow([this](Sprite sprite) {
        if (sprite) BGIcon->Shown = std::move(sprite);
    }));
    _iconManager->GetAvatarIcon(avatarId, IntoIcon());
}

void InventoryItemView::SetFrame(const std::string& frameId) {
    Reset();
    SetIcons(nullptr, nullptr, nullptr);
    _iconManager->GetFrameIcon(frameId, ForNow([this](Sprite sprite) { FrameIcon->ShowOrHide(std::move(sprite)); }));
}

void InventoryItemView::SetMudra(const Shared::PlayerMudraModel* mudra) {
    PlayerMudraPower power = GetPower(mudra);
    int rank = GetRank(mudra);
    SetMudraPower(power);
    constexpr int Plain = 15, Dawn = 6;  // the fourth rank begins anew with greater stars
    Sprite star = rank > 3 ? _iconManager->GetZiviRarityIcon(DisplayType::STAR, Dawn)
                           : _iconManager->GetEquipmentRaritySquareIcon(DisplayType::STAR, Plain);
    SetRarityStar(star, rank % 4 + (rank > 3));
    if (mudra) SetLevel(power == PlayerMudraPower::High ? "SS" : "S");
}

void InventoryItemView::SetMudraPower(PlayerMudraPower power) {
    Reset();
    SetIcons(_iconManager->GetMudraIcon(power, DisplayType::ICON),
        _iconManager->GetMudraIcon(power, DisplayType::BACKGROUND),
        _iconManager->GetMudraIcon(power, DisplayType::FRAME));
}

// ---- Amount and taps

void InventoryItemView::SetAmount(float amount) {
    Amount->SetValue(ToCurrency(amount));
    Amount->Object().SetActive(true);
}

void InventoryItemView::HideAmount() { Amount->Object().SetActive(false); }

void InventoryItemView::SetOnClick(Callback<> onClick) {
    DisplayInfo->SetEnabled(static_cast<bool>(onClick));
    DisplayInfo->Clicked.Set(std::move(onClick));
}

void InventoryItemView::SetInteractiveId(const std::string& id) {
    if (_interactiveTarget) _interactiveTarget->SetId(id);
}

// ---- Parts

const Hero::HeroFrontData* InventoryItemView::FindHero(const std::string& heroId) const {
    return _heroDataLibrary ? _heroDataLibrary->TryGetHeroFrontData(heroId) : nullptr;
}

void InventoryItemView::SetIcons(Sprite icon, Sprite background, Sprite frame) {
    if (!background) background = _iconManager->GetCurrencyIcon(CurrencyType::Gold, DisplayType::BACKGROUND);
    if (!frame) frame = _iconManager->GetCurrencyIcon(CurrencyType::Gold, DisplayType::FRAME);
    Icon->ShowOrHide(std::move(icon));
    BGIcon->ShowOrHide(std::move(background));
    FrameIcon->ShowOrHide(std::move(frame));
}

void InventoryItemView::SetShardVisual(Sprite icon, int rarity) {
    SetIcons(std::move(icon), _iconManager->GetShardRarityIcon(DisplayType::BACKGROUND, rarity),
        _iconManager->GetShardRarityIcon(DisplayType::FRAME, rarity));
    SetRarityStar(_iconManager->GetShardRarityIcon(DisplayType::STAR, rarity), rarity);
}

void InventoryItemView::SetRarityStar(const Sprite& star, int count) {
    StarContainer->SetActive(true);
    for (int i = 0; i < static_cast<int>(StarIcons.size()); ++i) {
        StarIcons[static_cast<size_t>(i)]->Shown = star;
        StarIcons[static_cast<size_t>(i)]->Object().SetActive(star && i < count);
    }
}

void InventoryItemView::SetLevel(const std::string& text) {
    EquipmentLevelText->SetValue(text);
    EquipmentLevelText->Object().SetActive(true);
}

template <class F>
Callback<Sprite> InventoryItemView::ForNow(F done) {
    return On([this, fill = _fills, done = std::move(done)](Sprite sprite) {
        if (fill == _fills) done(std::move(sprite));
    });
}

Callback<Sprite> InventoryItemView::IntoIcon() {
    return ForNow([this](Sprite sprite) { Icon->ShowOrHide(std::move(sprite)); });
}

template <class F>
void InventoryItemView::LoadPortrait(const std::string& assetId, F done) {
    Icon->Object().SetSize(_portraitSize);
    Root->SetActive(false);
    _iconManager->LoadHeroIcon(assetId, ForNow([this, done = std::move(done)](Sprite portrait) {
        Root->SetActive(true);
        done(std::move(portrait));
    }));
}

}  // namespace ZVK
