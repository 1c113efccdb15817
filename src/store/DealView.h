#pragma once

#include "engine/Component.h"
#include "engine/Geometry.h"
#include "engine/Pictures.h"
#include "records/Store.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

using namespace Engine;

class LocalizationObject;
class RewardListView;

// The scale by which a row that has room for four things shows as many as there are.
float ScaleOfRewards(size_t count);

// What is said of something that is sold for real money.
struct DealFace {
    std::string Name, Price;
    std::vector<std::shared_ptr<Shared::RewardItem>> Rewards;
    int Remaining = -1;  // how often it can still be bought; -1 without a limit
    bool IsFree = false;
    bool IsOwned = false;  // the player has one already
    int VipPoints = 0;     // that the purchase adds
    Shared::PremiumStoreItemLabel Label = Shared::PremiumStoreItemLabel::None;
};

// A deal in any of the stores: its picture, what is in it, and the button that buys it. A tap on a thing in it tells
// what that is.
class DealView : public Component {
    COMPONENT(DealView, Component)
public:
    // Its place in the list gives the picture its colour.
    void Display(const DealFace& deal, size_t place, Callback<> buy, Callback<> preview = {});
    // For the picture, which may come later; without one a lantern stands there, or gems where there is nothing else.
    Callback<Sprite> IntoPicture();

private:
    void OnCreate() override;
    void ShowGems(const std::vector<std::shared_ptr<Shared::RewardItem>>& rewards);

    Ref<Text> _name, _price, _vip;
    Ref<Image> _ground, _picture;
    Ref<SceneObject> _lantern;
    std::vector<Ref<SceneObject>> _gems;  // a few, some, and many
    std::vector<Color> _colors;
    Ref<Text> _gemCount;
    Ref<RewardListView> _rewards;
    Vector3 _rewardScale;
    Ref<LocalizationObject> _limit;
    Ref<SceneObject> _soldOut, _content;
    Ref<SceneObject> _free, _owned, _popular, _valued, _new;
    Ref<Button> _buy, _take, _preview;  // `_take` is for what is free
    int _fills = 0;
};

}  // namespace ZVK
