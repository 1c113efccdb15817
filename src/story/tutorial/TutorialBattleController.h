#pragma once

#include "story/tutorial/TutorialController.h"

namespace Engine {
class Scenes;
}  // namespace Engine

namespace ZVK {

namespace Battle {
class BattleUiHandler;
struct IBattleManager;
}  // namespace Battle

// Puts the lessons to work in a battle: it begins the one that is due, and comforts the player after the first defeat
// in the intro. The defeat screen's ways to grow stronger open with their lessons.
class TutorialBattleController : public TutorialController, public IInitializable {
public:
    void Initialize() override;

private:
    void CheckLockMenu();
    void PlayHiddenTutorial();

    Inject<Battle::BattleUiHandler> _battleUi;
    Inject<Battle::IBattleManager> _battleManager;
    Inject<Scenes> _scenes;
};

}  // namespace ZVK
