#pragma once

#include "engine/Component.h"

namespace Engine {
class Button;
class ProgressBar;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

// Base of what is done bit by bit and then claimed: how far the player is, on paper as soon as it is done.
class ProgressView : public Component {
    COMPONENT(ProgressView, Component)
public:
    Button& ClaimButton() const { return *_claimButton; }

protected:
    enum class State { Running, Reached, Claimed };
    // `from` is where the bar begins.
    void Show(
        State state, const std::string& description, int achieved, int amount, std::string_view format, int from = 0);

private:
    Ref<Text> _description, _progressText;
    std::string _reachedDescriptionStyle, _reachedProgressStyle;
    Ref<ProgressBar> _progress;
    Ref<Button> _claimButton;
    std::vector<Ref<SceneObject>> _whenRunning, _whenReached, _whenClaimed;
};

}  // namespace ZVK
