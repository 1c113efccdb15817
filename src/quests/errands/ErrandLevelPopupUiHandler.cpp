#include "quests/errands/ErrandLevelPopupUiHandler.h"

#include "data/errands/ErrandDataManager.h"
#include "data/player/PlayerDataManager.h"
#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"
#include "quests/errands/ErrandRules.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(ErrandLevelPopupUiHandler,
    FIELDS(_headerText, _goalLabelText, _current, _next, _max, _progressionSlider, _progressionText, _normalUI,
        _maxLevelUI, _okButton, _closePopupFullButton),
    EVENTS())

void ErrandLevelPopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _okButton->Clicked.Add(On([this] { FadeOut(); }));
    _closePopupFullButton->Clicked.Add(On([this] { Cancel(); }));
}

void ErrandLevelPopupUiHandler::OnEnable() {
    const Shared::PlayerErrand& errands = _player->Player().Errand;
    int highest = static_cast<int>(_errands->ErrandAvailabilityList().size());
    bool isHighest = errands.Level >= highest;
    _headerText->SetTagValue("[currentLevel]", std::to_string(errands.Level));
    _headerText->SetStringID(isHighest ? "HEADER_ERRAND_LEVEL_MAX" : "HEADER_ERRAND_LEVEL");
    _normalUI->SetActive(!isHighest);
    _maxLevelUI->SetActive(isHighest);
    ShowTiers(_current, errands.Level);
    ShowTiers(_next, errands.Level + 1);
    ShowTiers(_max, highest);

    const Shared::ErrandLevelUpRequirement* next = _errands->GetErrandLevelupRequirement(errands.Level + 1);
    int needed = next ? next->Solo : 0;
    _progressionText->SetValue(Format("{0}/{1}", errands.ErrandCompleted, needed));
    _progressionSlider->SetValue(needed ? static_cast<float>(errands.ErrandCompleted) / static_cast<float>(needed) : 0);
    _goalLabelText->SetTagValue("[requiredCompleteErrands]", std::to_string(needed));
}

void ErrandLevelPopupUiHandler::ShowTiers(const Tiers& tiers, int level) {
    tiers.Level->SetTagValue("[currentLevel]", std::to_string(level));
    const auto& offers = _errands->ErrandAvailabilityList();
    auto offer = std::ranges::find(offers, level, &Shared::ErrandAvailability::Level);
    std::string lines;
    if (offer != offers.end())
        for (const auto& [tier, share] : offer->TierSpecification) lines += (lines.empty() ? "" : "\n") + Stars(tier);
    tiers.Stars->SetValue(lines);
}

}  // namespace ZVK
