#include "modes/tower/DungeonSelectionButton.h"

#include "data/events/EventDataManager.h"
#include "engine/SceneObject.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Text.h"
#include "foundation/GameClock.h"
#include "foundation/InteractiveTutorialTarget.h"
#include "foundation/LocalizationManager.h"
#include "foundation/LocalizationObject.h"
#include "foundation/SpriteLoader.h"
#include "foundation/StringExtensions.h"
#include "views/Countdown.h"

namespace ZVK {

DEFINE_COMPONENT(DungeonSelectionButton,
    FIELDS(Image, Title, Tag, FrameNormal, FrameEvent, TimeContainer, AvailabilityFrame, Availability, Notification,
        BannerLock, Complete, Opening, Button, _timeLeft, _interactiveTarget),
    EVENTS())

namespace {

constexpr const char* BannerTexts = "PREFABS_UNIVERSAL_EVENT_ITEM";

}  // namespace

// ---- Aspects

void DungeonSelectButtonImageInit::Apply(DungeonSelectionButton& button) const {
    size_t dot = Path.find('.');
    button._sprites->LoadSprite(Path.substr(0, dot), dot == Path.npos ? "" : Path.substr(dot + 1),
        {&button, [&button](Sprite picture) { button.Image->Shown = std::move(picture); }});
}

void DungeonSelectButtonFrameTagInit::Apply(DungeonSelectionButton& button) const {
    bool isEvent = FrameType == ZVK::FrameType::Event;
    std::string usual = isEvent ? Localize(BannerTexts, "LABEL_TAG_EVENT") : "";
    button.Tag->SetValue(FrameType == ZVK::FrameType::None ? "" : Tag.value_or(usual));
    button.FrameEvent->SetActive(isEvent);
    button.FrameNormal->SetActive(FrameType == ZVK::FrameType::Normal);
}

void DungeonClosingLabelInit::Apply(DungeonSelectionButton& button) const {
    button.Availability->SetTagValue(
        "[closing]", ClosingLabel.empty() ? Localize(BannerTexts, "LABEL_CLOSING_DEFAULT") : ClosingLabel);
}

void DungeonSelectButtonTimeLimitInit::Apply(DungeonSelectionButton& button) const { button.SetTimeLeft(Remains); }
void DungeonSelectButtonOnClick::Apply(DungeonSelectionButton& button) const { button.Button->Clicked.Set(OnClick); }
void DungeonSelectButtonInitList::Apply(DungeonSelectionButton& button) const {
    for (const InitOption& option : List) option->Apply(button);
}

namespace DungeonSelectionButtonInitExtensions {

using namespace Shared;

InitOption AddInit(const InitOption& init, InitOption add) {
    if (!init) return add;
    auto list = std::make_shared<DungeonSelectButtonInitList>();
    if (auto before = std::dynamic_pointer_cast<const DungeonSelectButtonInitList>(init))
        list->List = before->List;
    else
        list->List = {init};
    list->List.push_back(std::move(add));
    return list;
}

InitOption AddImage(const InitOption& init, const EventDataModel& event) {
    auto bundle = GetInfo<BundleNameInfo>(&event);
    std::string folder = bundle ? bundle->Folder : "", name = bundle ? bundle->Name : "";
    return AddImage(init, (folder.empty() ? "events" : folder) + "/" + (name.empty() ? "default" : name) + ".banner");
}
InitOption AddImage(const InitOption& init, std::string path) {
    return AddInit(init, std::make_shared<DungeonSelectButtonImageInit>(std::move(path)));
}

InitOption AddFrame(const InitOption& init, const EventDataModel& event) {
    return AddFrame(
        init, GetInfo<NonEventTagInfo>(&event) ? FrameType::Normal : FrameType::Event, AvailableDayString(&event));
}
InitOption AddFrame(const InitOption& init, FrameType type, std::optional<std::string> tag) {
    return AddInit(init, std::make_shared<DungeonSelectButtonFrameTagInit>(type, std::move(tag)));
}

InitOption AddClosingLabel(const InitOption& init, const EventDataModel& event) {
    auto closing = GetInfo<ClosingLabelInfo>(&event);
    return AddClosingLabel(init, closing ? Localize("EVENT", ToUpper(event.EventId) + "_CLOSING", closing->Label) : "");
}
InitOption AddClosingLabel(const InitOption& init, std::string label) {
    return AddInit(init, std::make_shared<DungeonClosingLabelInit>(std::move(label)));
}

InitOption AddTimeLimit(const InitOption& init, const EventDataModel& event, const EventDataManager& events) {
    auto left = events.GetRemainingTime(&event);
    return left ? AddTimeLimit(init, *left) : NoTimeLimit(init);
}
InitOption AddTimeLimit(const InitOption& init, TimeSpan remains) {
    return AddInit(init, std::make_shared<DungeonSelectButtonTimeLimitInit>(remains));
}
InitOption NoTimeLimit(const InitOption& init) {
    return AddInit(init, std::make_shared<DungeonSelectButtonTimeLimitInit>(std::nullopt));
}

InitOption OnClick(const InitOption& init, Callback<> onClick) {
    return AddInit(init, std::make_shared<DungeonSelectButtonOnClick>(std::move(onClick)));
}
InitOption Init(const EventDataModel& event) {
    return AddClosingLabel(AddFrame(AddImage(nullptr, event), event), event);
}

}  // namespace DungeonSelectionButtonInitExtensions

// ---- The banner

void DungeonSelectionButton::SetInitializer(InitOption initializer) {
    _initializer = std::move(initializer);
    Invalidate();
}

void DungeonSelectionButton::SetInteractiveId(const std::string& id) { _interactiveTarget->SetId(id); }

void DungeonSelectionButton::Lock(const char* opening, CampaignPlace place) {
    BannerLock->SetActive(true);
    Opening->SetTagValue("[place]", std::to_string(place.Chapter) + "-" + std::to_string(place.Segment));
    Opening->SetStringID(opening);
}

void DungeonSelectionButton::Update() {
    if (!std::exchange(_isValid, true) && _initializer) _initializer->Apply(*this);
}

void DungeonSelectionButton::SetTimeLeft(std::optional<TimeSpan> left) {
    TimeContainer->SetActive(left.has_value());
    for (const auto& frame : AvailabilityFrame) frame->SetActive(left.has_value());
    if (left) _timeLeft->CountTo(_clock->UtcNow() + *left);
}

}  // namespace ZVK
