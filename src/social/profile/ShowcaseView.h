#pragma once

#include "engine/widgets/Rows.h"

#include <memory>
#include <vector>

namespace ZVK {

using namespace Engine;

class PlayerDataManager;
class PlayerHeroes;
class SignalManager;
class ZiviListView;

namespace Shared {
struct HeroRosterData;
}  // namespace Shared

// The six heroes on the player's card.
class ShowcaseView : public Component {
    COMPONENT(ShowcaseView, Component)
public:
    static constexpr size_t Places = 6;

    void RenderPrimeZivi();
    // Those that the player chose, as far as they are still there; the first ones of all until six were chosen.
    static std::vector<std::shared_ptr<Shared::HeroRosterData>> HeroesToShow(
        const PlayerDataManager& player, PlayerHeroes& owned);

protected:
    void OnDestroy() override;

private:
    Rows<ZiviListView> _cards;
    int _loading = 0;  // pictures on their way
    Inject<PlayerDataManager> _player;
    Inject<PlayerHeroes> _playerHeroes;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
