#include "battle/view/BattleBackgroundManager.h"

#include "battle/BattleVisuals.h"
#include "battle/view/PositionMarker.h"
#include "bundles/AssetBundleConstant.h"
#include "bundles/AssetBundleLoader.h"
#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/Screen.h"
#include "foundation/StringExtensions.h"

#include <algorithm>

namespace ZVK::Battle {

void BattleBackgroundManager::InitBattleBackground(const BattleBackgroundInfo& backgroundInfo) {
    FillScreen(_field->Object().Find("Stage"));
    if (!_bundles->IS_INITIALIZED()) return;
    _loader->AddChild(&_field->Object(),
        Format(AssetBundleConstant::BattleStage, backgroundInfo.BackgroundNo, ToLower(backgroundInfo.BackgroundName)),
        Format("Stage_{0}_{1}", backgroundInfo.BackgroundNo, backgroundInfo.BackgroundName),
        On(&BattleBackgroundManager::SetUp));
}

void BattleBackgroundManager::InitBattleBackground(const std::string& layout) {
    if (layout.empty()) return Log::Error("The given background template is null");
    SetUp(_layouts->Build(layout, _field->Object()));
}

void BattleBackgroundManager::SetUp(SceneObject* background) {
    if (!background) return;
    if (!_currentBackground) _currentBackground = _field->Object().Find("Stage");  // the scene's own
    if (_currentBackground == background) return;
    if (_currentBackground) _currentBackground->Destroy();
    _currentBackground = background;
    background->SetWorldPosition({});
    background->SetActive(true);
    FillScreen(background);
}

void BattleBackgroundManager::FillScreen(SceneObject* background) {
    SceneObject* landscape = background ? background->Find("Landscape") : nullptr;
    if (!landscape || _landscape == landscape) return;
    _landscape = landscape;
    _growth = 1;
    Tick();
}

void BattleBackgroundManager::Tick() {
    Vector2 size = _screen->Size();
    float growth = std::max({1.f, size.X / Screen::Design.X, size.Y / Screen::Design.Y});
    if (!_landscape || growth == _growth) return;
    _landscape->SetScale(_landscape->Scale() * (growth / _growth));
    _growth = growth;
}

}  // namespace ZVK::Battle
