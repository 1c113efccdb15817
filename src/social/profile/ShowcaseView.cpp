#include "social/profile/ShowcaseView.h"

#include "data/player/PlayerDataManager.h"
#include "data/player/PlayerHeroes.h"
#include "engine/Layouts.h"
#include "foundation/LoadingSignals.h"
#include "views/ZiviListView.h"

namespace ZVK {

DEFINE_COMPONENT(ShowcaseView, FIELDS(_card), EVENTS())

std::vector<std::shared_ptr<Shared::HeroRosterData>> ShowcaseView::HeroesToShow(const PlayerDataManager& player,
    PlayerHeroes& owned) {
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
    auto heroes = HeroesToShow(*_player, *_playerHeroes);
    while (_cards.size() < heroes.size()) _cards.push_back(_layouts->Copy(*_card, Object()));
    for (size_t i = 0; i < _cards.size(); ++i) {
        _cards[i]->Object().SetActive(i < heroes.size());
        if (i >= heroes.size()) continue;
        _signalManager->Fire(LoadAssetStartSignal());
        _cards[i]->Init(*heroes[i], {}, {this, [this] { _signalManager->Fire(LoadAssetEndSignal()); }});
    }
}

}  // namespace ZVK
