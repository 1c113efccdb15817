#pragma once

#include "engine/Component.h"

#include <functional>
#include <memory>
#include <vector>

namespace Engine {
class LongList;
class ProgressBar;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class LabyrinthDataManager;
class PlayerHeroes;
class SignalManager;
class ZiviListView;
struct IHeroFrontLibrary;
namespace Shared {
struct HeroRosterData;
}

// A hero's card, with what is left of its health and energy.
class LabyrinthHeroView : public Component {
    COMPONENT(LabyrinthHeroView, Component)
public:
    void Show(const Shared::HeroRosterData& hero, float healthRatio, float energyRatio);

private:
    Ref<ZiviListView> _card;
    Ref<ProgressBar> _health, _energy;
};

// The player's heroes, as they are on this run.
class LabyrinthHeroList : public Component {
    COMPONENT(LabyrinthHeroList, Component)
public:
    using Heroes = std::vector<std::shared_ptr<Shared::HeroRosterData>>;
    // Those whose health and energy suit; in the roster's order, or the strongest first.
    void Show(std::function<bool(float healthRatio, float energyRatio)> suits, bool isSorted = false);
    bool IsEmpty() const { return _heroes.empty(); }
    void ScrollToTop();

protected:
    void OnCreate() override;

private:
    void Fill();
    void Fill(SceneObject& row, size_t place);

    Ref<LongList> _rows;
    Optional<SceneObject> _nobody;  // shown instead of them
    Heroes _heroes;
    std::function<bool(float, float)> _suits;
    bool _isSorted = false;
    Inject<SignalManager> _signalManager;
    Inject<LabyrinthDataManager> _labyrinthData;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<IHeroFrontLibrary> _heroDataLibrary;
};

}  // namespace ZVK
