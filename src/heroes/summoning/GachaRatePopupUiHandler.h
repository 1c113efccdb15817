#pragma once

#include "foundation/BaseUiHandler.h"
#include "records/HeroMessages.h"

namespace Engine {
class Button;
class LongList;
class Text;
}  // namespace Engine

namespace ZVK {

class LocalizationObject;

// How likely each rarity is on a banner, and each hero. It remembers what the server said of the last banner.
class GachaRatePopupUiHandler : public BasePopupUiHandler {
    COMPONENT(GachaRatePopupUiHandler, BasePopupUiHandler)
public:
    bool HasRatesOf(const std::string& summonId) const { return summonId == _summonId && !_rates.empty(); }
    void ForgetRates() { _rates.clear(); }  // a summon may have changed them
    // What a reply doesn't tell is taken from the banner.
    void Display(const Shared::SummonDataModel& summon, const HttpRequest::GetSummonRateResponse& reply);

protected:
    void OnCreate() override;

private:
    void ShowChances(const std::vector<Shared::RarityChance>& chances, const std::string& summonName);

    Ref<Text> _gachaTitle;
    Ref<LocalizationObject> _gachaTitleLocalized;
    Ref<SceneObject> _gachaDescription;
    std::vector<Ref<Text>> _starRates;  // from three stars on
    std::vector<Ref<SceneObject>> _starContainers;
    Ref<LongList> _heroes;
    Ref<ScrollView> _scroll;
    Ref<SceneObject> _missing;  // says that the heroes' rates couldn't be fetched
    std::vector<Ref<Button>> _close;

    std::string _summonId;
    std::vector<HttpRequest::HeroRate> _rates;
};

}  // namespace ZVK
