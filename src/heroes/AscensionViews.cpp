#include "heroes/AscensionViews.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "engine/Animator.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/ParticleSystem.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/GameState.h"
#include "foundation/IAudioManager.h"
#include "heroes/AltarDataManager.h"
#include "records/IconPresets.h"
#include "records/Summoning.h"
#include "views/IconManager.h"
#include "views/ZiviListView.h"

namespace ZVK {

// ---- A material

DEFINE_COMPONENT(AscensionSlotHandler,
    FIELDS(_materialCountText, _ziviListPreview, _materialSlotButton, _materialZiviIcon, _materialZiviElement,
        _ziviSilhouette, _materialStars),
    EVENTS())

void AscensionSlotHandler::InitMaterialSlot(std::shared_ptr<Shared::FusionMaterial> material, Callback<> onClick) {
    Object().SetActive(material != nullptr);
    _material = std::move(material);
    _materialDone = false;
    if (!_material) return;
    ShowNeeded();
    UpdateMaterialSlot();
    _materialSlotButton->Clicked.Set(On([this, onClick] {
        if (_audioManager) _audioManager->PlaySfx("SFX_ZiviSelectList");
        onClick();
    }));
}

void AscensionSlotHandler::ShowNeeded() {
    auto show = [this](Hero::FactionType faction, int rarity) {
        _materialZiviElement->Shown = _iconManager->GetFactionIcon(faction);
        Sprite star = _iconManager->GetZiviRarityIcon(DisplayType::STAR, rarity);
        for (size_t i = 0; i < _materialStars.size(); ++i) {
            _materialStars[i]->Shown = star;
            _materialStars[i]->Object().SetActive(static_cast<int>(i) < rarity);
        }
    };
    _iconManager->Show(*_materialZiviIcon, _ziviSilhouette);
    if (auto kind = dynamic_cast<const Shared::RarityMaterial*>(_material.get()))
        return show(kind->Faction, kind->Rarity);

    auto specific = dynamic_cast<const Shared::SpecificMaterial*>(_material.get());
    auto hero = specific ? _heroes->TryGetHeroFrontData(specific->HeroId) : nullptr;
    if (!hero) return;
    show(hero->HeroData.Faction, hero->HeroData.Star);
    _heroSprites->LoadPotraitSprite(hero, _iconManager->Into(*_materialZiviIcon));
}

void AscensionSlotHandler::UpdateMaterialSlot() {
    auto heroes = _altar->GetHeroMaterialList(*_material);
    int count = static_cast<int>(heroes.size());
    _materialCountText->SetValue(Format("{0}/{1}", count, _material->Amount));
    _materialDone = count == _material->Amount && count > 0;
    _ziviListPreview->Object().SetActive(count > 0);
    if (count > 0) _ziviListPreview->Init(*heroes.front());
}

// ---- The goal

DEFINE_COMPONENT(AscensionWorldSpaceHandler, FIELDS(_ziviHolder, _empty, _ziviHolderAnim, _spawnParticle), EVENTS())

void AscensionWorldSpaceHandler::ShowGoal(const Hero::HeroFrontData* hero) {
    int shown = ++_shown;
    _ziviHolder->Object().SetActive(false);
    _empty->SetActive(!hero);
    if (!hero) return;
    if (!_rest) _rest = _ziviHolder->Object().Position();
    const HeroSkinPreset* skin = _skins->GetHeroSkinData(hero->DefaultSkinAssetId);
    AppearanceInfo look = skin ? skin->Appearance : AppearanceInfo();
    auto show = [this, shown, look](const std::vector<Sprite>& sprites) {
        if (shown != _shown || sprites.empty()) return;
        _ziviHolder->Shown = sprites.front();
        _ziviHolder->Object().SetActive(true);
        _ziviHolder->Object().SetPosition(*_rest + Vector3(look.DetailOffsetIdle.X, -look.DetailOffsetIdle.Y));
        _ziviHolder->Object().SetScale(look.DetailScaling);
        _ziviHolderAnim->Restart();
        _spawnParticle->Emit(40);
    };
    _heroSprites->LoadDetailSprites(hero, On(show),
        On([id = hero->HeroData.HeroId](BundleError) { Log::Warning("There is no picture of hero {}", id); }));
}

}  // namespace ZVK
