#pragma once

#include "foundation/BaseUiHandler.h"

#include <vector>

namespace Engine {
class Button;
class LongList;
class ParticleSystem;
class Text;
class Tweens;
}  // namespace Engine

namespace ZVK {

// Asks a question over the sample screen. The answer is given once.
class SamplePopup : public BasePopupUiHandler {
    COMPONENT(SamplePopup, BasePopupUiHandler)
public:
    void Ask(Callback<> onYes);

protected:
    void OnCreate() override;

private:
    Ref<Button> _yesButton, _noButton;
    Callback<> _onYes;
};

// The example of docs/add-a-screen.md: a thousand lanterns to light, with a little of everything that a screen needs.
class SampleScreen : public BaseScreenUiHandler {
    COMPONENT(SampleScreen, BaseScreenUiHandler)
public:
    void OnBackButtonPressed() override;

protected:
    void OnCreate() override;

private:
    void ShowRow(SceneObject& row, size_t index);
    void Light(size_t index);
    void PutAllOut();

    Ref<Text> _count;
    Ref<LongList> _lanterns;
    Ref<SceneObject> _hero;
    Ref<ParticleSystem> _sparks;
    Ref<Button> _putOutButton;
    Ref<SamplePopup> _question;

    Inject<Tweens> _tweens;
    std::vector<uint8_t> _isLit = std::vector<uint8_t>(1000);
};

}  // namespace ZVK
