#include "integrations/DeviceManager.h"

#include "engine/Device.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"

namespace QXT {

using ZVK::LocalizationManager;

void DeviceManager::SendEmail(const std::string& address, const std::string& subject, const std::string& body) {
    if (!_device->WriteMail(address, subject, body))
        ShowToast(ZVK::ReplaceTag(ZVK::Localize("SYSTEM_DEVICE", "NO_MAIL"), {{"address", address}}));
}

void DeviceManager::CopyToClipboard(const std::string& text) {
    if (!_device->Copy(text)) ShowToast(ZVK::Localize("SYSTEM_DEVICE", "NO_CLIPBOARD"));
}

void DeviceManager::ShowToast(std::string text) {
    ZVK::ShowTimedPopupSignal toast;
    toast.Content = std::move(text);
    _signalManager->Fire(std::move(toast));
}

}  // namespace QXT
