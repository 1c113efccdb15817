#include "heroes/ZiviRankUpConfirmationUiHandler.h"

#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerHeroes.h"
#include "engine/widgets/Button.h"
#include "foundation/WhileShown.h"
#include "heroes/AscensionPopups.h"
#include "heroes/LevelUpDataManager.h"
#include "heroes/SkillViews.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(ZiviRankUpConfirmationUiHandler,
    FIELDS(_stats, _skillUnlockContainer, _skill, _rankUpButton, _cancelButton, _closePopupFull), EVENTS())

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
    _stats->Show(*_builder->Build(hero.HeroId(), hero.Level(), hero.Rank()),
        *_builder->Build(hero.HeroId(), std::max(_costs->LevelLimit(rank), hero.Level()), rank));

    int next = hero.GetNextSkillIndexToUnlock();
    _skillUnlockContainer->SetActive(next >= 0);
    if (next >= 0) _skill->Show(*hero.SkillFrontDataList[static_cast<size_t>(next)], true, 0);
}

}  // namespace ZVK
