#pragma once

#include "engine/Component.h"

namespace Engine {
class Button;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class IAudioManager;
class SignalManager;

// Asks how many: its buttons add or take one or ten, from none up to the most there can be. Its layout is
// "items/amount-picker".
class AmountPicker : public Component {
    COMPONENT(AmountPicker, Component)
public:
    Event<> Changed;  // by the player

    void Begin(int most, int amount = 0);
    int Amount() const { return _amount; }
    int Most() const { return _most; }

protected:
    void OnCreate() override;

private:
    void Add(int count);
    void Refresh();

    Ref<Button> _plusAmount, _minusAmount, _plusTenAmount, _minusTenAmount;
    Ref<Text> _playerAmount;
    std::string _pattern = "<color=#FFB140>{0}</color>/{1}";
    std::string _plusActivity;  // told with every one more
    Inject<SignalManager> _signalManager;
    Inject<IAudioManager, Maybe> _audioManager;
    int _amount = 0, _most = 0;
};

}  // namespace ZVK
