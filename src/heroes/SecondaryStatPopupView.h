#pragma once

#include "views/popups/InfoPopups.h"

namespace ZVK {

namespace Hero {
class HeroFrontDetail;
struct HeroFrontData;
}  // namespace Hero

// All stats of a hero.
class SecondaryStatPopupView : public InfoPopupUiHandler {
    COMPONENT(SecondaryStatPopupView, InfoPopupUiHandler)
public:
    void InitSecondaryStatPopupView(const Hero::HeroFrontDetail& hero);
    // Of one that nobody owns: without equipment it has none of the others.
    void InitSecondaryStatPopupView(const Hero::HeroFrontData& hero, int level);

private:
    Ref<Text> _ratingText, _healthText, _attackText, _defenseText, _speedText;
    Ref<Text> _skillDamageText, _damageReductionText, _blockText, _critRateText, _critDamageText, _precisionText;
};

}  // namespace ZVK
