#include "quests/mail/OpenMailPopupUiHandler.h"

#include "data/items/ItemSignals.h"
#include "data/player/PlayerDataManager.h"
#include "data/requests/EventRequests.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/LayoutGroups.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/PopupSignals.h"
#include "foundation/StringExtensions.h"
#include "quests/mail/MailClaims.h"
#include "quests/mail/MailDescriptionText.h"
#include "quests/mail/MailMenuUiHandler.h"
#include "quests/mail/MailRules.h"
#include "views/RewardListView.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(OpenMailPopupUiHandler,
    FIELDS(_icon, _icons, _title, _sender, _description, _scroll, _timeStamp, _announcementBadge, _rewardBackground,
        _rewardHeight, _rewards, _claimButton, _confirmReadButton, _confirmFullButton),
    EVENTS())

const std::string& OpenMailPopupUiHandler::MailId() const { return _mail->MailId; }

void OpenMailPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _claimButton->Clicked.Add(On(&OpenMailPopupUiHandler::ClaimMailReward));
    _confirmReadButton->Clicked.Add(On(&OpenMailPopupUiHandler::ConfirmReadMail));
    _confirmFullButton->Clicked.Add(On(&OpenMailPopupUiHandler::Answer));
}

void OpenMailPopupUiHandler::DisplayMail(std::shared_ptr<const Shared::MailDataModel> mail) {
    _mail = std::move(mail);
    _icon->Shown = _icons.Of(*_mail);
    Letter letter = Read(*_mail, *_heroes);
    _title->SetValue(letter.Title);
    _description->SetText(letter.Content);
    ReceivedLabel(*_mail, _clock->UtcNow()).ShowIn(*_timeStamp);
    _sender->SetValue(letter.Sender);
    _announcementBadge->SetActive(_mail->IsAnouncement);
    _rewardBackground->SetActive(HasReward(*_mail));
    _rewards->Show(_mail->Reward.Rewards, true);
    float width = _rewardBackground->Size().X, needed = _rewards->Object().Get<Grid>()->NeededSize(width).Y;
    _rewardBackground->SetSize({width, std::min(needed, _rewardHeight)});
    _claimButton->Object().SetActive(CanBeClaimed(*_mail));
    _confirmReadButton->Object().SetActive(!CanBeClaimed(*_mail));
    StartRoutine(YieldScrollRect(_scroll, 1, true));
}

// ---- The answer

void OpenMailPopupUiHandler::Answer() { CanBeClaimed(*_mail) ? ClaimMailReward() : ConfirmReadMail(); }

void OpenMailPopupUiHandler::SetSending(bool isSending) {
    _isSending = isSending;
    if (!isSending) _isLeaving = false;
    for (const auto& button : {_claimButton, _confirmReadButton, _confirmFullButton})
        button->SetInteractable(!isSending);
}

void OpenMailPopupUiHandler::OnBackButtonPressed() {
    _isLeaving = true;
    Answer();
}

void OpenMailPopupUiHandler::OnFailed() {
    if (_isLeaving) return Cancel();
    SetSending(false);
}

void OpenMailPopupUiHandler::ClaimMailReward() {
    if (_isSending) return;
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    SetSending(true);
    _claims->Collect(MailId(), On(&OpenMailPopupUiHandler::OnClaimed));
}

void OpenMailPopupUiHandler::OnClaimed(MailClaim claim, const RewardItems& rewards) {
    if (claim == MailClaim::NoRoom) return FadeOut(On([this, claim] { _claims->TellProblem(claim); }));
    if (claim != MailClaim::Claimed) {
        _claims->TellProblem(claim);
        return OnFailed();
    }
    for (const auto& reward : rewards) {
        auto item = dynamic_cast<const Shared::GameItemRewardItem*>(reward.get());
        if (item && ToLower(item->ItemId).find("skn") != std::string::npos)
            _signalManager->Fire(SkinEarnedSignal(item->ItemId, item->Amount, "mail"));
    }
    GiveWay(On([this, rewards] {
        _inbox->RefreshAll();
        if (!rewards.empty()) _signalManager->Fire(DisplayRewardPopupSignal(rewards));
    }));
}

void OpenMailPopupUiHandler::ConfirmReadMail() {
    if (_isSending) return;
    if (_audioManager) _audioManager->PlaySfx("SFX_ButtonAccept");
    SetSending(true);
    _requests->Confirm({_player->PlayerId(), MailId()}, On([this](std::shared_ptr<ConfirmMailResponse> reply) {
        if (!reply->IsSuccess) return Cancel();  // it stays unread
        FadeOut({_inbox.get(), &MailMenuUiHandler::RefreshAll});
    }));
}

}  // namespace ZVK
