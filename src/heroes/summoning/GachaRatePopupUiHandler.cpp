#include "heroes/summoning/GachaRatePopupUiHandler.h"

#include "engine/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/LongList.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "foundation/DeviceCulture.h"
#include "foundation/LocalizationObject.h"
#include "heroes/summoning/SummoningExtensions.h"

namespace ZVK {

using namespace Shared;

DEFINE_COMPONENT(GachaRatePopupUiHandler,
    FIELDS(_gachaTitle, _gachaTitleLocalized, _gachaDescription, _starRates, _starContainers, _heroes, _scroll,
        _missing, _close),
    EVENTS())

void GachaRatePopupUiHandler::OnCreate() {
    BasePopupUiHandler::OnCreate();
    for (const auto& close : _close) close->Clicked.Add(On([this] { Cancel(); }));
    _heroes->SetFill(On([this](SceneObject& row, size_t place) {
        const HttpRequest::HeroRate& hero = _rates[place];
        row.Find("Name")->Get<Text>()->SetValue(
            Format("{0} {1}<sprite={2}>", hero.HeroName, hero.Rarity, hero.Rarity > 5 ? "star-rose" : "star"));
        row.Find("Rate")->Get<Text>()->SetValue(InDeviceCulture(Format("{0:.3f}%", hero.Rate * 100)));
    }));
}

void GachaRatePopupUiHandler::Display(const SummonDataModel& summon, const HttpRequest::GetSummonRateResponse& reply) {
    _summonId = summon.SummonId;
    _rates = reply.Rates;
    auto filter = GetSummonPipeline<RarityFilter>(summon);
    Show();
    ShowChances(reply.Chances.empty() && filter ? filter->Chances : reply.Chances, GetName(summon));
    auto first = GetSummonPipeline<GuarantedRaritiesOnFirstSummon>(summon);
    bool isPromised = GetSummonPipeline<GuarantedRaritiesOnCertainType>(summon) != nullptr;
    LocalizationObject& about = *_gachaDescription->Get<LocalizationObject>();
    about.SetStringID(first ? "LABEL_RATES_ABOUT_FIRST" : isPromised ? "LABEL_RATES_ABOUT" : "LABEL_RATES_ABOUT_ALONE");
    if (first) about.SetTagValue("[star]", std::to_string(first->Rarity));
    _heroes->SetCount(_rates.size());
    _missing->SetActive(_rates.empty());
    StartRoutine(YieldScrollRect(_scroll, 1, true));
}

void GachaRatePopupUiHandler::ShowChances(const std::vector<RarityChance>& chances, const std::string& summonName) {
    constexpr int LowestRarity = 3;
    for (const auto& row : _starContainers) row->SetActive(false);
    for (const RarityChance& chance : chances) {
        auto row = static_cast<size_t>(chance.Value - LowestRarity);
        if (chance.Value < LowestRarity || row >= _starContainers.size()) continue;
        _starContainers[row]->SetActive(true);
        _starRates[row]->SetValue(InDeviceCulture(Format("{0:.1f}%", chance.Chance * 100)));
    }
    if (chances.empty()) return;
    bool isGuaranteed = chances.back().Chance == 1;
    _gachaDescription->SetActive(!isGuaranteed);
    _gachaTitleLocalized->SetStringID(isGuaranteed ? "" : "HEADER_SUMMON_RATE_GENERAL");
    if (isGuaranteed) _gachaTitle->SetValue(summonName);
}

}  // namespace ZVK
