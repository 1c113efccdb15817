#include "data/requests/CommunityLink.h"

#include "engine/Device.h"
#include "records/UrlPresets.h"

namespace ZVK {

void CommunityLink::Initialize() {
    _signalManager->Subscribe<AskCommunitySignal>(this, [this] { _device->OpenUrl(_links->GetUrl("Discord")); });
}

}  // namespace ZVK
