#include "social/rental/LentHeroViews.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/heroes/LentHeroes.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/ParticleSystem.h"
#include "engine/Pictures.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/StringExtensions.h"
#include "records/HeroDefinitions.h"
#include "views/ZiviListView.h"

namespace ZVK {

// ---- On the stage

DEFINE_COMPONENT(RentHeroSpriteWorldSpaceView,
    FIELDS(_figure, _breath, _ringBack, _ringFront, _empty, _spawnParticle, _nameText, _labelText), EVENTS())

void RentHeroSpriteWorldSpaceView::DisplayZiviPreview(const Hero::HeroFrontData* hero) {
    bool wasEmpty = !_current;
    if (std::exchange(_current, hero) == hero && hero) return;
    _breath->Object().SetActive(false);
    _empty->SetActive(!hero);
    std::string light = hero ? ToLower(NameOf(hero->HeroData.Faction)) : "sun";
    _ringBack->Shown = _pictures->Get("ring-back-" + light);
    _ringFront->Shown = _pictures->Get("ring-front-" + light);
    if (!hero) return;
    auto show = [this, hero](const std::vector<Sprite>& sprites) {
        if (hero != _current || sprites.empty()) return;
        _figure->Shown = sprites.front();
        _breath->Object().SetActive(true);
        Breathe();
    };
    _heroSprites->LoadDetailSprites(hero, On(show),
        On([id = hero->HeroData.HeroId](BundleError) { Log::Warning("There is no picture of hero {}", id); }));
    if (wasEmpty) _spawnParticle->Emit(24);
}

// Its clip has ended while the screen was closed.
void RentHeroSpriteWorldSpaceView::OnEnable() {
    if (_current && _breath->Object().IsActive()) Breathe();
}

void RentHeroSpriteWorldSpaceView::Breathe() {
    const HeroSkinPreset* skin = _skins->GetHeroSkinData(_current->DefaultSkinAssetId);
    _breath->SetBool("IsGrounded", !skin || skin->Appearance.isGrounded);
    _breath->SetTrigger("FirstInit");
}

void RentHeroSpriteWorldSpaceView::SetContent(const std::string& name, const std::string& label) {
    _nameText->SetValue(name);
    _labelText->SetValue(label);
}

// ---- In a profile

DEFINE_COMPONENT(FriendHeroPortraitView,
    FIELDS(_display, _combatPointText, _helpingNameText, _borrowButton, _helpingContainer), EVENTS())

bool FriendHeroPortraitView::Show(const Shared::PlayerLendHeroItem& hero, bool canBorrow) {
    auto roster = ToRosterData(hero.RosterId, hero.Info);
    if (roster) roster->Equipments = {};  // as he is by himself
    auto detail = roster ? _playerHeroes->Build(roster) : nullptr;
    if (!detail) return false;
    _display->Init(*roster);
    _combatPointText->SetValue(std::to_string(detail->GetRating()));
    bool isFree = hero.BorrowedBy.empty();
    _borrowButton->Object().SetActive(isFree);
    _borrowButton->SetInteractable(canBorrow);
    _helpingContainer->SetActive(!isFree);
    _helpingNameText->SetValue(GetBorrowerName(hero.BorrowerInfo));
    return true;
}

void FriendHeroPortraitView::SetOnBorrow(Callback<> borrow) { _borrowButton->Clicked.Set(std::move(borrow)); }

}  // namespace ZVK
