#pragma once

#include "data/campaign/ChronicleDataManager.h"
#include "engine/widgets/Rows.h"
#include "foundation/BaseUiHandler.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

class ChronicleBannerUIHandler;
class ChronicleOpeningUIHandler;
class ChroniclePlayer;
class LocalSettingsUtility;
class MainMenuController;
class RewardListView;
namespace Hero {
class HeroDataLibrary;
}

struct PrepareChronicleVNPlaySignal : ISignal {};  // a segment was chosen, and the curtain is about to fall

// A segment of a chronicle, in the list of its page.
class ChronicleSegmentView : public Component {
    COMPONENT(ChronicleSegmentView, Component)
public:
    void SetView(const Shared::ChronicleDataModel& chronicle, const Shared::ChronicleSegment& segment, int number);
    bool IsCompleted() const { return _isCompleted; }
    Button& PlayButton() const { return *_button; }

private:
    Ref<Text> _number, _title;
    Ref<SceneObject> _storyIcon, _battleIcon, _checkMark, _lock, _glow;
    Ref<RewardListView> _rewards;
    Ref<Button> _button;

    Inject<ChronicleDataManager> _chronicles;
    bool _isCompleted = false;
};

// The page of a chronicle: what it is and what it gives, and below that its segments, to be played from here.
class ChronicleSegmentListUIHandler : public BaseUiHandler {
    COMPONENT(ChronicleSegmentListUIHandler, BaseUiHandler)
public:
    void Init(ChronicleDataManager::ChronicleModel chronicle);

protected:
    void OnCreate() override;

private:
    void Play(size_t place);
    void ShowOpening(const Shared::ChronicleSegment& first);
    void Begin(const std::string& segmentId);

    Ref<ChronicleBannerUIHandler> _banner;
    Ref<ScrollView> _scroll;
    Rows<ChronicleSegmentView> _cells;
    Ref<ChronicleOpeningUIHandler> _opening;

    Inject<ChronicleDataManager> _chronicles;
    Inject<Hero::HeroDataLibrary> _heroes;
    Inject<ChroniclePlayer> _player;
    Inject<MainMenuController> _controller;
    Inject<SignalManager> _signalManager;
    ChronicleDataManager::ChronicleModel _chronicle;
    size_t _next = 0;         // the one to go on with, which the list shows
    bool _isLeaving = false;  // for a segment: another tap would start a second one
};

}  // namespace ZVK
