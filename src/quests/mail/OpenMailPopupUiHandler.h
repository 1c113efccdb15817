#pragma once

#include "foundation/BaseUiHandler.h"
#include "integrations/analytics/Economy.h"
#include "quests/mail/MailView.h"

namespace ZVK {

class GameClock;
class MailClaims;
class MailDescriptionText;
class MailMenuUiHandler;
class PlayerDataManager;
class RewardListView;
enum class MailClaim;
struct MailRequestManager;

// A mail, opened. Its button claims what came with it, or else confirms that it was read; so does a tap beside the
// paper and the back key.
class OpenMailPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(OpenMailPopupUiHandler, BasePopupUiHandler)
public:
    void DisplayMail(std::shared_ptr<const Shared::MailDataModel> mail);
    const std::string& MailId() const;

    void ClaimMailReward();
    void ConfirmReadMail();
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;
    void OnEnable() override { SetSending(false); }

private:
    void Answer();  // claims or confirms
    void SetSending(bool isSending);
    void OnClaimed(MailClaim claim, const RewardItems& rewards);
    void OnFailed();

    Ref<Image> _icon;
    MailIcons _icons;
    Ref<Text> _title, _sender;
    Ref<MailDescriptionText> _description;
    Ref<ScrollView> _scroll;
    Ref<LocalizationObject> _timeStamp;
    Ref<SceneObject> _announcementBadge;
    Ref<SceneObject> _rewardBackground;  // as high as the cells in it, up to a point; then they scroll
    float _rewardHeight = 0;             // at most
    Ref<RewardListView> _rewards;
    Ref<Button> _claimButton, _confirmReadButton, _confirmFullButton;

    Inject<MailMenuUiHandler> _inbox;
    Inject<MailClaims> _claims;
    Inject<MailRequestManager> _requests;
    Inject<PlayerDataManager> _player;
    Inject<GameClock> _clock;
    Inject<IHeroFrontLibrary> _heroes;

    std::shared_ptr<const Shared::MailDataModel> _mail;
    bool _isSending = false;
    bool _isLeaving = false;  // by the back key: it closes also when the server refuses
};

}  // namespace ZVK
