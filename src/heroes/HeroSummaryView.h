#pragma once

#include "engine/Component.h"

namespace Engine {
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class IconManager;
class LevelCapView;
class LevelUpDataManager;
class LocalizationObject;
class SkillSlotView;

namespace Hero {
class HeroFrontDetail;
}

// Who a hero is and what it can do: name, stars, level, ranks, stats and skills. The hero's screen and the popup in
// battles show the same, each in its own layout.
class HeroSummaryView : public Component {
    COMPONENT(HeroSummaryView, Component)
public:
    void Show(const Hero::HeroFrontDetail& hero);  // stats that have changed since pop up
    // What changes with its level, and what with its rank.
    void ShowLevel(const Hero::HeroFrontDetail& hero);
    void ShowRank(const Hero::HeroFrontDetail& hero);

private:
    Ref<Text> _textName;
    Ref<Image> _medal, _imageFaction, _imageZiviType;
    Ref<LocalizationObject> _titleText;  // with the tags "[faction]" and "[class]"
    Ref<LocalizationObject> _textLevel;  // with the tags "[currentLevel]" and "[levelLimit]"
    std::vector<Ref<Image>> _imageRankStars;
    std::vector<Ref<LevelCapView>> _levelCapViews;
    Ref<Text> _textRating, _textHpStat, _textAtkStat, _textDefStat, _textSpdStat;
    std::vector<Ref<SkillSlotView>> _skillSlotViews;
    std::string _rosterId;

    Inject<IconManager> _iconManager;
    Inject<LevelUpDataManager> _costs;
};

}  // namespace ZVK
