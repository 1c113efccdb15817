#include "social/friends/FriendListItemUiHandler.h"

#include "data/heroes/LentHeroes.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/RecordRules.h"
#include "social/friends/FriendDataManager.h"
#include "views/PlayerAvatarView.h"
#include "views/ZiviListView.h"

namespace ZVK {

DEFINE_COMPONENT(FriendListItemUiHandler,
    FIELDS(_avatar, _nameText, _friendCodeText, _combatPointText, _chapterText, _lastActiveText, _buttons,
        _detailButton, _heroThumbs, _friendMark, _askedMark),
    EVENTS())

void FriendListItemUiHandler::OnCreate() {
    auto listen = [this](Button* button, FriendButtonType action) {
        if (button) button->Clicked.Add(On([this, action] { _action(action, OtherPlayer(_player)); }));
    };
    for (const ButtonFor& entry : _buttons) listen(entry.Object->Get<Button>(), entry.Action);
    listen(_detailButton.get(), FriendButtonType::Detail);
}

void FriendListItemUiHandler::Show(OtherPlayer player, FriendButtonType buttons) {
    _player = std::move(player);
    const auto& info = _player->Info;
    auto avatar = GetInfo<Shared::PlayerFriendAvatar>(info);
    auto frame = GetInfo<Shared::PlayerFriendFrame>(info);
    auto level = GetInfo<Shared::PlayerFriendLevelInfo>(info);
    auto power = GetInfo<Shared::PlayerFriendHighestCP>(info);
    auto chapter = GetInfo<Shared::PlayerFriendLatestChapter>(info);
    _avatar->SetAvatar(avatar ? avatar->Avatar : "");
    _avatar->SetFrame(frame ? frame->Frame : "");
    _avatar->SetLevel(level ? level->Level : 1);
    _nameText->SetValue(_player->Name);
    if (_friendCodeText) _friendCodeText->SetValue(FormatAsFriendCode(_player->FriendCode));
    _combatPointText->SetValue(std::to_string(power ? power->CombatPoint : 0));
    _chapterText->SetValue(Format("{}-{}", chapter ? chapter->Chapter : 0, chapter ? chapter->Segment : 0));
    _lastActiveText->SetValue(AsLastActivityInfo(GetInfo<Shared::PlayerLastLoginInfo>(info), _clock->UtcNow()));
    for (const ButtonFor& entry : _buttons) entry.Object->SetActive(buttons & entry.Action);
    if (!_friendMark || !_askedMark) return;
    bool isFriend = _friends->GetFriend(_player->FriendCode) != nullptr;
    _friendMark->SetActive(isFriend);
    _askedMark->SetActive(!isFriend);
}

void FriendListItemUiHandler::ShowHeroes(const Shared::PlayerLendHeroesDataModel* lends) {
    for (size_t i = 0; i < _heroThumbs.size(); ++i) {
        auto item = lends && i < lends->LendHeroList.size() ? lends->LendHeroList[i] : nullptr;
        auto hero = item ? ToRosterData(item->RosterId, item->Info) : nullptr;
        _heroThumbs[i]->Object().SetActive(hero != nullptr);
        if (hero) _heroThumbs[i]->Init(*hero);
    }
}

}  // namespace ZVK
