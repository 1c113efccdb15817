#pragma once

#include "data/requests/EventRequests.h"
#include "foundation/BaseUiHandler.h"
#include "hub/HubFeatures.h"

namespace Engine {
class Button;
class LongList;
class Time;
}  // namespace Engine

namespace ZVK {

class MailClaims;
class NoticeTooltipUIHandler;
class OpenMailPopupUiHandler;
class PlayerDataManager;
class SideUiHandler;

// The inbox. It keeps the server's last answer for a few seconds, so that the badge on the main menu and the list don't
// ask one after the other.
class MailMenuUiHandler : public BaseScreenUiHandler, public IInitializable, public IHubFeature {
    COMPONENT(MailMenuUiHandler, BaseScreenUiHandler)
public:
    void Initialize() override;

    void GetNotification(Callback<int> answer) override;

    // Asks for the mails, unless the last answer still holds and nothing forces it to. `done` runs only when there are
    // mails to go by: not after a refusal, nor while the first answer ever is on its way.
    void UpdateMailData(bool isForced, bool updatesList, Callback<> done);
    int TotalMailNotif() const { return _totalMailNotif; }
    static int GetMailNotificationCount(const std::vector<std::shared_ptr<Shared::MailDataModel>>& mails);

    // After a mail was read, claimed or deleted: the list, the side bar's badge and the player's panel.
    void RefreshAll();

    void DeleteReadMails();
    void CollectAllMails();

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    using Mails = std::vector<std::shared_ptr<Shared::MailDataModel>>;
    struct Caller {
        bool UpdatesList;
        Callback<> Done;
    };

    void Fetch(std::vector<Caller> callers);
    void OnMails(std::shared_ptr<GetMailResponse> reply);
    void Keep(std::shared_ptr<GetMailResponse> reply, bool updatesList);
    bool IsOld() const;  // the last answer
    void Process(const GetMailResponse& reply, bool updatesList);
    void ShowList();
    void ShowButtons();
    void OpenMail(const std::shared_ptr<Shared::MailDataModel>& mail);
    void SetSending(bool isSending);

    Ref<LongList> _mailList;
    Ref<Button> _deleteReadButton, _collectAllButton, _backButton;
    Ref<NoticeTooltipUIHandler> _noticeTooltip;

    Inject<OpenMailPopupUiHandler> _openMail;
    Inject<SideUiHandler> _sideBar;
    Inject<HubFeatures> _features;
    Inject<PlayerDataManager> _player;
    Inject<MailClaims> _claims;
    Inject<MailRequestManager> _requests;
    Inject<Time> _time;

    Mails _mails;  // as they are listed
    int _totalMailNotif = 0;
    bool _isSending = false;

    std::shared_ptr<GetMailResponse> _lastGetMailResponse;
    double _lastMailFetchTime = 0;
    bool _isCurrentlyFetching = false, _isPeeking = false;
    std::vector<Caller> _callers;  // of the request that is on its way
    std::vector<Caller> _forced;   // wait for a newer answer than the one that is on its way
};

}  // namespace ZVK
