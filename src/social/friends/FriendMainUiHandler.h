#pragma once

#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"

namespace Engine {
class Button;
class Text;
class Toggle;
}  // namespace Engine

namespace QXT {
class DeviceManager;
}

namespace ZVK {

class BlockedListPopupUiHandler;
class FooterMenuUiHandler;
class FriendController;
class FriendDataManager;
class FriendListUiHandler;
class FriendSearchPopupUiHandler;
class NoticeTooltipUIHandler;
class TutorialManager;
class UnreadItemSocialDataManager;

// The friends' tab of the main menu, with three pages: friends, requests, and ways to find more friends.
class FriendMainUiHandler : public ReactiveBaseUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(FriendMainUiHandler, ReactiveBaseUiHandler)
public:
    void Initialize() override;

    void GetNotification(Callback<int> answer) override;

    void Show() override;
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void UpdateUI(int invalidState) override;

private:
    struct TabComponent {
        Ref<Engine::Toggle> Toggle;
        Ref<SceneObject> Container;
        Optional<SceneObject> Notification;
        RECORD(TabComponent, Toggle, Container, Notification)
    };

    template <class Signal>
    void TellAfter(const char* noticeId);
    void Tell(const char* noticeId);
    void ShowTab();
    void ShowBadges();
    void LoadNews();

    TabComponent _friendTab, _requestTab, _addTab;
    Ref<SceneObject> _friendCountContainer;
    Ref<Text> _friendCountText, _friendCodeText;
    Ref<FriendListUiHandler> _friendList, _requestList, _suggestionList;
    Ref<Button> _blockButton, _acceptAllButton, _declineAllButton, _copyButton, _searchPlayerButton, _refreshButton;
    Ref<NoticeTooltipUIHandler> _noticeTooltip;

    Inject<FriendSearchPopupUiHandler> _searchPopup;
    Inject<BlockedListPopupUiHandler> _blockedListPopup;
    Inject<FooterMenuUiHandler> _footer;
    Inject<HubFeatures> _features;
    Inject<FriendController> _controller;
    Inject<FriendDataManager> _dataManager;
    Inject<UnreadItemSocialDataManager> _unread;
    Inject<TutorialManager> _tutorial;
    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;
    Inject<QXT::DeviceManager> _device;
};

}  // namespace ZVK
