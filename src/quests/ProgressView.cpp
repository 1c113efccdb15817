#include "quests/ProgressView.h"

#include "engine/Format.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(ProgressView,
    FIELDS(_description, _progressText, _reachedDescriptionStyle, _reachedProgressStyle, _progress, _claimButton,
        _whenRunning, _whenReached, _whenClaimed),
    EVENTS())

void ProgressView::Show(
    State state, const std::string& description, int achieved, int amount, std::string_view format, int from) {
    achieved = std::min(achieved, amount);
    _description->SetValue(description);
    const bool isLong = amount >= 10'000;
    auto write = [isLong](int number) { return isLong ? ToCurrency(number) : std::to_string(number); };
    _progressText->SetValue(Format(format, write(achieved), write(amount)));
    _progress->SetValue(static_cast<float>(achieved - from) / static_cast<float>(amount - from));

    bool isReached = state == State::Reached;
    _description->SetStyleInstead(isReached ? _reachedDescriptionStyle : "");
    _progressText->SetStyleInstead(isReached ? _reachedProgressStyle : "");
    for (const auto& part : _whenRunning) part->SetActive(state == State::Running);
    for (const auto& part : _whenReached) part->SetActive(isReached);
    for (const auto& part : _whenClaimed) part->SetActive(state == State::Claimed);
}

}  // namespace ZVK
