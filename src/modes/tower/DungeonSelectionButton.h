#pragma once

#include "engine/DateTime.h"
#include "engine/Pictures.h"
#include "foundation/BaseUiHandler.h"
#include "records/CampaignPlace.h"
#include "records/Events.h"

namespace Engine {
class Button;
class Image;
class Text;
}  // namespace Engine

namespace ZVK {

class Countdown;
class EventDataManager;
class GameClock;
class InteractiveTutorialTarget;
class LocalizationObject;
struct ISpriteLoader;

enum class FrameType { None, Normal, Event };
ENUM_NAMES(FrameType, None, Normal, Event)

class DungeonSelectionButton;

// One aspect of a banner. The functions below put several together.
struct DungeonSelectButtonInitOption {
    virtual ~DungeonSelectButtonInitOption() = default;
    virtual void Apply(DungeonSelectionButton& button) const = 0;
};
using InitOption = std::shared_ptr<const DungeonSelectButtonInitOption>;

struct DungeonSelectButtonImageInit : DungeonSelectButtonInitOption {
    explicit DungeonSelectButtonImageInit(std::string path) : Path(std::move(path)) {}
    void Apply(DungeonSelectionButton& button) const override;
    std::string Path;  // "bundle.asset"
};
struct DungeonSelectButtonFrameTagInit : DungeonSelectButtonInitOption {
    DungeonSelectButtonFrameTagInit(ZVK::FrameType type, std::optional<std::string> tag)
        : FrameType(type), Tag(std::move(tag)) {}
    void Apply(DungeonSelectionButton& button) const override;
    ZVK::FrameType FrameType;
    std::optional<std::string> Tag;  // without one the usual word for events
};
struct DungeonClosingLabelInit : DungeonSelectButtonInitOption {
    explicit DungeonClosingLabelInit(std::string label) : ClosingLabel(std::move(label)) {}
    void Apply(DungeonSelectionButton& button) const override;
    std::string ClosingLabel;  // empty for the usual one
};
struct DungeonSelectButtonTimeLimitInit : DungeonSelectButtonInitOption {
    explicit DungeonSelectButtonTimeLimitInit(std::optional<TimeSpan> remains) : Remains(remains) {}
    void Apply(DungeonSelectionButton& button) const override;
    std::optional<TimeSpan> Remains;
};
struct DungeonSelectButtonOnClick : DungeonSelectButtonInitOption {
    explicit DungeonSelectButtonOnClick(Callback<> onClick) : OnClick(std::move(onClick)) {}
    void Apply(DungeonSelectionButton& button) const override;
    Callback<> OnClick;
};
struct DungeonSelectButtonInitList : DungeonSelectButtonInitOption {
    void Apply(DungeonSelectionButton& button) const override;
    std::vector<InitOption> List;  // in this order
};

// These give `init` and what they add to it; `init` may be null.
namespace DungeonSelectionButtonInitExtensions {
InitOption AddInit(const InitOption& init, InitOption add);
InitOption AddImage(const InitOption& init, const Shared::EventDataModel& event);
InitOption AddImage(const InitOption& init, std::string path);
InitOption AddFrame(const InitOption& init, const Shared::EventDataModel& event);
InitOption AddFrame(const InitOption& init, FrameType type, std::optional<std::string> tag);
InitOption AddClosingLabel(const InitOption& init, const Shared::EventDataModel& event);
InitOption AddClosingLabel(const InitOption& init, std::string label);
InitOption AddTimeLimit(const InitOption& init, const Shared::EventDataModel& event, const EventDataManager& events);
InitOption AddTimeLimit(const InitOption& init, TimeSpan remains);
InitOption NoTimeLimit(const InitOption& init);
InitOption OnClick(const InitOption& init, Callback<> onClick);
InitOption Init(const Shared::EventDataModel& event);  // its picture, frame and closing label
}  // namespace DungeonSelectionButtonInitExtensions

// A banner that leads to a tower or a dungeon. It applies its option in the next frame.
class DungeonSelectionButton : public BaseUiHandler {
    COMPONENT(DungeonSelectionButton, BaseUiHandler)
public:
    void SetInitializer(InitOption initializer);
    const InitOption& Initializer() const { return _initializer; }
    void Invalidate() { _isValid = false; }

    void SetTimeLeft(std::optional<TimeSpan> left);  // counts down from now on
    void DeactivateCountdown() { SetTimeLeft({}); }
    void SetInteractiveId(const std::string& id);         // by which its lesson finds it
    void Lock(const char* opening, CampaignPlace place);  // the text's id, in which "[place]" stands

    Ref<Engine::Image> Image;
    Ref<Text> Title, Tag;
    Ref<SceneObject> FrameNormal, FrameEvent, TimeContainer;
    std::vector<Ref<SceneObject>> AvailabilityFrame;  // only there with a time limit
    Ref<LocalizationObject> Availability;             // with the tag "[closing]"
    Ref<SceneObject> Notification, BannerLock, Complete;
    Ref<LocalizationObject> Opening;  // on the lock
    Ref<Engine::Button> Button;

protected:
    void Update() override;

private:
    friend struct DungeonSelectButtonImageInit;

    Ref<Countdown> _timeLeft;  // in `Availability`
    Ref<InteractiveTutorialTarget> _interactiveTarget;
    InitOption _initializer;
    bool _isValid = true;
    Inject<GameClock> _clock;
    Inject<ISpriteLoader> _sprites;
};

}  // namespace ZVK
