#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

// What the fight club and the older arena share.

namespace ZVK {

class IconManager;
class LocalizationObject;
class MainMenuController;

namespace Shared {
struct FightClubTierDataModel;
}

// Counts the ladder points of the last fight up, or down.
class ArenaResultPointUiHandler : public BasePopupUiHandler {
    COMPONENT(ArenaResultPointUiHandler, BasePopupUiHandler)
public:
    void ShowArenaBattlePointResult(int previous, int current, Callback<> onOk = {});
    // Also says that the player has come into this tier. Without one it says nothing of tiers.
    void ShowNewTier(const Shared::FightClubTierDataModel* tier);
    void ResetArenaResultPoint() { _isOkButtonPressed = false; }

    // Called by its clip while the points change.
    void AnimEventShowPreviousLadderPoint();
    void AnimEventShowCurrentLadderPoint();

private:
    Ref<Text> _previousLadderPointText, _currentLadderPointText, _upText, _downText;
    Ref<Button> _okButton;
    Ref<SceneObject> _panel, _tier;
    Ref<Image> _badge;
    Ref<LocalizationObject> _tierText;
    Inject<IconManager> _iconManager;
    int _previousLadderPoint = 0, _currentLadderPoint = 0;
    bool _isOkButtonPressed = false;
};

// Holds what fades in and out of a screen: it tells when the screen has come, and shows the city once it has gone.
class ArenaMenuAnimHandler : public BaseUiHandler, public IInitializable {
    COMPONENT(ArenaMenuAnimHandler, BaseUiHandler)
public:
    void Initialize() override {}
    void HideParent() override;
    // Runs once, at the end of the frame in which the screen is there.
    void SetFadeInCallback(Callback<> action);

    // Called by its clip.
    void OnStartFadeIn() { _isCompleteFadeIn = false; }
    void OnCompleteFadeIn() { _isCompleteFadeIn = true; }

private:
    Routine WaitForFadeIn();

    Callback<> _fadeInAction;
    bool _isCompleteFadeIn = false;
    Inject<MainMenuController> _mainMenuController;
};

}  // namespace ZVK
