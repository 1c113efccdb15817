#include "story/script/PortraitStage.h"

#include "engine/Layouts.h"
#include "engine/Log.h"
#include "engine/widgets/Image.h"

#include <algorithm>

namespace ZVK::Story {

DEFINE_COMPONENT(PortraitStage, FIELDS(_holder, _positions, _portraitsFace, _shade), EVENTS())

namespace {
constexpr float step = 46;           // how far a portrait comes in from its side, in design pixels
constexpr float smallScale = 0.92f;  // of those who listen
constexpr float lightTime = 0.22f;
}  // namespace

PortraitStage::Actor* PortraitStage::Find(const StoryCharacter* character) {
    std::erase_if(_actors, [](const Actor& actor) { return !actor.Holder || !actor.Who; });
    auto found =
        std::find_if(_actors.begin(), _actors.end(), [&](const Actor& actor) { return actor.Who == character; });
    return found == _actors.end() || !character ? nullptr : &*found;
}

Vector3 PortraitStage::PlaceOf(std::string_view position) const {
    if (SceneObject* place = _positions->Find(position)) return place->Position();
    Log::Error("The stage has no place {}", position);
    return {};
}

Routine PortraitStage::RunPortraitCommand(PortraitOptions options) {
    const StoryCharacter* who = options.Character.get();
    if (!who) co_return;
    switch (options.Display) {
        case DisplayType::Hide: Leave(who, options.FadeDuration); break;
        case DisplayType::MoveToFront:
            if (Actor* actor = Find(who)) actor->Holder->MoveToFront();
            break;
        case DisplayType::Replace:
            if (Actor* replaced = Find(options.ReplacedCharacter.get())) {
                if (options.ToPosition.empty()) options.ToPosition = replaced->Position;
                Leave(options.ReplacedCharacter.get(), options.FadeDuration);
            }
            [[fallthrough]];
        case DisplayType::Show:
            Clear(options.ToPosition, who);
            if (Actor* actor = Find(who))
                MoveTo(*actor, options);
            else
                Enter(options);
    }
    if (options.WaitUntilFinished) {
        co_await RealSeconds(std::max(options.FadeDuration, options.MoveDuration));
    }
}

// A place holds one: whoever stood there leaves.
void PortraitStage::Clear(std::string_view position, const StoryCharacter* comer) {
    for (const Actor& actor : std::vector(_actors))
        if (actor.Position == position && !(actor.Who == comer)) Leave(actor.Who.get(), 0.3f);
}

void PortraitStage::Enter(const PortraitOptions& options) {
    SceneObject* holder = _layouts->Copy(*_holder, *_holder->Parent());
    if (!holder) return;
    holder->SetActive(true);
    _actors.push_back(
        {options.Character, holder, holder->Find("Figure")->Get<Image>(), options.ToPosition, options.Dim});
    Actor& actor = _actors.back();
    Vector3 place = PlaceOf(options.ToPosition);
    Vector3 from =
        options.FromPosition.empty() ? place + Vector3(place.X < 0 ? -step : step, 0) : PlaceOf(options.FromPosition);
    holder->SetPosition(from);
    holder->Opacity = 0;
    ShowFigure(actor, options);
    Light(actor, false, 0);
    _tweens->Move(*holder, place, options.MoveDuration).With(Ease::OutCubic).InRealTime();
    _tweens->Fade(*holder, 1, options.FadeDuration).InRealTime();
}

void PortraitStage::MoveTo(Actor& actor, const PortraitOptions& options) {
    actor.IsDim = options.Dim;
    bool moves = !options.ToPosition.empty() && options.ToPosition != actor.Position;
    if (moves) actor.Position = options.ToPosition;
    ShowFigure(actor, options);
    Light(actor, _speaker == actor.Who, lightTime);
    if (!moves) return;
    _tweens->Move(*actor.Holder, PlaceOf(actor.Position), options.MoveDuration).With(Ease::InOutCubic).InRealTime();
}

void PortraitStage::Leave(const StoryCharacter* character, float duration) {
    Actor* actor = Find(character);
    if (!actor) return;
    Ref<SceneObject> holder = actor->Holder;
    _actors.erase(_actors.begin() + (actor - _actors.data()));
    Vector3 place = holder->Position();
    _tweens->Kill(*holder);
    _tweens->Move(*holder, place + Vector3(place.X < 0 ? -step : step, 0), duration).InRealTime();
    _tweens->Fade(*holder, 0, duration).InRealTime().Then(On([holder] {
        if (holder) holder->Destroy();
    }));
}

// As high as its place in the layout, and as wide as the picture is.
void PortraitStage::ShowFigure(Actor& actor, const PortraitOptions& options) {
    actor.Figure->Shown = options.Portrait;
    float tall = actor.Figure->Object().Size().Y;
    if (options.Portrait && options.Portrait->Size.Y > 0)
        actor.Figure->Object().SetSize({options.Portrait->Size.X * tall / options.Portrait->Size.Y, tall});
    FacingDirection facing = options.Facing;
    if (facing == FacingDirection::None)
        facing = PlaceOf(actor.Position).X > 0 ? FacingDirection::Left : FacingDirection::Right;
    actor.Figure->Object().SetScale({facing == _portraitsFace ? 1.f : -1.f, 1, 1});
}

void PortraitStage::Light(Actor& actor, bool isSpeaking, float duration) {
    Color tint = isSpeaking && !actor.IsDim ? Color{} : _shade;
    float scale = isSpeaking ? 1 : smallScale;
    _tweens->Tint(*actor.Figure, tint, duration).InRealTime();
    _tweens->Scale(*actor.Holder, {scale, scale, 1}, duration).InRealTime();
}

void PortraitStage::SetSpeaker(const StoryCharacter* character) {
    _speaker = const_cast<StoryCharacter*>(character);
    if (Actor* speaker = Find(character)) speaker->Holder->MoveToFront();
    for (Actor& actor : _actors) Light(actor, actor.Who == character, lightTime);
}

Image* PortraitStage::GetOverlay(const StoryCharacter* character, bool isEyes) {
    Actor* actor = Find(character);
    SceneObject* overlay = actor ? actor->Holder->Find(isEyes ? "Eyes" : "Mouth") : nullptr;
    return overlay ? overlay->Get<Image>() : nullptr;
}

void PortraitStage::ShowOver(Image& overlay, Sprite shown, bool isDim, float fadeDuration) {
    SceneObject& object = overlay.Object();
    object.SetActive(false);  // its clip begins anew
    if (!shown) return;
    overlay.Shown = std::move(shown);
    overlay.Tint = (isDim ? _shade : Color{}).WithAlpha(0);
    object.SetActive(true);
    _tweens->Tint(overlay, overlay.Tint.WithAlpha(1), fadeDuration).InRealTime();
}

}  // namespace ZVK::Story
