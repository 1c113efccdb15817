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

// The example of docs/add-a-screen.md: a thousand lanterns to light, with a little of everything that a screen needs.
class SampleScreen : public BaseScreenUiHandler {
    COMPONENT(SampleScreen, BaseScreenUiHandler)
protected:
    void OnCreate() override;

private:
    void ShowRow(SceneObject& row, size_t index);
    void Light(size_t index);
    void AskToPutOut();
    void PutAllOut();

    Ref<Text> _count;
    Ref<LongList> _lanterns;
    Ref<SceneObject> _hero;
    Ref<ParticleSystem> _sparks;
    Ref<Button> _backButton, _putOutButton;

    Inject<Tweens> _tweens;
    std::vector<uint8_t> _isLit = std::vector<uint8_t>(1000);
};

}  // namespace ZVK
