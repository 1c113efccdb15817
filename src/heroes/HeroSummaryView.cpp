#include "heroes/HeroSummaryView.h"

#include "data/heroes/HeroDataLibrary.h"
#include "data/heroes/HeroFrontDetail.h"
#include "engine/Animator.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "heroes/LevelCapView.h"
#include "heroes/LevelUpDataManager.h"
#include "heroes/SkillViews.h"
#include "views/IconManager.h"

#include <algorithm>

namespace ZVK {

DEFINE_COMPONENT(HeroSummaryView,
    FIELDS(_textName, _medal, _imageFaction, _imageZiviType, _titleText, _textLevel, _imageRankStars, _levelCapViews,
        _textRating, _textHpStat, _textAtkStat, _textDefStat, _textSpdStat, _skillSlotViews),
    EVENTS())

void HeroSummaryView::Show(const Hero::HeroFrontDetail& hero) {
    auto text = [](const char* type, auto id) { return Localize(type, std::to_string(static_cast<int>(id))); };
    _textName->SetValue(Hero::DisplayName(hero.FrontData));
    _titleText->SetTagValue("[faction]", text("SYSTEM_ZIVI_FACTION", hero.Faction()));
    _titleText->SetTagValue("[class]", text("SYSTEM_ZIVI_CLASS", hero.HeroClassType()));
    _medal->Shown = _iconManager->GetSigilElementIcon(hero.Faction());
    _imageFaction->Shown = _iconManager->GetFactionIcon(hero.Faction());
    _imageZiviType->Shown = _iconManager->GetClassIcon(hero.HeroClassType());
    _iconManager->ShowStars(_imageRankStars, hero.Rarity());
    bool isSame = std::exchange(_rosterId, hero.RosterId) == hero.RosterId && !_rosterId.empty();
    const Ref<Text> stats[] = {_textHpStat, _textAtkStat, _textDefStat, _textSpdStat};
    std::string before[std::size(stats)];
    for (size_t i = 0; i < std::size(stats); ++i) before[i] = stats[i]->Value();
    ShowLevel(hero);
    ShowRank(hero);
    for (size_t i = 0; i < std::size(stats); ++i)
        if (isSame && stats[i]->Value() != before[i])
            Animator::Trigger(stats[i]->Object().Parent()->Get<Animator>(), "Changed");
}

void HeroSummaryView::ShowLevel(const Hero::HeroFrontDetail& hero) {
    _textLevel->SetTagValue("[currentLevel]", std::to_string(hero.Level()));
    _textLevel->SetTagValue("[levelLimit]", std::to_string(std::max(_costs->LevelLimit(hero.Rank()), hero.Level())));
    _textRating->SetValue(std::to_string(hero.GetRating()));
    const auto& stats = hero.PrimaryStat();
    _textHpStat->SetValue(std::to_string(stats.Health));
    _textAtkStat->SetValue(std::to_string(stats.Attack));
    _textDefStat->SetValue(std::to_string(stats.Defense));
    _textSpdStat->SetValue(std::to_string(stats.Speed));
}

void HeroSummaryView::ShowRank(const Hero::HeroFrontDetail& hero) {
    for (int i = 0; i < static_cast<int>(_levelCapViews.size()); ++i)
        _levelCapViews[static_cast<size_t>(i)]->SetView(i < hero.Rarity(), i < hero.Rank(), i < hero.Rank());

    const auto& skills = *hero.HeroDetail->SkillUnlockList;
    size_t count = std::min(skills.size(), hero.SkillFrontDataList.size());
    for (size_t i = 0; i < _skillSlotViews.size(); ++i) {
        _skillSlotViews[i]->Object().SetActive(i < count);
        if (i < count)
            _skillSlotViews[i]->Show(*hero.SkillFrontDataList[i], skills[i].IsUnlocked,
                Hero::HeroFrontDetail::GetRankToUnlockSkillIndex(static_cast<int>(i)));
    }
}

}  // namespace ZVK
