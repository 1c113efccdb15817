#pragma once

#include "engine/Component.h"

namespace Engine {
class Layouts;
class Screen;
}  // namespace Engine
namespace ZVK {
class AssetBundleLoader;
class AssetBundleManager;
}  // namespace ZVK

namespace ZVK::Battle {

using namespace Engine;

class PositionMarker;
struct BattleBackgroundInfo;

// The place where the battle is fought, behind everything else.
class BattleBackgroundManager : public Service, public ITickable {
public:
    void InitBattleBackground(const BattleBackgroundInfo& backgroundInfo);
    void InitBattleBackground(const std::string& layout);
    SceneObject* Landscape() const { return _landscape.get(); }  // null when there is none
    void Tick() override;

private:
    void SetUp(SceneObject* background);
    // Where the screen is wider or taller than what they were painted for, landscapes grow, also during the battle.
    void FillScreen(SceneObject* background);

    Inject<AssetBundleLoader> _loader;
    Inject<AssetBundleManager> _bundles;
    Inject<PositionMarker> _field;
    Inject<Layouts> _layouts;
    Inject<Screen> _screen;
    Ref<SceneObject> _currentBackground, _landscape;
    float _growth = 1;  // of the landscape
};

}  // namespace ZVK::Battle
