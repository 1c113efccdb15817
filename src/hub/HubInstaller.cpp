#include "hub/HubInstaller.h"

#include "battle/view/BattleInstaller.h"
#include "quests/events/EventEntrances.h"
#include "store/gifts/GiftManager.h"
#include "hub/HubFeatures.h"
#include "hub/TutorialMenuController.h"

namespace ZVK {

void InstallMain(Container& container) {
    container.Bind<HubFeatures>();
    container.Bind<EventEntrances>();
    container.Bind<GiftManager>();
    container.Bind<TutorialMenuController>();
    Battle::InstallMiniBattle(container);
}

}  // namespace ZVK
