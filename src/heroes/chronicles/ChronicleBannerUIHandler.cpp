#include "heroes/chronicles/ChronicleBannerUIHandler.h"

#include "data/campaign/ChronicleSignals.h"
#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroSpriteManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Animator.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordTexts.h"
#include "hub/HubFeatures.h"
#include "records/VisualPresets.h"
#include "views/EpisodeSprites.h"
#include "views/RewardListView.h"

#include <algorithm>

namespace ZVK {

const ChronicleTransformData* FindLook(const ChronicleAssetTransformPreset& preset, std::string_view chronicleId) {
    auto found = std::ranges::find_if(preset.ChronicleTransformDatas,
        [id = ToLower(chronicleId)](const auto& entry) { return ToLower(entry.ChronicleID) == id; });
    return found == preset.ChronicleTransformDatas.end() ? nullptr : &*found;
}

// ---- The banner

DEFINE_COMPONENT(ChronicleBannerUIHandler,
    FIELDS(_highlightMarker, _completeMarker, _nameText, _progressText, _priceText, _bannerImage, _backgroundImage,
        _progressSlider, _readButton, _buyButton, _claimButton, _closeButton, _rewards),
    EVENTS())

void ChronicleBannerUIHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _readButton->Clicked.Add(On(&ChronicleBannerUIHandler::Read));
    _buyButton->Clicked.Add(On(&ChronicleBannerUIHandler::AskToUnlock));
    _claimButton->Clicked.Add(On(&ChronicleBannerUIHandler::Claim));
    if (_closeButton) _closeButton->Clicked.Add(On([this] { BasePopupUiHandler::Cancel(); }));
}

void ChronicleBannerUIHandler::Init(ChronicleDataManager::ChronicleModel chronicle, bool isReadMode) {
    if (!chronicle) return;
    _chronicle = std::move(chronicle);
    ShowPictures();
    _nameText->SetValue(GetChronicleName(*_chronicle));
    int done = _chronicles->ChronicleCompletedCount(*_chronicle), all = static_cast<int>(_chronicle->Segments.size());
    _progressText->SetValue(Format("{}/{}", done, all));
    _progressSlider->SetValue(all > 0 ? static_cast<float>(done) / static_cast<float>(all) : 0);
    _priceText->SetValue(Format("<sprite=currency-gem> {}", _chronicles->UnlockPrice(*_chronicle)));
    ShowButtons(isReadMode);
    _rewards->Show(_chronicle->Reward.Rewards, true);
    _rewards->SetTaken(_chronicles->IsChronicleRewardsClaimed(_chronicle->ChronicleId));
}

// What was read to its end while it was highlighted can be claimed later, too.
void ChronicleBannerUIHandler::ShowButtons(bool isReadMode) {
    const std::string& id = _chronicle->ChronicleId;
    bool isCompleted = _chronicles->IsChronicleCompleted(*_chronicle),
         isClaimed = _chronicles->IsChronicleRewardsClaimed(id);
    _highlightMarker->SetActive(std::ranges::count(_chronicles->Highlighted(), id) > 0);
    _completeMarker->SetActive(isClaimed && !isReadMode);
    _readButton->Object().SetActive(isReadMode);
    _claimButton->Object().SetActive(isCompleted && !isClaimed && !isReadMode);
    _claimButton->SetInteractable(true);
    _buyButton->Object().SetActive(!isReadMode && !isCompleted && !_chronicles->IsPlayable(id));
}

void ChronicleBannerUIHandler::ShowPictures() {
    _sprites->Load(_visuals->GetEpisodeVisualData(_chronicle->ChronicleId).Background, _backgroundImage);
    _bannerImage->SetEnabled(false);
    const ChronicleTransformData* look = FindLook(*_transforms, _chronicle->ChronicleId);
    if (!look || look->BannerName.empty()) return Log::Error("Banner Name is missing");
    _heroSprites->LoadChronicleBanner(look->BannerName, On([this, id = _chronicle->ChronicleId](Sprite picture) {
        if (!picture || id != _chronicle->ChronicleId) return;  // another one is shown by now
        _bannerImage->Shown = std::move(picture);
        _bannerImage->SetEnabled(true);
    }),
        On([id = _chronicle->ChronicleId](BundleError) { Log::Warning("Cant find banner for {}", id); }));
}

// ---- What the player can do

void ChronicleBannerUIHandler::Read() {
    GiveWay(On([this] {
        if (_chronicle->RelatedHeroes.empty()) return;
        _signalManager->Fire(
            GameChronicleEnterSignal(_chronicle->ChronicleId, OpenChronicleOrigin::HighlightChronicle));
        _signalManager->Fire(ChronicleOpenSignal(_chronicle->RelatedHeroes.front()));
    }));
}

void ChronicleBannerUIHandler::AskToUnlock() {
    int price = _chronicles->UnlockPrice(*_chronicle);
    Tags tags{{"SpendAmount", std::to_string(price)}, {"chronicle", GetChronicleName(*_chronicle)}};
    _signalManager->Fire(ShowSpendingNoticePopupSignal(
        "popup.unlock_chronicle", false, On([this, price, tags](const Callback<>&) { Unlock(price, tags); }), tags));
}

void ChronicleBannerUIHandler::Unlock(int price, const Tags& tags) {
    if (!_player->CheckResourceAvailability(Shared::CurrencyType::Premium, price))
        return _signalManager->Fire(ShowChoicePopupSignal("popup.unlock_chronicle_not_enough_diamond", tags,
            On([this] { _features->Open(HubFeature::PremiumShop); })));
    _chronicles->UnlockChronicle(_chronicle->ChronicleId, On([this, price, tags, id = _chronicle->ChronicleId] {
        _signalManager->Fire(ShowPopupSignal("popup.success_unlock_chronicle", tags));
        _signalManager->Fire(UnlockChronicleSignal(id, price, "Premium"));
    }),
        On([this, tags](bool isTold) {
            if (!isTold) _signalManager->Fire(ShowPopupSignal("popup.failed_unlock_chronicle", tags));
        }));
}

void ChronicleBannerUIHandler::Claim() {
    _claimButton->SetInteractable(false);
    _chronicles->ClaimChronicleRewards(_chronicle->ChronicleId, On([this, chronicle = _chronicle] {
        _signalManager->Fire(GameChronicleClaimRewardSignal(chronicle->ChronicleId));
        const auto& heroes = chronicle->RelatedHeroes;
        if (auto hero = heroes.empty() ? nullptr : _heroes->TryGetHeroFrontData(heroes.front()))
            _signalManager->Fire(ChronicleRewardClaimedSignal(chronicle->ChronicleId, hero));
    }),
        On([this](bool isTold) {
            _claimButton->SetInteractable(true);
            if (!isTold) _signalManager->Fire(ShowPopupSignal("popup.story_claim_failed"));
        }));
}

// ---- The key

DEFINE_COMPONENT(ChronicleMudraClaimUIHandler, FIELDS(_illustration, _heroName, _rewards, _closeButton), EVENTS())

void ChronicleMudraClaimUIHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _closeButton->Clicked.Add(On([this] { FadeOut(); }));
}

void ChronicleMudraClaimUIHandler::Init(const Hero::HeroFrontData& hero, const Shared::ChronicleDataModel& chronicle) {
    const ChronicleTransformData* look = FindLook(*_transforms, chronicle.ChronicleId);
    if (!look) return _signalManager->Fire(DisplayRewardPopupSignal(chronicle.Reward.Rewards));
    _illustration->Shown = _pictures->Get(look->IllustSprite);
    _illustration->SetEnabled(_illustration->Shown != nullptr);
    _illustration->Object().SetPosition(look->ChronicleMudra.ILTransform);
    _illustration->Object().SetScale(look->ChronicleMudra.ILScale);
    _heroName->SetValue(Hero::DisplayName(hero));
    _rewards->Show(chronicle.Reward.Rewards, true);
    Show();
    Object().Get<Animator>()->SetTrigger("Open");
}

}  // namespace ZVK
