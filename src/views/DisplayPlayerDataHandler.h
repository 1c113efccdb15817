#pragma once

#include "engine/Component.h"
#include "engine/Tweens.h"
#include "foundation/SignalManager.h"

namespace Engine {
class Image;
class ProgressBar;
class Text;
}  // namespace Engine

namespace ZVK {

class AvatarLibrary;
class IconManager;
class PlayerDataManager;
class PlayerHeroes;
class PlayerMemory;
class PlayerProgress;

// The strength of the party that fights the campaign.
int CampaignPartyRating(const PlayerMemory& memory, const PlayerHeroes& heroes);

// An amount in a purse. What comes in counts up while it does; what was spent is gone at once.
class PurseAmount {
public:
    void Show(Text& text, int amount);
    // To the last coin while there is room, so that everything that comes in is seen.
    static std::string Write(int amount);
    void Forget() { _shown.reset(); }  // the next amount is there at once

private:
    std::optional<int> _shown;
    Tween _counting;
    Inject<Tweens> _tweens;
};

// The player's own panel on the main menu: name, face, level, the strength of the campaign's party, gold and gems. It
// hears by itself what the player is given; whoever changes him without a signal asks for `DisplayPlayerData`.
class DisplayPlayerDataHandler : public Component {
    COMPONENT(DisplayPlayerDataHandler, Component)
public:
    void DisplayPlayerData();
    void UpdateRatingCurrency();

    void ChangeAvatar();
    void ChangePlayerName(const std::string& name);  // its first 12 letters
    void RefreshLevel();
    void ChangeExpBar(float percent);  // 1 is full
    void SetRating();
    void SetCurrency();

protected:
    void OnEnable() override;
    void Start() override;

private:
    Ref<Text> _textName, _textCoin, _textPremium, _textLevel, _textRating;
    PurseAmount _coins, _gems;
    Ref<ProgressBar> _sliderExperience;
    Ref<Image> _avatar, _avatarFrame;

    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<PlayerMemory> _playerMemory;
    Inject<PlayerProgress> _playerProgress;
    Inject<SignalManager> _signalManager;
    Inject<AvatarLibrary> _avatars;
    Inject<IconManager> _iconManager;
};

// Gold and gems alone, for the headers of other screens.
class DisplayPlayerCurrenciesHandler : public Component {
    COMPONENT(DisplayPlayerCurrenciesHandler, Component)
public:
    void DisplayPlayerData();

protected:
    void OnEnable() override;
    void Start() override;

private:
    Ref<Text> _textCoin, _textPremium;
    PurseAmount _coins, _gems;
    Inject<PlayerDataManager, Maybe> _player;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
