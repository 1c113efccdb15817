#pragma once

#include "engine/widgets/Rows.h"
#include "heroes/summoning/SummoningExtensions.h"

namespace Engine {
class Button;
class Image;
class SnapScroll;
class Text;
class Toggle;
}  // namespace Engine

namespace ZVK {

class BigBannerView;
class GameClock;
class IAudioManager;
class IconManager;
struct ISpriteLoader;

using SummonBanners = std::vector<std::shared_ptr<Shared::SummonDataModel>>;

// A banner's thumbnail, with when it is there.
class SmallBannerView : public Component {
    COMPONENT(SmallBannerView, Component)
public:
    void SetSummonData(const Shared::SummonDataModel& summon);
    void SetRimGlow(bool isChosen);
    Ref<SceneObject> ChildFitter;

private:
    Ref<Image> _illustration;
    Ref<SceneObject> _rimGlow;
    Ref<Text> _endDate;
    Inject<IconManager> _iconManager;
    Inject<ISpriteLoader> _sprites;
    Inject<GameClock> _clock;
};

// The strip of thumbnails above the banners: it slides along with them. It has places for a few; further banners are
// only found below.
class SmallBannerHandler : public Component {
    COMPONENT(SmallBannerHandler, Component)
public:
    void Show(const SummonBanners& banners);
    void ActivePage(size_t index);
    Button& LeftArrow() const { return *_leftBannerArrow; }
    Button& RightArrow() const { return *_rightBannerArrow; }
    const std::vector<Ref<SmallBannerView>>& Thumbnails() const { return _smallBannerViews; }

private:
    Ref<SceneObject> _root;
    std::vector<Ref<SmallBannerView>> _smallBannerViews;
    std::vector<Ref<Toggle>> _pagination;
    Ref<Button> _leftBannerArrow, _rightBannerArrow;
    size_t _count = 0;
    std::optional<Vector3> _rest;  // of the root, with the first one in the middle
};

// The banners themselves, one beside the other. One is always in the middle, and the strip follows it.
class BigBannerHandler : public Component {
    COMPONENT(BigBannerHandler, Component)
public:
    void Show(const SummonBanners& banners, size_t first);  // `first` is in the middle
    void Snap(size_t index);
    std::string ShownId() const;  // of the one in the middle; empty while there is none
    void SetDraggable(bool isDraggable);
    void Invalidate();
    // The place of the one that is paid with spirit points.
    std::optional<size_t> FindSpiritBanner() const;

protected:
    void OnCreate() override;

private:
    void ChangeBanner();

    Rows<BigBannerView> _banners;
    Ref<SnapScroll> _scrollSnap;
    Ref<SmallBannerHandler> _smallBannerHandler;
    Inject<IAudioManager, Maybe> _audioManager;
};

}  // namespace ZVK
