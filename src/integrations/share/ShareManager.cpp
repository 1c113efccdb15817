#include "integrations/share/ShareManager.h"

#include "engine/Device.h"
#include "engine/Log.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"
#include "integrations/DeviceManager.h"
#include "integrations/analytics/AnalyticManager.h"

#include <fstream>

namespace QXT {

using ZVK::LocalizationManager;

// ---- Without a share sheet

void DesktopShare::ShareText(const std::string& text, const std::string&, const std::string&) {
    if (_notices->CopyToClipboard(text)) _notices->ShowToast(ZVK::Localize("SYSTEM_DEVICE", "TEXT_SHARED"));
}

void DesktopShare::ShareImage(const std::string& png, const std::string& text, const std::string&, const std::string&) {
    std::string path = _folder + "/shareImage.png";
    bool isWritten =
        !_folder.empty() && std::ofstream(path, std::ios::binary).write(png.data(), std::ssize(png)).flush();
    if (!isWritten && !_folder.empty()) Log::Warning("The picture can't be written to {}", path);
    const char* result = !isWritten                             ? "NO_PICTURE"
                         : !text.empty() && _device->Copy(text) ? "PICTURE_AND_TEXT_SHARED"
                                                                : "PICTURE_SHARED";
    _notices->ShowToast(ZVK::ReplaceTag(ZVK::Localize("SYSTEM_DEVICE", result), {{"path", path}}));
}

// ---- On every device

void ShareManager::ShareText(
    const std::string& text, const std::string& subject, const std::string& chooser, const std::string& source) {
    _native->ShareText(text, subject, chooser);
    Count(source);
}

void ShareManager::ShareImage(const std::string& png, const std::string& text, const std::string& subject,
    const std::string& chooser, const std::string& source) {
    _native->ShareImage(png, text, subject, chooser);
    Count(source);
}

void ShareManager::Count(const std::string& source) {
    _progress.Load();
    ++_progress.Values.shareCount;
    _progress.Save();
    bool isTold = LoadConfig<ShareConfig>(*_content, "Share")->enableDefaultAnalyticEvent;
    if (!isTold || !_analytics->IsDefaultEvent()) return;
    EventPayload payload{{"shareCount", _progress.Values.shareCount}};
    if (!source.empty()) payload.Add("shareSource", source);
    _analytics->TrackEvent("qxt.share", payload);
}

}  // namespace QXT
