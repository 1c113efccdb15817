#include "views/AmountPicker.h"

#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/ActivitySignals.h"
#include "foundation/IAudioManager.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(AmountPicker,
    FIELDS(_plusAmount, _minusAmount, _plusTenAmount, _minusTenAmount, _playerAmount, _pattern, _plusActivity),
    EVENTS())

void AmountPicker::OnCreate() {
    _plusAmount->Clicked.Add(On([this] {
        Add(1);
        if (!_plusActivity.empty()) _signalManager->Fire(ButtonClickedSignal(_plusActivity));
    }));
    _minusAmount->Clicked.Add(On([this] { Add(-1); }));
    _plusTenAmount->Clicked.Add(On([this] { Add(10); }));
    _minusTenAmount->Clicked.Add(On([this] { Add(-10); }));
}

void AmountPicker::Begin(int most, int amount) {
    _amount = std::min(amount, most);
    _most = most;
    Refresh();
}

void AmountPicker::Add(int count) {
    if (_audioManager) _audioManager->PlaySfx(count > 0 ? "SFX_ButtonAmountUp" : "SFX_ButtonAmountDown");
    _amount = std::clamp(_amount + count, 0, _most);
    Refresh();
    Changed();
}

void AmountPicker::Refresh() {
    _playerAmount->SetValue(Format(_pattern, _amount, _most));
    for (const auto& button : {_plusAmount, _plusTenAmount}) button->SetInteractable(_amount < _most);
    for (const auto& button : {_minusAmount, _minusTenAmount}) button->SetInteractable(_amount > 0);
}

}  // namespace ZVK
