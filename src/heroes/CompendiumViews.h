#pragma once

#include "engine/Component.h"
#include "foundation/SignalManager.h"

namespace Engine {
class Layouts;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class ChronicleDataManager;
class ChronicleMarks;
class CompendiumUiHandler;
class IconManager;
class PlayerHeroes;
class StarView;
class ZiviListView;

namespace Hero {
class HeroDataLibrary;
struct HeroFrontData;
}  // namespace Hero

// Says on a card whether the hero has a chronicle, and whether the player has read it.
class CompendiumChronicleMark : public Component {
    COMPONENT(CompendiumChronicleMark, Component)
public:
    void Show(std::string_view heroId);

private:
    Ref<SceneObject> _hasChronicle, _isCompleted, _isNew;

    Inject<ChronicleDataManager> _chronicles;
    Inject<ChronicleMarks> _marks;
};

// All heroes of one rarity have their cards.
struct CompendiumViewLoadedSignal : ISignal {};

// All heroes of one rarity.
class CompendiumZiviContainerView : public Component {
    COMPONENT(CompendiumZiviContainerView, Component)
public:
    void SetView(int rarity, const std::vector<const Hero::HeroFrontData*>& heroes);
    // Lights those whom the player has ever had.
    void OpenHeroes();

private:
    std::vector<Ref<StarView>> _stars;
    Ref<ZiviListView> _card;
    Ref<SceneObject> _tray;

    Inject<CompendiumUiHandler> _page;
    Inject<IconManager> _iconManager;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<SignalManager> _signalManager;
    Inject<Layouts> _layouts;
    std::vector<Ref<ZiviListView>> _heroes;
};

// The compendium's page of the heroes' tab: everybody who can be collected, the rarest first.
class CompendiumListView : public Component {
    COMPONENT(CompendiumListView, Component)
protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Build();
    void OpenHeroes();

    Ref<Text> _compendiumZiviCount;
    Ref<CompendiumZiviContainerView> _container;
    Ref<SceneObject> _tray;

    Inject<CompendiumUiHandler> _page;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<SignalManager> _signalManager;
    Inject<Layouts> _layouts;
    std::vector<Ref<CompendiumZiviContainerView>> _containers;
};

}  // namespace ZVK
