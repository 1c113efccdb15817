#include "social/profile/AvatarUiHandler.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/items/ItemDataLibrary.h"
#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/requests/PlayerRequests.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Toggle.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "social/profile/AvatarGrid.h"
#include "social/settings/SettingMenuUiHandler.h"
#include "views/DisplayPlayerDataHandler.h"
#include "views/PlayerAvatarView.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(AvatarUiHandler,
    FIELDS(_avatarTab, _frameTab, _avatarMask, _frameMask, _newAvatars, _newFrames, _avatars, _frames, _preview,
        _confirmButton, _closeButton),
    EVENTS())

// ---- What there is to choose from

AvatarUiHandler::Ids AvatarUiHandler::GivenAvatars() const {
    Ids ids{AvatarDefault}, worn = _playerHeroes->GetEquippedSkins();
    for (const auto& [id, item] : _items->ItemDataDict()) {
        auto skin = dynamic_cast<const Shared::ItemSkin*>(item.get());
        bool isFace = dynamic_cast<const Shared::AvatarDataModel*>(item.get()) ||
                      (skin && GetInfo<Shared::SkinVisualData>(skin->SkinInfo));
        if (isFace && id != AvatarDefault && (_player->InventoryItems().Find(id) || std::ranges::count(worn, id)))
            ids.push_back(id);
    }
    return ids;
}

AvatarUiHandler::Ids AvatarUiHandler::HeroAvatars() const {
    std::vector<const Hero::HeroFrontData*> heroes;
    for (const auto& [id, hero] : _heroes->GetAllData())
        if (!_playerHeroes->IsNewZivi(id)) heroes.push_back(hero.get());
    std::ranges::sort(heroes, {},
        [](const auto* hero) { return std::pair(-hero->HeroData.Star, std::atoi(hero->HeroData.HeroId.c_str())); });
    Ids ids;
    for (const auto* hero : heroes) ids.push_back(hero->IconId);
    return ids;
}

AvatarUiHandler::Ids AvatarUiHandler::Frames() const {
    Ids ids;
    for (const auto& [id, item] : _items->ItemDataDict())
        if (dynamic_cast<const Shared::FrameDataModel*>(item.get()) && _player->HasItem(id)) ids.push_back(id);
    return ids;
}

// ---- What is new

void AvatarUiHandler::Initialize() {
    _signalManager->Subscribe<PlayerAquiredNewZiviSignal>(this, [this] {
        if (Object().IsActive()) _avatars->Add(HeroAvatars());
        TellCount();
    });
}

void AvatarUiHandler::GetNotificationCount(Callback<int> changed) {
    _countChanged = std::move(changed);
    TellCount();
}

void AvatarUiHandler::TellCount() {
    int avatars = _avatars->CountNew(GivenAvatars()) + _avatars->CountNew(HeroAvatars());
    int frames = _frames->CountNew(Frames());
    _newAvatars->SetActive(avatars > 0);
    _newFrames->SetActive(frames > 0);
    _countChanged(avatars + frames);
}

// ---- The choice

void AvatarUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    auto show = [this](const Ref<Toggle>& tab, const Ref<SceneObject>& mask) {
        tab->Changed.Add(On([this, mask](bool isOn) {
            mask->SetActive(isOn);
            if (isOn && _audioManager) _audioManager->PlaySfx("SFX_TabMini");
        }));
    };
    show(_avatarTab, _avatarMask);
    show(_frameTab, _frameMask);
    for (const auto& grid : {_avatars, _frames})
        grid->Changed.Add(On([this] {
            ShowPreview();
            TellCount();
        }));
    _confirmButton->Clicked.Add(On(&AvatarUiHandler::Confirm));
    _closeButton->Clicked.Add(On([this] { Cancel(); }));
}

void AvatarUiHandler::OnEnable() {
    Shared::PlayerInfo& info = _player->Player().PlayerInfo;
    if (info.AvatarId.empty()) info.AvatarId = AvatarDefault;
    Ids frames = Frames();
    if (info.AvatarFrameId.empty() && !frames.empty()) info.AvatarFrameId = frames.front();

    _avatarTab->SetOnQuietly(true);
    _avatarMask->SetActive(true);
    _frameMask->SetActive(false);
    _confirmButton->SetInteractable(true);
    _avatars->Show(info.AvatarId, GivenAvatars());
    _frames->Show(info.AvatarFrameId, frames);
    if (Ids heroes = HeroAvatars(); !heroes.empty()) _avatars->Add(heroes);
    _playerHeroes->GetCollectedZivi();  // others follow when the server has told of them
    ShowPreview();
    TellCount();
}

void AvatarUiHandler::ShowPreview() {
    _preview->SetAvatar(_avatars->Chosen());
    _preview->SetFrame(_frames->Chosen());
}

void AvatarUiHandler::Confirm() {
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    _confirmButton->SetInteractable(false);
    ChangeAvatarMessage wish{_player->PlayerId(), _avatars->Chosen(), _frames->Chosen()};
    _requests->ChangePlayerAvatar(wish, On([this, wish](std::shared_ptr<ChangeAvatarResponse> reply) {
        _confirmButton->SetInteractable(true);
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.change_player_avatar_failed");
        Shared::PlayerInfo& info = _player->Player().PlayerInfo;
        info.AvatarId = wish.AvatarId;
        info.AvatarFrameId = wish.FrameId;
        _settingMenu->RefreshScreen();
        _playerPanel->ChangeAvatar();
        if (Object().IsActive()) FadeOut();
        _signalManager->Fire(ShowPopupSignal("popup.change_player_avatar_success"));
    }));
}

}  // namespace ZVK
