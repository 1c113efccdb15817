#include "quests/mail/MailMenuUiHandler.h"

#include "data/player/PlayerDataManager.h"
#include "data/requests/RequestSignals.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LongList.h"
#include "foundation/IAudioManager.h"
#include "foundation/PopupSignals.h"
#include "hub/SideUiHandler.h"
#include "quests/mail/MailClaims.h"
#include "quests/mail/MailRules.h"
#include "quests/mail/MailView.h"
#include "quests/mail/OpenMailPopupUiHandler.h"
#include "records/HeroMessages.h"
#include "views/NoticeTooltipUIHandler.h"

#include <algorithm>

namespace ZVK {

using Shared::MailDataModel;

DEFINE_COMPONENT(
    MailMenuUiHandler, FIELDS(_mailList, _deleteReadButton, _collectAllButton, _backButton, _noticeTooltip), EVENTS())

namespace {

constexpr double _mailFetchCooldownTime = 10;  // seconds

}  // namespace

void MailMenuUiHandler::Initialize() {
    _features->Add(HubFeature::Mail, this);
    // What was bought in an event's store comes by mail, and so do a code's gifts and summoned heroes who found no
    // room.
    _signalManager->Subscribe<ResponseReceivedSignal>(this, [this](const ResponseReceivedSignal& received) {
        if (received.Is<ConfirmPurchaseEventStoreDealResponse>() || received.Is<CollectEventDealMailResponse>() ||
            received.Is<ClaimRedeemCodeResponse>() || received.Is<SummonHeroResult>())
            _lastMailFetchTime = -_mailFetchCooldownTime;
    });
}

void MailMenuUiHandler::OnCreate() {
    BaseScreenUiHandler::OnCreate();
    _backButton->Clicked.Add(On([this] { CloseScreen(); }));
    _deleteReadButton->Clicked.Add(On([this] {
        ShowChoicePopupSignal question(
            "popup.mail_delete_read_confirmation", {}, On(&MailMenuUiHandler::DeleteReadMails));
        question.IsDestructive = true;
        _signalManager->Fire(question);
    }));
    _collectAllButton->Clicked.Add(On(&MailMenuUiHandler::CollectAllMails));
    _mailList->SetFill(On([this](SceneObject& row, size_t place) {
        auto mail = _mails[place];
        auto view = row.Get<MailView>();
        view->Display(*mail);
        view->OpenButton().Clicked.Set(On([this, mail] { OpenMail(mail); }));
    }));
}

void MailMenuUiHandler::OnEnable() {
    _noticeTooltip->Hide();
    ShowButtons();
    UpdateMailData(false, true, On([this] { _sideBar->UpdateMailNotification(); }));
}

// ---- Fetching

void MailMenuUiHandler::UpdateMailData(bool isForced, bool updatesList, Callback<> done) {
    Caller caller{updatesList, std::move(done)};
    if (_isCurrentlyFetching && isForced) return _forced.push_back(std::move(caller));
    if (_isCurrentlyFetching && updatesList) return _callers.push_back(std::move(caller));
    if (isForced || (!_isCurrentlyFetching && IsOld())) return Fetch({std::move(caller)});
    if (!_lastGetMailResponse) return Log::Info("Can't fetch mail currently in Http Request Progress");
    Process(*_lastGetMailResponse, updatesList);
    caller.Done();
}

// Nobody waits for a badge, so it asks without holding off taps. What has come meanwhile is newer.
void MailMenuUiHandler::GetNotification(Callback<int> answer) {
    if (_isPeeking || _isCurrentlyFetching || !IsOld()) return answer(_totalMailNotif);
    _isPeeking = true;
    auto known = _lastGetMailResponse;
    _requests->Get.Quietly({_player->PlayerId()}, On([this, answer, known](std::shared_ptr<GetMailResponse> reply) {
        _isPeeking = false;
        if (reply->IsSuccess && _lastGetMailResponse == known) Keep(std::move(reply), false);
        answer(_totalMailNotif);
    }));
}

void MailMenuUiHandler::Fetch(std::vector<Caller> callers) {
    _isCurrentlyFetching = true;
    _callers = std::move(callers);
    _requests->Get({_player->PlayerId()}, On(&MailMenuUiHandler::OnMails));
}

void MailMenuUiHandler::OnMails(std::shared_ptr<GetMailResponse> reply) {
    _isCurrentlyFetching = false;
    auto callers = std::exchange(_callers, {});
    if (reply->IsSuccess) {
        Keep(reply, std::ranges::any_of(callers, &Caller::UpdatesList));
    } else if (IsActiveAndEnabled()) {  // not for a badge
        TellRefusal(*_signalManager, *reply, "popup.mail_get_failed");
    }
    if (!_forced.empty()) Fetch(std::exchange(_forced, {}));
    if (!reply->IsSuccess) return;
    for (const Caller& caller : callers) caller.Done();
}

void MailMenuUiHandler::Keep(std::shared_ptr<GetMailResponse> reply, bool updatesList) {
    _lastGetMailResponse = std::move(reply);
    _lastMailFetchTime = _time->UnscaledNow;
    Process(*_lastGetMailResponse, updatesList);
}

bool MailMenuUiHandler::IsOld() const {
    return !_lastGetMailResponse || _time->UnscaledNow - _lastMailFetchTime > _mailFetchCooldownTime;
}

int MailMenuUiHandler::GetMailNotificationCount(const Mails& mails) {
    return static_cast<int>(
        std::ranges::count_if(mails, [](const auto& mail) { return IsListed(*mail) && IsWaiting(*mail); }));
}

void MailMenuUiHandler::Process(const GetMailResponse& reply, bool updatesList) {
    _totalMailNotif = 0;
    if (!reply.PlayerMail) return;
    _totalMailNotif = GetMailNotificationCount(reply.PlayerMail->Mails);
    if (!updatesList) return;
    _mails.clear();
    std::ranges::copy_if(
        reply.PlayerMail->Mails, std::back_inserter(_mails), [](const auto& mail) { return IsListed(*mail); });
    std::ranges::stable_sort(_mails, std::greater(), [](const auto& mail) { return mail->ReceivedTime; });
    ShowList();
}

// ---- The list

void MailMenuUiHandler::ShowList() {
    _mailList->SetCount(_mails.size());
    ShowButtons();
    if (_mails.empty())
        _noticeTooltip->ShowTooltip("tooltip.inbox_empty", {}, -1);
    else
        _noticeTooltip->Hide();
}

void MailMenuUiHandler::ShowButtons() {
    auto isAny = [this](bool (*which)(const MailDataModel&)) {
        return !_isSending && std::ranges::any_of(_mails, [&](const auto& mail) { return which(*mail); });
    };
    _deleteReadButton->SetInteractable(isAny(CanBeDeleted));
    _collectAllButton->SetInteractable(isAny(CanBeClaimed));
}

void MailMenuUiHandler::OpenMail(const std::shared_ptr<MailDataModel>& mail) {
    if (_audioManager) _audioManager->PlaySfx("SFX_InboxSelect");
    _openMail->Show();
    _openMail->DisplayMail(mail);
}

void MailMenuUiHandler::RefreshAll() {
    UpdateMailData(true, true, On([this] { _sideBar->UpdateMailNotification(); }));
}

// ---- All at once

void MailMenuUiHandler::SetSending(bool isSending) {
    _isSending = isSending;
    ShowButtons();
}

void MailMenuUiHandler::DeleteReadMails() {
    if (_isSending) return;
    SetSending(true);
    _requests->DeleteRead({_player->PlayerId()}, On([this](std::shared_ptr<DeleteReadMailResponse> reply) {
        SetSending(false);
        if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.mail_delete_read_failed");
        RefreshAll();
    }));
}

void MailMenuUiHandler::CollectAllMails() {
    if (_isSending) return;
    SetSending(true);
    _claims->CollectAll(On([this](MailClaim claim, const RewardItems& rewards) {
        SetSending(false);
        _claims->TellProblem(claim);
        if (claim != MailClaim::Claimed && claim != MailClaim::Partly) return;
        // Why some letters stay is told once the rest has been seen.
        Callback<> tellWhoWaits = On([this] { _claims->TellProblem(MailClaim::NoRoom); });
        if (!rewards.empty())
            _signalManager->Fire(
                DisplayRewardPopupSignal(rewards, claim == MailClaim::Partly ? tellWhoWaits : Callback<>()));
        RefreshAll();
    }));
}

}  // namespace ZVK
