#include "social/friends/FriendMainUiHandler.h"

#include "data/tutorial/TutorialManager.h"
#include "data/tutorial/TutorialSignals.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Toggle.h"
#include "foundation/ActivitySignals.h"
#include "foundation/IAudioManager.h"
#include "foundation/LocalizationManager.h"
#include "foundation/UiSignals.h"
#include "hub/FooterMenuUiHandler.h"
#include "integrations/DeviceManager.h"
#include "social/friends/FriendController.h"
#include "social/friends/FriendDataManager.h"
#include "social/friends/FriendListUiHandler.h"
#include "social/friends/FriendPopups.h"
#include "social/friends/FriendSignals.h"
#include "social/friends/UnreadItemSocialDataManager.h"
#include "views/NoticeTooltipUIHandler.h"

namespace ZVK {

DEFINE_COMPONENT(FriendMainUiHandler,
    FIELDS(_friendTab, _requestTab, _addTab, _friendCountContainer, _friendCountText, _friendCodeText, _friendList,
        _requestList, _suggestionList, _blockButton, _acceptAllButton, _declineAllButton, _copyButton,
        _searchPlayerButton, _refreshButton, _noticeTooltip),
    EVENTS())

// ---- For the main menu

void FriendMainUiHandler::Initialize() {
    _features->Add(HubFeature::Friend, this);
    _signalManager->Subscribe<UnreadSocialUpdatedSignal>(this, &FriendMainUiHandler::ShowBadges, Retroactive);
}

void FriendMainUiHandler::GetNotification(Callback<int> answer) {
    answer(_unread->NewFriends() + _unread->NewFriendRequests());
}

void FriendMainUiHandler::ShowBadges() {
    bool isAny = _unread->NewFriends() || _unread->NewFriendRequests();
    _footer->SetNotification(MainTabScreen::Friend, isAny && !_tutorial->IsFeatureLocked(TutorialMenuLock::FRIENDS));
    _friendTab.Notification->SetActive(_unread->NewFriends());
    _requestTab.Notification->SetActive(_unread->NewFriendRequests());
    if (IsActiveAndEnabled()) LoadNews();
}

// What is new on the open tab.
void FriendMainUiHandler::LoadNews() {
    if (_friendTab.Toggle->IsOn() && _unread->NewFriends()) _dataManager->GetFriendList();
    if (_requestTab.Toggle->IsOn() && _unread->NewFriendRequests()) _dataManager->GetFriendRequestList();
}

void FriendMainUiHandler::Show() {
    ReactiveBaseUiHandler::Show();
    _signalManager->Fire(OpenUISignal(this));
}

void FriendMainUiHandler::OnDisable() {
    if (_noticeTooltip) _noticeTooltip->Hide();
    _signalManager->Fire(CloseUISignal(this));
}

void FriendMainUiHandler::OnBackButtonPressed() { _signalManager->Fire(CloseAppSignal()); }

// ---- The screen

void FriendMainUiHandler::OnCreate() {
    RegisterReturnEventSubscriber(*_signalManager);
    for (const TabComponent* tab : {&_friendTab, &_requestTab, &_addTab})
        tab->Toggle->Changed.Add(On([this, tab](bool isOn) {
            if (!isOn) return;
            if (_audioManager) _audioManager->PlaySfx("SFX_TabMini");
            ShowTab();
            if (tab == &_addTab) _signalManager->Fire(WindowOpenedActivitySignal("friends_add"));
        }));
    _blockButton->Clicked.Add(On([this] { _blockedListPopup->Show(); }));
    _acceptAllButton->Clicked.Add(On([this] { _controller->AcceptAllFriendRequest(); }));
    _declineAllButton->Clicked.Add(On([this] { _controller->DeclineAllFriendRequest(); }));
    _copyButton->Clicked.Add(On([this] {
        if (_device->CopyToClipboard(FormatAsFriendCode(_dataManager->FriendCode()))) Tell("NOTICE_CODE_COPIED");
    }));
    _searchPlayerButton->Clicked.Add(On([this] { _searchPopup->Show(); }));
    _refreshButton->Clicked.Add(On([this] { _dataManager->GetFriendSuggestion(Loading::Awaited); }));

    TellAfter<FriendRequestSentSignal>("NOTICE_REQUEST_SENT");
    _signalManager->Subscribe<FriendRequestSentSignal>(
        this, [this] { _signalManager->Fire(InteractiveTutorialTaskCompletedSignal("friend_request_sent")); });
    TellAfter<FriendRequestAcceptedSignal>("NOTICE_FRIEND_REQUEST_ACCEPTED");
    TellAfter<FriendRequestDeclinedSignal>("NOTICE_FRIEND_REQUEST_DECLINED");
    TellAfter<FriendRemovedSignal>("NOTICE_FRIEND_UNFRIENDED");
    TellAfter<AddedToBlackListSignal>("NOTICE_FRIEND_BLOCKED");
    TellAfter<RemoveFromBlackListSignal>("NOTICE_FRIEND_UNBLOCKED");
    auto refresh = [this] { Invalidate(); };
    _signalManager->Subscribe<FriendDataInitializedSignal>(this, refresh);
    _signalManager->Subscribe<FriendDataListUpdatedSignal>(this, refresh);
    _signalManager->Subscribe<FriendRequestListUpdatedSignal>(this, refresh);
    _signalManager->Subscribe<FriendSuggestionsUpdateSignal>(this, [this](const FriendSuggestionsUpdateSignal& news) {
        if (news.IsAwaited) _suggestionList->ScrollToTop();
        Invalidate();
    });
}

template <class Signal>
void FriendMainUiHandler::TellAfter(const char* noticeId) {
    _signalManager->Subscribe<Signal>(this, [this, noticeId] {
        Invalidate();
        if (IsActiveAndEnabled()) Tell(noticeId);
    });
}

void FriendMainUiHandler::Tell(const char* noticeId) {
    _noticeTooltip->ShowTooltip(Localize("MAIN_FRIEND", noticeId), {}, 2.5f);
}

void FriendMainUiHandler::OnEnable() {
    _noticeTooltip->Hide();
    if (_dataManager->FriendCode().empty())
        _dataManager->Initialize(Loading::Awaited);  // the server didn't answer before
    ShowTab();
}

void FriendMainUiHandler::ShowTab() {
    for (const TabComponent* tab : {&_friendTab, &_requestTab, &_addTab})
        tab->Container->SetActive(tab->Toggle->IsOn());
    _friendCountContainer->SetActive(!_addTab.Toggle->IsOn());
    LoadNews();
    Invalidate();
}

void FriendMainUiHandler::UpdateUI(int) {
    using enum FriendButtonType;
    _friendCountText->SetValue(Format("{}/{}", _dataManager->FriendList().size(), _dataManager->MaxFriend()));
    _friendCodeText->SetValue(FormatAsFriendCode(_dataManager->FriendCode()));
    _copyButton->SetInteractable(!_dataManager->FriendCode().empty());

    std::vector<FriendListUiHandler::Entry> entries;
    if (_friendTab.Toggle->IsOn()) {
        for (const auto& player : _dataManager->FriendList()) entries.push_back({player, None, Unfriend | Block});
        _friendList->Show(std::move(entries));
    } else if (_requestTab.Toggle->IsOn()) {
        for (const auto& request : _dataManager->ActiveRequests()) {
            if (!request->FriendData) continue;
            FriendButtonType buttons = GetActiveButtonFor(*_dataManager, *request->FriendData);
            entries.push_back({request->FriendData, buttons, buttons | Block});
        }
        _requestList->Show(std::move(entries));
        bool isAnyReceived = _dataManager->CountRequests(Shared::FriendRequestType::Received) > 0;
        for (const auto& button : {_acceptAllButton, _declineAllButton}) button->SetInteractable(isAnyReceived);
    } else {
        for (const auto& player : _dataManager->Suggestions()) {
            FriendButtonType buttons = GetActiveButtonFor(*_dataManager, *player);
            entries.push_back({player, buttons, buttons | Block});
        }
        _suggestionList->Show(std::move(entries));
    }
}

}  // namespace ZVK
