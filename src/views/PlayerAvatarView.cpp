/*
 * Finds the pictures for a player's avatar and frame and shows them with level and badge.
 * AvatarLibrary turns an id into an icon or asset, has IconManager fetch it, and answers through a
 * callback. PlayerAvatarView puts in its default picture first and then lets the answer replace
 * it.
 */
#include "views/PlayerAvatarView.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/GameState.h"
#include "foundation/RecordRules.h"
#include "views/IconManager.h"

namespace ZVK {

// ---- The pictures

void AvatarLibrary::LoadAvatar(const std::string& avatarId, Callback<Sprite> done) {
    const Shared::ItemDataModel* item = _items->GetItemData(avatarId);
    if (dynamic_cast<const Shared::AvatarDataModel*>(item))
        return _iconManager->GetAvatarIcon(avatarId, std::move(done));
    std::string asset;
    // A hero is looked for when the catalogue has no such item. An item that is neither avatar nor
    // skin leaves the asset empty.
    if (auto skin = dynamic_cast<const Shared::ItemSkin*>(item)) {
        if (auto model = GetInfo<Shared::SkinVisualData>(skin->SkinInfo)) asset = model->AssetId;
    } else if (auto hero = item ? nullptr : FindHero(avatarId)) {
        asset = hero->DefaultSkinAssetId;
    }
    // Without an asset the callback runs before LoadAvatar returns, so callers must be ready for
    // that.
    asset.empty() ? done(nullptr) : _iconManager->LoadHeroIcon(asset, std::move(done));
}

const Hero::HeroFrontData* AvatarLibrary::FindHero(std::string_view avatarId) const {
    if (avatarId.empty()) return nullptr;
    if (auto hero = _heroes->TryGetHeroFrontData(avatarId)) return hero;
    // Icon ids are no key here, so this walks through the heroes and takes the first match. A
    // match by hero id wins over one by icon.
    for (const auto& [id, hero] : _heroes->GetAllData())
        if (hero->IconId == avatarId) return hero.get();
    return nullptr;
}

void AvatarLibrary::GetAvatarSprite(Callback<Sprite> done) {
    LoadAvatar(_player->Player().PlayerInfo.AvatarId, std::move(done));
}

void AvatarLibrary::GetAvatarFrameSprite(Callback<Sprite> done) {
    const std::string& frameId = _player->Player().PlayerInfo.AvatarFrameId;
    frameId.empty() ? done(nullptr) : _iconManager->GetFrameIcon(frameId, std::move(done));
}

// ---- The view

DEFINE_COMPONENT(PlayerAvatarView,
    FIELDS(_avatar, _frame, _level, _notification, _notificationCount, _defaultAvatar, _defaultFrame), EVENTS())

void PlayerAvatarView::SetAvatar(const std::string& avatarId) {
    // The default has to go in before the request, or it would cover an answer that comes at once.
    SetAvatar(_defaultAvatar);  // until his own has come
    if (!avatarId.empty()) _library->LoadAvatar(avatarId, _iconManager->Into(*_avatar));
}
void PlayerAvatarView::SetAvatar(Sprite sprite) { _iconManager->Show(*_avatar, std::move(sprite)); }

void PlayerAvatarView::SetFrame(const std::string& frameId) {
    SetFrame(_defaultFrame);  // until his own has come
    if (!frameId.empty()) _iconManager->GetFrameIcon(frameId, _iconManager->Into(*_frame));
}
void PlayerAvatarView::SetFrame(Sprite sprite) { _iconManager->Show(*_frame, std::move(sprite)); }

void PlayerAvatarView::SetLevel(int level) {
    // The text is optional: a layout without it ignores the level.
    if (_level) _level->SetValue(std::to_string(level));
}

void PlayerAvatarView::SetNotification(bool isActive, int value) {
    if (_notification) _notification->SetActive(isActive);
    if (_notificationCount) _notificationCount->SetValue(value == 0 ? "!" : std::to_string(value));
}

}  // namespace ZVK
