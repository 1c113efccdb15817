#include "social/profile/ShowcaseView.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "foundation/LoadingSignals.h"
#include "views/ZiviListView.h"

namespace ZVK {

DEFINE_COMPONENT(ShowcaseView, FIELDS(_cards), EVENTS())

std::vector<std::shared_ptr<Shared::HeroRosterData>> ShowcaseView::HeroesToShow(
    const PlayerDataManager& player, PlayerHeroes& owned) {
    std::vector<std::shared_ptr<Shared::HeroRosterData>> heroes;
    const auto& chosen = player.Player().PlayerInfo.PrimeZivi;
    if (chosen.size() == Places)
        for (const std::string& rosterId : chosen)
            if (auto hero = owned.HeroRosterDictionary.Find(rosterId)) heroes.push_back(*hero);
    if (!heroes.empty()) return heroes;
    heroes = owned.HeroRosters();
    if (heroes.size() > Places) heroes.resize(Places);
    return heroes;
}

void ShowcaseView::RenderPrimeZivi() {
    _playerHeroes->SortZivi();  // as other screens do: it shall always be the same six
    auto heroes = HeroesToShow(*_player, *_playerHeroes);
    _cards.Show(heroes.size(), [&](ZiviListView& card, size_t place) {
        ++_loading;
        _signalManager->Fire(LoadAssetStartSignal());
        card.Init(*heroes[place], {}, On([this] {
            --_loading;
            _signalManager->Fire(LoadAssetEndSignal());
        }));
    });
}

void ShowcaseView::OnDestroy() {
    for (; _loading > 0; --_loading) _signalManager->Fire(LoadAssetEndSignal());
}

}  // namespace ZVK
