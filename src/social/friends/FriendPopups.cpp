#include "social/friends/FriendPopups.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "foundation/StringExtensions.h"
#include "foundation/WhileShown.h"
#include "social/friends/FriendDataManager.h"
#include "social/friends/FriendListUiHandler.h"
#include "social/friends/FriendSignals.h"

#include <algorithm>

namespace ZVK {

// ---- Search

DEFINE_COMPONENT(FriendSearchPopupUiHandler, FIELDS(_searchInput, _searchButton, _backButton, _list), EVENTS())

void FriendSearchPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _searchInput->Submitted.Add(On(&FriendSearchPopupUiHandler::Submit));
    _searchButton->Clicked.Add(On([this] { Submit(_searchInput->Value()); }));
    _backButton->Clicked.Add(On([this] { Cancel(); }));
    auto refresh = [this] {
        if (IsActiveAndEnabled()) ShowResults();
    };
    _signalManager->Subscribe<FriendSearchResultSignal>(this, [this, refresh] {
        refresh();
        _list->ScrollToTop();
    });
    _signalManager->Subscribe<FriendRequestSentSignal>(this, refresh);
    _signalManager->Subscribe<FriendRequestAcceptedSignal>(this, refresh);
    _signalManager->Subscribe<FriendRequestDeclinedSignal>(this, refresh);
    _signalManager->Subscribe<AddedToBlackListSignal>(this, refresh);
    _signalManager->Subscribe<FriendDataListUpdatedSignal>(this, refresh);
    _signalManager->Subscribe<FriendRequestListUpdatedSignal>(this, refresh);
}

void FriendSearchPopupUiHandler::OnEnable() {
    _searchInput->SetValue("");
    ShowResults();
    StartRoutine(AutoFocus());
}

Routine FriendSearchPopupUiHandler::AutoFocus() {
    co_await RealSeconds(0.2f);
    _searchInput->Focus();
}

// Friend codes have 16 characters, and may be typed in groups as they are shown. Keyboards and clipboards add blanks.
void FriendSearchPopupUiHandler::Submit(const std::string& text) {
    size_t first = std::min(text.find_first_not_of(' '), text.size()), last = text.find_last_not_of(' ') + 1;
    std::string wanted = text.substr(first, last - first);
    if (_searchInput->Length() - (text.size() - wanted.size()) < 16) return _dataManager->SearchByName(wanted);
    std::string code = ToUpper(wanted);
    std::erase_if(code, [](char letter) { return letter == '-' || letter == ' '; });
    _dataManager->SearchByFriendCode(code);
}

void FriendSearchPopupUiHandler::ShowResults() {
    std::vector<FriendListUiHandler::Entry> entries;
    for (const auto& player : _dataManager->SearchResult()) {
        FriendButtonType buttons = GetActiveButtonFor(*_dataManager, *player);
        entries.push_back({player, buttons, buttons | FriendButtonType::Block});
    }
    _list->Show(std::move(entries));
}

// ---- Blocked players

DEFINE_COMPONENT(BlockedListPopupUiHandler, FIELDS(_panel, _backButton, _list), EVENTS())

void BlockedListPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _backButton->Clicked.Add(On([this] { Cancel(); }));
    WhileShown<RemoveFromBlackListSignal>(*_signalManager, this, &BlockedListPopupUiHandler::ShowList);
}

void BlockedListPopupUiHandler::ShowList() {
    std::vector<FriendListUiHandler::Entry> entries;
    for (const auto& player : _dataManager->Blacklist()) entries.push_back({player, FriendButtonType::Unblock, {}});
    size_t rows = std::clamp<size_t>(entries.size(), 2, 6);
    _panel->SetSize({_panel->Size().X, 126 + 152 * static_cast<float>(rows)});
    _list->Show(std::move(entries));
}

}  // namespace ZVK
