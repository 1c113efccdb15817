#include "quests/EventBannerView.h"

#include "data/events/EventDataManager.h"
#include "engine/widgets/Image.h"
#include "views/IconManager.h"

namespace ZVK {

DEFINE_COMPONENT(EventBannerView, FIELDS(_layers), EVENTS())

void EventBannerView::Show(const Shared::EventDataModel* event) {
    for (const Layer& layer : _layers) {
        layer.Shown->Object().SetActive(false);
        _events->LoadEventPicture(event, layer.Asset,
            _icons->Into(*layer.Shown, On([image = layer.Shown] { image->Object().SetActive(true); })));
    }
}

}  // namespace ZVK
