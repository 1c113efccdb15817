#include "views/DisplayPlayerDataHandler.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "data/player/PlayerMemory.h"
#include "data/player/PlayerProgress.h"
#include "engine/Utf8.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"
#include "views/IconManager.h"
#include "views/PlayerAvatarView.h"

namespace ZVK {

using Shared::CurrencyType;

int CampaignPartyRating(const PlayerMemory& memory, const PlayerHeroes& heroes) {
    auto ratingOf = [&heroes](const PlayerMemory::Ids& party) {
        int rating = 0;
        for (const std::string& rosterId : party)
            if (auto hero = heroes.HeroFrontDetails.Find(rosterId)) rating += (*hero)->GetRating();
        return rating;
    };
    // On a new device it is that of the last party that won.
    int rating = ratingOf(memory.GetPartyMember(Battle::BattleType::Campaign));
    return rating ? rating : ratingOf(memory.GetLastWonCampaignParty());
}

std::string PurseAmount::Write(int amount) { return amount < 1'000'000 ? std::to_string(amount) : ToCurrency(amount); }

void PurseAmount::Show(Text& text, int amount) {
    if (_shown == amount) return;  // or on its way there
    int from = std::exchange(_shown, amount).value_or(amount);
    _counting.Kill();
    if (amount <= from) return text.SetValue(Write(amount));
    _counting = _tweens
                    ->Change(
                        text, [] { return 0.f; },
                        [&text, from, amount](float part) {
                            text.SetValue(Write(
                                part < 1 ? from + static_cast<int>(part * static_cast<float>(amount - from)) : amount));
                        },
                        1, 0.5f)
                    .InRealTime();
}

DEFINE_COMPONENT(DisplayPlayerDataHandler,
    FIELDS(_textName, _textCoin, _textPremium, _textLevel, _textRating, _sliderExperience, _avatar, _avatarFrame),
    EVENTS())

// Behind another screen somebody of the party may have been raised, or have gone.
void DisplayPlayerDataHandler::OnEnable() {
    if (_player->IsPlayerDataAvailable()) SetRating();
}

void DisplayPlayerDataHandler::Start() {
    auto display = [this] { DisplayPlayerData(); };
    _signalManager->SubscribeOnce<PlayerDataLoadedSignal>(this, display, Retroactive);
    _signalManager->Subscribe<PlayerRewardAddedSignal>(this, display, Retroactive);
    _signalManager->Subscribe<PlayerDataUpdatedSignal>(this, display);
    _signalManager->Subscribe<PlayerCurrencySetSignal>(this, &DisplayPlayerDataHandler::SetCurrency);
}

void DisplayPlayerDataHandler::DisplayPlayerData() {
    if (!_player->IsPlayerDataAvailable()) return;
    const std::string& name = _player->Player().PlayerInfo.Name;
    ChangePlayerName(name.empty() ? "Player" : name);
    ChangeAvatar();
    RefreshLevel();
    UpdateRatingCurrency();
    ChangeExpBar(_playerProgress->ExpPercent);
}

void DisplayPlayerDataHandler::UpdateRatingCurrency() {
    SetRating();
    SetCurrency();
}

void DisplayPlayerDataHandler::ChangeAvatar() {
    _avatars->GetAvatarSprite(_iconManager->Into(*_avatar));
    _avatars->GetAvatarFrameSprite(_iconManager->Into(*_avatarFrame));
}

void DisplayPlayerDataHandler::ChangePlayerName(const std::string& name) {
    size_t end = 0;
    for (int letters = 0; letters < 12 && end < name.size(); ++letters)
        end += std::max<size_t>(CharacterLength(name, end), 1);
    _textName->SetValue(name.substr(0, end));
}

void DisplayPlayerDataHandler::RefreshLevel() { _textLevel->SetValue(std::to_string(_player->Player().Level)); }
void DisplayPlayerDataHandler::ChangeExpBar(float percent) { _sliderExperience->SetValue(percent); }

void DisplayPlayerDataHandler::SetRating() {
    int rating = CampaignPartyRating(*_playerMemory, *_playerHeroes);
    _textRating->SetValue(std::to_string(rating));
    _textRating->Object().Parent()->SetActive(rating > 0);  // whoever has had no party yet isn't weak
}

void DisplayPlayerDataHandler::SetCurrency() {
    _coins.Show(*_textCoin, _player->GetCurrency(CurrencyType::Gold));
    _gems.Show(*_textPremium, _player->GetCurrency(CurrencyType::Premium));
}

// ---- Gold and gems alone

DEFINE_COMPONENT(DisplayPlayerCurrenciesHandler, FIELDS(_textCoin, _textPremium), EVENTS())

void DisplayPlayerCurrenciesHandler::Start() {
    auto display = [this] { DisplayPlayerData(); };
    _signalManager->SubscribeOnce<PlayerDataLoadedSignal>(this, display, Retroactive);
    _signalManager->Subscribe<PlayerRewardAddedSignal>(this, display);
    _signalManager->Subscribe<PlayerDataUpdatedSignal>(this, display, Retroactive);
    _signalManager->Subscribe<PlayerCurrencySetSignal>(this, display);
}

void DisplayPlayerCurrenciesHandler::OnEnable() {
    _coins.Forget();
    _gems.Forget();
    DisplayPlayerData();
}

void DisplayPlayerCurrenciesHandler::DisplayPlayerData() {
    if (_player && _player->IsPlayerDataAvailable()) {
        _coins.Show(*_textCoin, _player->GetCurrency(CurrencyType::Gold));
        _gems.Show(*_textPremium, _player->GetCurrency(CurrencyType::Premium));
    } else {
        for (const auto& text : {_textCoin, _textPremium}) text->SetValue("N/A");
    }
}

}  // namespace ZVK
