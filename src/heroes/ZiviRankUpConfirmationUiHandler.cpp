#include "heroes/ZiviRankUpConfirmationUiHandler.h"

#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"
#include "foundation/WhileShown.h"
#include "heroes/LevelUpDataManager.h"
#include "heroes/SkillViews.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(ZiviRankUpConfirmationUiHandler,
    FIELDS(_headings, _currentLevelStatTexts, _nextRankCapStatTexts, _skillUnlockContainer, _skill, _rankUpButton,
        _cancelButton, _closePopupFull),
    EVENTS())

void ZiviRankUpConfirmationUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    _rankUpButton->Clicked.Add(On([this] {
        _onYesButtonAction.RunOnce(On([this] {
            if (IsActiveAndEnabled()) FadeOut();
        }));
    }));
    _cancelButton->Clicked.Add(On([this] { FadeOut(); }));
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] {
        if (!_playerHeroes->HeroFrontDetails.Contains(_rosterId)) FadeOut();
    });
    _closePopupFull->Clicked.Add(On([this] { Cancel(); }));
}

void ZiviRankUpConfirmationUiHandler::ShowZiviRankUpConfirmation(
    const Hero::HeroFrontDetail& hero, Callback<Callback<>> onYes) {
    Show();
    _rosterId = hero.RosterId;
    _onYesButtonAction = std::move(onYes);
    // Neither counts what the hero wears.
    int rank = hero.Rank() + 1;
    SetTexts(_currentLevelStatTexts, *_headings[0], *_builder->Build(hero.HeroId(), hero.Level(), hero.Rank()));
    SetTexts(_nextRankCapStatTexts, *_headings[1],
        *_builder->Build(hero.HeroId(), std::max(_costs->LevelLimit(rank), hero.Level()), rank));

    int next = hero.GetNextSkillIndexToUnlock();
    _skillUnlockContainer->SetActive(next >= 0);
    if (next >= 0) _skill->Show(*hero.SkillFrontDataList[static_cast<size_t>(next)], true, 0);
}

void ZiviRankUpConfirmationUiHandler::SetTexts(
    const StatTextList& texts, LocalizationObject& heading, const Hero::HeroFrontDetail& hero) {
    heading.SetTagValue("[level]", std::to_string(hero.Level()));
    const auto& stats = hero.PrimaryStat();
    int values[] = {hero.GetRating(), hero.Level(), stats.Health, stats.Attack, stats.Defense, stats.Speed};
    for (size_t i = 0; i < std::min(texts.size(), std::size(values)); ++i)
        texts[i]->SetValue(std::to_string(values[i]));
}

}  // namespace ZVK
