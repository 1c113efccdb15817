#pragma once

#include "engine/Component.h"

namespace Engine {
class Image;
}

namespace ZVK {

using namespace Engine;

class EventDataManager;
class IconManager;

namespace Shared {
struct EventDataModel;
}

// The pictures at the head of an event's own screen. Events don't have all of them.
class EventBannerView : public Component {
    COMPONENT(EventBannerView, Component)
public:
    void Show(const Shared::EventDataModel* event);

private:
    struct Layer {
        Ref<Image> Shown;
        std::string Asset;  // in the event's bundle
        RECORD(Layer, Shown, Asset)
    };
    std::vector<Layer> _layers;
    Inject<EventDataManager> _events;
    Inject<IconManager> _icons;
};

}  // namespace ZVK
