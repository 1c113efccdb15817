#pragma once

#include "engine/Container.h"

namespace ZVK {
class PlayerDataManager;
struct ReportRequestManager;
}  // namespace ZVK

namespace ZVK::Battle {

struct IBattleDataManager;

// Tells the server of a battle that the screen had to force to its end.
class BattleReporter : public Engine::Service {
public:
    virtual void Report();

private:
    Engine::Inject<PlayerDataManager> _playerDataManager;
    Engine::Inject<ReportRequestManager> _requestManager;
    Engine::Inject<IBattleDataManager> _battleDataManager;
};

}  // namespace ZVK::Battle
