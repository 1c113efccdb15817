#include "hub/FeatureMenus.h"

#include "data/player/PlayerDataManager.h"
#include "engine/widgets/Button.h"
#include "foundation/PopupSignals.h"
#include "hub/HubFeatures.h"
#include "hub/MainMenuController.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(FeatureMenuUiHandler, FIELDS(_entries), EVENTS())
DEFINE_COMPONENT(CityMenuUiHandler, FIELDS(), EVENTS())
DEFINE_COMPONENT(BaseMenuUiHandler, FIELDS(), EVENTS())

void FeatureMenuUiHandler::OnCreate() {
    for (size_t i = 0; i < _entries.size(); ++i)
        _entries[i]->Button().Clicked.Add({this, [this, i] { Press(Entries()[i], _entries[i]->IsLocked()); }});
}

void FeatureMenuUiHandler::Press(const Entry& entry, bool isLocked) {
    if (isLocked)
        _signalManager->Fire(ShowLockedFeaturePopupSignal(entry.Lock));
    else
        Enter(entry);
}

void FeatureMenuUiHandler::Enter(const Entry& entry, Ref<BaseUiHandler> leaving) {
    if (entry.Menu == SubMenu::None)
        _features->Open(entry.Feature);
    else
        _controller->ShowSubMenu(entry.Menu, entry.Menu != SubMenu::Labyrinth, leaving);
}

bool FeatureMenuUiHandler::IsLocked(SubMenu menu) const {
    auto found = std::ranges::find(Entries(), menu, &Entry::Menu);
    return found != Entries().end() && _entries[static_cast<size_t>(found - Entries().begin())]->IsLocked();
}

void FeatureMenuUiHandler::SetLocked(TutorialMenuLock lock, bool isLocked) {
    for (size_t i = 0; i < _entries.size(); ++i)
        if (Entries()[i].Lock == lock) _entries[i]->SetLocked(isLocked);
}

void FeatureMenuUiHandler::GetNotification(Callback<bool> footerBadge) {
    if (footerBadge) _footerBadge = std::move(footerBadge);
    struct Count {
        size_t Waiting;
        bool IsAny = false;
    };
    auto count = std::make_shared<Count>(_entries.size());
    for (size_t i = 0; i < _entries.size(); ++i) {
        Callback<int> show{this, [this, i, count](int waiting) {
            _entries[i]->SetNotification(waiting);
            count->IsAny |= waiting > 0;
            if (--count->Waiting == 0) _footerBadge(count->IsAny);
        }};
        const Entry& entry = Entries()[i];
        bool isThere = _features->Find(entry.Feature) != nullptr;
        _entries[i]->SetLit(isThere);
        if (_entries[i]->IsLocked() || !isThere)
            show(0);
        else if (HasBadge(entry))
            show(1);
        else
            _features->GetNotification(entry.Feature, show);
    }
}

std::span<const FeatureMenuUiHandler::Entry> CityMenuUiHandler::Entries() const {
    static constexpr Entry entries[] = {
        {SubMenu::Errand, HubFeature::Errand, TutorialMenuLock::ERRAND},
        {SubMenu::Labyrinth, HubFeature::Labyrinth, TutorialMenuLock::LABYRINTH},
        {SubMenu::FightClub, HubFeature::FightClub, TutorialMenuLock::ARENA},
        {SubMenu::None, HubFeature::EventSelection, TutorialMenuLock::TOWER},
        {SubMenu::Store, HubFeature::Store, TutorialMenuLock::GENERALSTORE},
    };
    return entries;
}

void CityMenuUiHandler::Press(const Entry& entry, bool isLocked) {
    _signalManager->Fire(ButtonClickedSignal("city_errand_enter"));  // whichever it is
    if (isLocked || entry.Menu == SubMenu::None || entry.Menu == SubMenu::Labyrinth)
        FeatureMenuUiHandler::Press(entry, isLocked);
    else
        Enter(entry, this);
    if (entry.Menu == SubMenu::FightClub) _signalManager->Fire(ButtonClickedSignal("city_arena_button"));
}

std::span<const FeatureMenuUiHandler::Entry> BaseMenuUiHandler::Entries() const {
    static constexpr Entry entries[] = {
        {SubMenu::Gacha, HubFeature::Gacha, TutorialMenuLock::NONE},
        {SubMenu::Ascension, HubFeature::Ascension, TutorialMenuLock::ASCENSION},
        {SubMenu::Blacksmith, HubFeature::Blacksmith, TutorialMenuLock::BLACKSMITH},
        {SubMenu::None, HubFeature::Altar, TutorialMenuLock::NONE},
        {SubMenu::LendZivi, HubFeature::LendZivi, TutorialMenuLock::FRIENDS},
    };
    return entries;
}

bool BaseMenuUiHandler::HasBadge(const Entry& entry) const {
    constexpr float SpiritForSummon = 100;
    return entry.Menu == SubMenu::Gacha && _player->Player().SpiritPoint >= SpiritForSummon;
}

}  // namespace ZVK
