#include "social/friends/FriendProfilePopupUiHandler.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/RecordRules.h"
#include "foundation/WhileShown.h"
#include "social/friends/FriendController.h"
#include "social/friends/FriendListItemUiHandler.h"
#include "social/rental/HeroRentalDataManager.h"
#include "social/rental/LentHeroViews.h"
#include "social/rental/RentalPopups.h"
#include "social/rental/RentalSignals.h"

namespace ZVK {

DEFINE_COMPONENT(FriendProfilePopupUiHandler,
    FIELDS(_card, _bioText, _lendHeroViews, _lendsHeroes, _lendsNothing, _buttonRow, _closeButton), EVENTS())

void FriendProfilePopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _closeButton->Clicked.Add(On([this] { Cancel(); }));
    _card->SetAction(On([this](FriendButtonType action, const OtherPlayer& player) {
        FadeOut(On([this, action, player] { _controller->Do(action, *player); }));
    }));
    WhileShown<HeroBorrowableUpdatedSignal>(*_signalManager, this, &FriendProfilePopupUiHandler::ShowHeroes);
}

void FriendProfilePopupUiHandler::Show(const OtherPlayer& player, FriendButtonType buttons) {
    BasePopupUiHandler::Show();
    auto bio = GetInfo<Shared::PlayerFriendBioInfo>(player->Info);
    _bioText->SetValue(bio ? bio->Bio : "");
    _bioText->Object().SetActive(bio && !bio->Bio.empty());
    _buttonRow->SetActive(buttons != FriendButtonType::None);
    _card->Show(player, buttons);
    _friendCode = player->FriendCode;
    ShowHeroes();
    _rental->RefreshOldBorrowables();
}

void FriendProfilePopupUiHandler::ShowHeroes() {
    auto lends = _rental->GetLenderFriend(_friendCode);
    bool isAny = lends && lends->ActiveUntil > _clock->UtcNow() && !lends->LendHeroList.empty();
    _lendsHeroes->SetActive(isAny);
    _lendsNothing->SetActive(!isAny);
    for (size_t i = 0; i < _lendHeroViews.size(); ++i) {
        auto hero = isAny && i < lends->LendHeroList.size() ? lends->LendHeroList[i] : nullptr;
        auto& view = *_lendHeroViews[i];
        view.Object().SetActive(hero && view.Show(*hero, _rental->CanBorrowMore()));
        view.SetOnBorrow(On([this, hero] {
            FadeOut();
            _borrowLoading->Borrow(_friendCode, hero->RosterId);
        }));
    }
}

}  // namespace ZVK
