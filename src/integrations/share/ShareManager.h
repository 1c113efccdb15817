#pragma once

#include "integrations/Framework.h"

namespace Engine {
class Device;
}

namespace QXT {

class AnalyticManager;
class DeviceManager;

// From "Share/ShareConfig".
struct ShareConfig {
    bool enableDefaultAnalyticEvent = true;
    RECORD(ShareConfig, enableDefaultAnalyticEvent)
};

struct ShareProgress {
    static constexpr const char* KEYWORD = "_ShareProgress_";
    int32_t shareCount = 0;
    RECORD(ShareProgress, shareCount)
};

// The device's own way of handing something to others. It opens, and what the player does there stays his own affair.
class ShareNative : public Service {
public:
    virtual void ShareText(const std::string& text, const std::string& subject, const std::string& chooser) = 0;
    virtual void ShareImage(
        const std::string& png, const std::string& text, const std::string& subject, const std::string& chooser) = 0;
};

// A desktop has no share sheet. Texts go into the clipboard, also those that belong to a picture, and the last picture
// lies in the client's folder: the player is told where. Without a folder there are no pictures.
class DesktopShare : public ShareNative {
public:
    explicit DesktopShare(std::string folder = {}) : _folder(std::move(folder)) {}
    void ShareText(const std::string& text, const std::string& subject, const std::string& chooser) override;
    void ShareImage(const std::string& png, const std::string& text, const std::string& subject,
        const std::string& chooser) override;

private:
    std::string _folder;
    Inject<Device> _device;
    Inject<DeviceManager> _notices;
};

// Shares a text or a picture, and counts that.
class ShareManager : public Service {
public:
    void ShareText(const std::string& text, const std::string& subject = {}, const std::string& chooser = {},
        const std::string& source = {});
    void ShareImage(const std::string& png, const std::string& text = {}, const std::string& subject = {},
        const std::string& chooser = {}, const std::string& source = {});

private:
    void Count(const std::string& source);

    Inject<ShareNative> _native;
    Inject<AnalyticManager> _analytics;
    Inject<Content> _content;
    Progress<ShareProgress> _progress;
};

}  // namespace QXT
