#pragma once

#include "engine/Component.h"

namespace Engine {
class Layouts;
}
namespace ZVK {
class AssetBundleLoader;
class AssetBundleManager;
}  // namespace ZVK

namespace ZVK::Battle {

using namespace Engine;

class PositionMarker;
struct BattleBackgroundInfo;

// The place where the battle is fought, behind everything else.
class BattleBackgroundManager : public Service {
public:
    void InitBattleBackground(const BattleBackgroundInfo& backgroundInfo);
    void InitBattleBackground(const std::string& layout);

private:
    void SetUp(SceneObject* background);

    Inject<AssetBundleLoader> _loader;
    Inject<AssetBundleManager> _bundles;
    Inject<PositionMarker> _field;
    Inject<Layouts> _layouts;
    Ref<SceneObject> _currentBackground;
};

}  // namespace ZVK::Battle
