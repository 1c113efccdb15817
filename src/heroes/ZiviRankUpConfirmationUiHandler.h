#pragma once

#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
}  // namespace Engine

namespace ZVK {

class AscensionStatsView;
class LevelUpDataManager;
class PlayerHeroes;
class SkillSlotView;

namespace Hero {
class FrontDetailBuilder;
class HeroFrontDetail;
}  // namespace Hero

// Asks before a hero rises in rank, and shows what it leads to: its stats now and at the next rank's last level, and
// the skill that comes with it.
class ZiviRankUpConfirmationUiHandler : public BasePopupUiHandler {
    COMPONENT(ZiviRankUpConfirmationUiHandler, BasePopupUiHandler)
public:
    // Yes is handed what closes the popup.
    void ShowZiviRankUpConfirmation(const Hero::HeroFrontDetail& hero, Callback<Callback<>> onYes);

protected:
    void OnCreate() override;

private:
    Ref<AscensionStatsView> _stats;
    Ref<SceneObject> _skillUnlockContainer;
    Ref<SkillSlotView> _skill;
    Ref<Button> _rankUpButton, _cancelButton, _closePopupFull;

    Inject<Hero::FrontDetailBuilder> _builder;
    Inject<LevelUpDataManager> _costs;
    Inject<PlayerHeroes> _playerHeroes;
    std::string _rosterId;
    Callback<Callback<>> _onYesButtonAction;
};

}  // namespace ZVK
