#include "story/novel/CharacterHandler.h"

#include "engine/widgets/Image.h"
#include "foundation/SpriteLoader.h"
#include "foundation/StringExtensions.h"
#include "story/script/SayDialog.h"

namespace ZVK::Story {

DEFINE_COMPONENT(CharacterHandler, FIELDS(_mainSprite, _shadow, _facing, _expressions, _scenes),
    EVENTS(FlipCharacter, SetColor, DimCharacter))
DEFINE_COMPONENT(SpriteHandler, FIELDS(_sprite, _scenes), EVENTS(HideSprite))

Sprite StandIn(Pictures& pictures) { return pictures.Get("lacquer"); }

void ExpressionReference::SetTint(Color tint) const {
    for (Image* image : {ExpressionSprite.get(), EyesSprite.get(), MouthSprite.get()})
        if (image) image->Tint = tint;
}

Color ExpressionReference::Tint() const {
    Image* image = SingleSprite ? ExpressionSprite.get() : EyesSprite.get();
    return image ? image->Tint : Color{};
}

void CharacterHandler::OnCreate() {
    _nowFacing = _facing;
    SetColor();
}

// ---- Images

void CharacterHandler::LoadAllAsset() {
    const std::string& name = Object().Name;
    std::string bundle = "vn/" + ToLower(name);
    _loader->LoadSprite(bundle, name, On(&CharacterHandler::TakeImage));
    for (size_t i = 0; i < _expressions.size(); ++i) {
        const ExpressionReference& expression = _expressions[i];
        auto load = [&](const Ref<Image>& image, const char* part) {
            _loader->LoadSprite(bundle, name + "_" + expression.ExpressionName + part,
                On([this, i, image](Sprite sprite) { TakeExpression(i, image, sprite); }));
        };
        if (expression.SingleSprite) {
            load(expression.ExpressionSprite, "");
        } else {
            load(expression.EyesSprite, "_eyes");
            load(expression.MouthSprite, "_mouth");
        }
    }
}

void CharacterHandler::TakeImage(Sprite image) {
    _mainSprite->Shown = _shadow->Shown = image ? std::move(image) : StandIn(*_pictures);
    if (auto character = Object().Get<StoryCharacter>()) {
        character->Portraits.resize(std::max<size_t>(character->Portraits.size(), 1));
        character->Portraits[0] = _mainSprite->Shown;
    }
}

void CharacterHandler::TakeExpression(size_t index, Ref<Image> shown, Sprite image) {
    if (!shown) return;
    shown->Shown = image;
    auto character = Object().Get<StoryCharacter>();
    if (!character) return;
    character->Portraits.resize(std::max(character->Portraits.size(), index + 2));
    character->Portraits[index + 1] = std::move(image);
}

bool CharacterHandler::HasImage() const { return _mainSprite->Shown != nullptr; }

std::vector<std::string> CharacterHandler::GetExpressionSpriteNames() const {
    std::vector<std::string> names;
    for (const ExpressionReference& expression : _expressions) {
        std::string name = Object().Name + "_" + expression.ExpressionName;
        if (expression.SingleSprite)
            names.push_back(name);
        else
            names.insert(names.end(), {name + "_eyes", name + "_mouth"});
    }
    return names;
}

// ---- Looks

void CharacterHandler::Paint(float brightness) {
    Color tint{brightness, brightness, brightness, 0};
    _mainSprite->Tint = tint;
    _shadow->Tint = {0, 0, 0, 0};
    for (const ExpressionReference& expression : _expressions) expression.SetTint(tint);
}

void CharacterHandler::FlipCharacter() {
    for (SceneObject* side : {&_mainSprite->Object(), &_shadow->Object()}) {
        Vector3 scale = side->Scale();
        side->SetScale({-scale.X, scale.Y, scale.Z});
    }
}

void CharacterHandler::ShowHideExpression(int index, bool isShown) {
    const ExpressionReference& expression = _expressions[static_cast<size_t>(index)];
    expression.SetTint(expression.Tint().WithAlpha(isShown));
}

void CharacterHandler::ChangeExpression(const std::string& name, bool changeNow) {
    auto nameOf = [this](int index) -> const std::string& {
        return _expressions[static_cast<size_t>(index)].ExpressionName;
    };
    if (!Object().IsActiveInHierarchy() || (_activeExpression >= 0 && nameOf(_activeExpression) == name)) return;
    int previous = _activeExpression;
    for (int i = 0; i < static_cast<int>(_expressions.size()); ++i) {
        if (nameOf(i) != name) continue;
        _activeExpression = i;
        _expressions[static_cast<size_t>(i)].Expression->SetActive(true);
        if (changeNow) ShowHideExpression(i, true);
        break;
    }
    if (previous < 0) return;
    _expressions[static_cast<size_t>(previous)].Expression->SetActive(false);
    if (changeNow) ShowHideExpression(previous, false);
}

// ---- Fades: a silhouette grows dark in five steps, and clears in five over what is new behind it.

Routine CharacterHandler::Darken(float step) {
    while (_shadow->Tint.A < 0.999f) {
        _shadow->Tint = {0, 0, 0, _shadow->Tint.A + 0.2f};
        co_await RealSeconds(step);
    }
}

Routine CharacterHandler::Clear(float step) {
    while (_shadow->Tint.A > 0.001f) {
        _shadow->Tint.A = std::max(0.f, _shadow->Tint.A - 0.2f);
        co_await RealSeconds(step);
    }
}

void CharacterHandler::ShowExpressionAsMain() {
    if (_activeExpression >= 0) _expressions[static_cast<size_t>(_activeExpression)].SetTint(_mainSprite->Tint);
}

void CharacterHandler::FadeInCharacter(
    const std::string& expression, float fadeDuration, float waitAfter, bool dim, Facing facing, Callback<> done) {
    Object().SetActive(true);
    ChangeExpression(expression, false);
    if (facing != _nowFacing && _facing != Facing::MIDDLE) {
        _nowFacing = facing;
        FlipCharacter();
    }
    if (dim) DimCharacter();
    StartFade(FadeIn(fadeDuration / 10, waitAfter), std::move(done));
}

// Two fades at once would undo each other's steps for ever, so the new one ends the other.
void CharacterHandler::StartFade(Routine fade, Callback<> done) {
    StopRoutine(_fade);
    Callback<> earlier = std::exchange(_onFadeDone, std::move(done));
    _fade = StartRoutine(std::move(fade));
    earlier.RunOnce();
    if (!_fade) _onFadeDone.RunOnce();  // it isn't there
}

Routine CharacterHandler::FadeIn(float step, float waitAfter) {
    co_await Darken(step);
    _mainSprite->Tint.A = 1;
    ShowExpressionAsMain();
    co_await Clear(step);
    if (waitAfter > 0) {
        co_await RealSeconds(waitAfter);
    }
    _onFadeDone.RunOnce();
}

void CharacterHandler::FadeOutCharacter(float fadeDuration, Callback<> done) {
    StartFade(FadeOut(fadeDuration / 10), std::move(done));
}

Routine CharacterHandler::FadeOut(float step) {
    co_await Darken(step);
    _mainSprite->Tint.A = 0;
    ShowExpressionAsMain();
    co_await Clear(step);
    if (_nowFacing != _facing) {
        _nowFacing = _facing;
        FlipCharacter();
    }
    SetColor();
    if (_activeExpression >= 0) _expressions[static_cast<size_t>(_activeExpression)].Expression->SetActive(false);
    _activeExpression = -1;
    Object().SetActive(false);
    _onFadeDone.RunOnce();
}

// ---- Pictures

void SpriteHandler::SetSprite(Engine::Sprite image) { _sprite->Shown = std::move(image); }
void SpriteHandler::HideSprite() { _sprite->Tint.A = 0; }

}  // namespace ZVK::Story
