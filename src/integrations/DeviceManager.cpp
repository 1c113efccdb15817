/*
 * Passes mail and clipboard requests to the device and, when it refuses, explains this to the
 * player in a localized toast, which is sent as a popup signal.
 */
#include "integrations/DeviceManager.h"

#include "engine/Device.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"

namespace QXT {

using ZVK::LocalizationManager;

void DeviceManager::SendEmail(const std::string& address, const std::string& subject, const std::string& body) {
    // Only a refusal is reported here; the address is put into the message so that the player can
    // still write to it by other means.
    if (!_device->WriteMail(address, subject, body))
        ShowToast(ZVK::ReplaceTag(ZVK::Localize("SYSTEM_DEVICE", "NO_MAIL"), {{"address", address}}));
}

bool DeviceManager::CopyToClipboard(const std::string& text) {
    bool isCopied = _device->Copy(text);
    // The caller gets the result as well, but needn't show a failure again.
    if (!isCopied) ShowToast(ZVK::Localize("SYSTEM_DEVICE", "NO_CLIPBOARD"));
    return isCopied;
}

void DeviceManager::ShowToast(std::string text) {
    ZVK::ShowTimedPopupSignal toast;
    toast.Content = std::move(text);
    _signalManager->Fire(std::move(toast));
}

}  // namespace QXT
