#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class ProgressBar;
class Text;
}  // namespace Engine

namespace ZVK {

class ErrandDataManager;
class LocalizationObject;
class PlayerDataManager;

// The player's errand level: how far the next one is, and which errands come with it.
class ErrandLevelPopupUiHandler : public BasePopupUiHandler {
    COMPONENT(ErrandLevelPopupUiHandler, BasePopupUiHandler)
protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    // A level, and the stars of its errands line by line.
    struct Tiers {
        Ref<LocalizationObject> Level;
        Ref<Text> Stars;
        RECORD(Tiers, Level, Stars)
    };
    void ShowTiers(const Tiers& tiers, int level);

    Ref<LocalizationObject> _headerText, _goalLabelText;
    Tiers _current, _next, _max;
    Ref<ProgressBar> _progressionSlider;
    Ref<Text> _progressionText;
    Ref<SceneObject> _normalUI, _maxLevelUI;
    Ref<Button> _okButton, _closePopupFullButton;

    Inject<ErrandDataManager> _errands;
    Inject<PlayerDataManager> _player;
};

}  // namespace ZVK
