#include "heroes/mudra/MudraViews.h"

#include "data/heroes/HeroFrontDetail.h"
#include "data/mudras/Mudras.h"
#include "data/player/PlayerDataManager.h"
#include "engine/widgets/Text.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/RecordTexts.h"
#include "foundation/StringExtensions.h"
#include "foundation/WhileShown.h"
#include "views/StatIcon.h"

#include <cstdlib>

namespace ZVK {

using namespace Shared;

// ---- The price

DEFINE_COMPONENT(MudraCostView, FIELDS(_gold, _soul, _seal), EVENTS())

void MudraCostView::OnCreate() {
    WhileShown<PlayerDataUpdatedSignal>(*_signalManager, this, [this] { SetCost(_cost); });
    WhileShown<PlayerRewardAddedSignal>(*_signalManager, this, [this] { SetCost(_cost); });
}

void MudraCostView::SetCost(const RewardDataModel* cost) {
    _cost = cost;
    auto show = [&](Price& price, CurrencyType type) {
        int needed = 0;
        if (cost)
            for (const auto& item : cost->Rewards)
                if (auto currency = dynamic_cast<const CurrencyRewardItem*>(item.get());
                    currency && currency->Type == type)
                    needed = std::abs(currency->Amount);
        int owned = _player->GetCurrency(type);
        std::string text = ToCurrency(owned);
        if (owned < needed) text = "<color=#da5136>" + text + "</color>";
        price.Amount->SetValue(text + "/" + ToCurrency(needed));
        price.Row->SetActive(needed > 0);
    };
    show(_gold, CurrencyType::Gold);
    show(_soul, CurrencyType::Soul);
    show(_seal, CurrencyType::Seal);
}

// ---- The bonuses

DEFINE_COMPONENT(MudraStatsView, FIELDS(_rows), EVENTS())

void MudraStatsView::Show(const PlayerMudraModel& mudra, Next next) {
    auto now = Item::ToBattleStatsList(mudra), then = Item::ToBattleStatsList(mudra, 1);
    for (size_t i = 0; i < _rows.size(); ++i) {
        const Row& row = _rows[i];
        row.Line->SetActive(i < now.size());
        if (i >= now.size()) continue;
        row.Icon->Show(now[i].StatType);
        row.Name->SetValue(GetEquipmentStatusText(now[i].StatType));
        bool hasNext = next != Next::None;
        row.Now->SetValue(hasNext ? now[i].GetValueAsString() : "");
        row.Arrow->SetActive(hasNext);
        row.Then->SetValue(next == Next::Rolled ? "???" : (hasNext ? then : now)[i].GetValueAsString());
    }
}

// ---- For analytics

std::string DescribeHero(const Hero::HeroFrontDetail& hero) {
    return ToLower(hero.HeroName() + std::to_string(hero.Rarity()));
}

std::string DescribeStats(const PlayerMudraModel& mudra) {
    std::string text;
    if (auto rolled = Item::GetState<PlayerMudraStatusSlotState>(mudra))
        for (const auto& slot : rolled->Slots) {
            text += NameOf(slot->Status);
            if (dynamic_cast<const MudraStatusSlotPercent*>(slot.get())) text += "%";
        }
    return ToLower(text);
}

}  // namespace ZVK
