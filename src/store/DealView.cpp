#include "store/DealView.h"

#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/LocalizationObject.h"
#include "records/Rewards.h"
#include "views/RewardListView.h"

namespace ZVK {

using Label = Shared::PremiumStoreItemLabel;

DEFINE_COMPONENT(DealView,
    FIELDS(_name, _price, _vip, _ground, _picture, _lantern, _gems, _gemCount, _colors, _rewards, _limit, _soldOut,
        _content, _free, _owned, _popular, _valued, _new, _buy, _take, _preview),
    EVENTS())

float ScaleOfRewards(size_t count) { return count > 4 ? 4 / static_cast<float>(count) : 1; }

void DealView::OnCreate() { _rewardScale = _rewards->Object().Scale(); }

void DealView::Display(const DealFace& deal, size_t place, Callback<> buy, Callback<> preview) {
    ++_fills;
    bool isSoldOut = deal.Remaining == 0;
    _name->SetValue(deal.Name);
    _price->SetValue(deal.Price);
    _vip->SetValue(deal.VipPoints > 0 ? "+" + std::to_string(deal.VipPoints) + "<sprite=star>" : "");
    _ground->Tint = _colors[place % _colors.size()];
    _picture->Object().SetActive(false);
    ShowGems(deal.Rewards);
    _rewards->Show(deal.Rewards, true);
    _rewards->Object().SetScale(_rewardScale * ScaleOfRewards(deal.Rewards.size()));
    _limit->Object().SetActive(deal.Remaining > 0);
    _limit->SetTagValue("[purchaseLimit]", std::to_string(deal.Remaining));
    _soldOut->SetActive(isSoldOut);
    _content->Opacity = isSoldOut ? 0.4f : 1;
    _free->SetActive(deal.IsFree && !isSoldOut);
    _owned->SetActive(deal.IsOwned);
    _popular->SetActive(!deal.IsFree && deal.Label == Label::Popular);
    _valued->SetActive(!deal.IsFree && deal.Label == Label::Valued);
    _new->SetActive(!deal.IsFree && deal.Label == Label::New);
    _buy->Object().SetActive(!isSoldOut && !deal.IsFree);
    _take->Object().SetActive(!isSoldOut && deal.IsFree);
    for (const auto& button : {_buy, _take}) button->Clicked.Set(buy);
    _preview->Object().SetActive(static_cast<bool>(preview));
    _preview->Clicked.Set(std::move(preview));
}

void DealView::ShowGems(const std::vector<std::shared_ptr<Shared::RewardItem>>& rewards) {
    auto gems = rewards.size() == 1 ? std::dynamic_pointer_cast<Shared::CurrencyRewardItem>(rewards[0]) : nullptr;
    bool areGems = gems && gems->Type == Shared::CurrencyType::Premium;
    size_t pile = !areGems ? _gems.size() : gems->Amount < 500 ? 0 : gems->Amount < 2000 ? 1 : 2;
    for (size_t i = 0; i < _gems.size(); ++i) _gems[i]->SetActive(i == pile);
    _gemCount->SetValue(areGems ? std::to_string(gems->Amount) : "");
    _lantern->SetActive(!areGems);
}

Callback<Sprite> DealView::IntoPicture() {
    return On([this, fill = _fills](Sprite sprite) {
        if (fill != _fills || !sprite) return;
        _picture->Object().SetActive(true);
        _picture->Shown = std::move(sprite);
        _lantern->SetActive(false);
        for (const auto& gems : _gems) gems->SetActive(false);
    });
}

}  // namespace ZVK
