#include "battle/view/ActorLight.h"

#include "battle/view/BattleAvatarManager.h"
#include "engine/SceneObject.h"
#include "engine/Tweens.h"
#include "engine/World.h"

namespace ZVK::Battle {

namespace {
constexpr float GrowSeconds = 0.14f;
}

DEFINE_COMPONENT(ActorLight, FIELDS(_groundBrightness, _othersBrightness, _actorSize), EVENTS())

void ActorLight::Follow(int slot) {
    if (slot == _actor) return;
    if (slot < 0) {
        if (BattleAvatar* actor = (*_avatars)[_actor])
            _tweens->Scale(actor->Object(), _sizes[static_cast<size_t>(_actor)], GrowSeconds);
    } else {
        Follow(-1);
        if (BattleAvatar* actor = (*_avatars)[slot]) {
            Vector3& size = _sizes[static_cast<size_t>(slot)];
            if (size == Vector3()) size = actor->Object().Scale();
            _tweens->Scale(actor->Object(), size * _actorSize, GrowSeconds);
        }
    }
    _actor = slot;
    bool isLit = slot < 0;
    for (int at = 0; at < SlotCount; ++at) {
        BattleAvatar* avatar = (*_avatars)[at];
        if (!avatar || !avatar->Handler()) continue;
        float brightness = isLit || at == slot ? 1 : _othersBrightness;
        SpriteRenderer& figure = *avatar->Handler()->SpriteRenderer;
        _tweens->Change(
            figure, [&figure] { return figure.Brightness; }, [&figure](float now) { figure.Brightness = now; },
            brightness, GrowSeconds);
    }
    SceneObject* landscape = Object().Find("Stage/Landscape");
    if (!landscape) return;
    auto& ground = *landscape->Get<SpriteRenderer>();
    if (_ground != &ground) _ground = &ground, _groundTint = ground.Tint;
    float brightness = isLit ? 1 : _groundBrightness;
    _tweens->Tint(ground, _groundTint * Color(brightness, brightness, brightness), GrowSeconds);
}

}  // namespace ZVK::Battle
