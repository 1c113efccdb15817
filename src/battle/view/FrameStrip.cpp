#include "battle/view/FrameStrip.h"

#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/widgets/Image.h"

namespace ZVK::Battle {

DEFINE_COMPONENT(FrameStrip, FIELDS(Frames, PerSecond, Loops, _shown), EVENTS())

constexpr float Fastest = 2;  // in battles at more than twice the speed large spells would flicker

void FrameStrip::OnCreate() {
    if (Frames.empty()) return;
    for (int i = 1; _pictures->Has(Frames + std::to_string(i)); ++i)
        _frames.push_back(_pictures->Get(Frames + std::to_string(i)));
    if (!_frames.empty()) {
        _shown->Shown = _frames.front();
        return;
    }
    // Without the art there is nothing beside them either.
    std::string folder = Frames.substr(0, Frames.find('/') + 1);
    for (const std::string& id : _pictures->Ids())
        if (id.starts_with(folder)) return Log::Error("There is no picture {}1", Frames);
}

void FrameStrip::Update() {
    if (_frames.empty()) return;
    _since += std::min(_time->Delta, _time->UnscaledDelta * Fastest);
    size_t at = static_cast<size_t>(_since * PerSecond);
    _shown->Shown = _frames[Loops ? at % _frames.size() : std::min(at, _frames.size() - 1)];
}

}  // namespace ZVK::Battle
