#pragma once

#include "engine/Container.h"

#include <string>
#include <vector>

namespace Engine {

class Lifecycle;
class ProtectedSettings;

// What the device offers besides its screen, sound and network.
class Device : public Service {
public:
    // In the browser, or whatever the player opens such addresses with. False, with a warning in the log, when that
    // can't be, or when it is anything but http, https or mailto.
    bool OpenUrl(const std::string& url);
    // Opens the mail program with a mail that the player may change and send.
    bool WriteMail(const std::string& address, const std::string& subject, const std::string& body);

    virtual bool Copy(const std::string& text) = 0;  // false without a clipboard
    virtual std::string Paste() = 0;

    // Two letters each, as in "id" and "ID"; empty when the device doesn't tell.
    virtual std::string Language() = 0;
    virtual std::string Country() = 0;
    // Stays the same as long as the client's data does.
    virtual std::string Id() = 0;

    // Whether there is a network that leads to the server in that address. It needn't answer.
    virtual bool HasWayTo(const std::string& url) = 0;
    bool HasNetwork() { return HasWayTo(""); }  // one that leads anywhere else
    virtual bool HasNetworkTime() = 0;          // whether the clock is set by the network, not by hand
    // Whether the screen stays on though nobody touches it.
    virtual void SetAwake(bool isAwake) = 0;
    // Ends the application after this frame and starts it anew.
    virtual void Restart() = 0;

protected:
    virtual bool Open(const std::string& url) = 0;
};

// Where a program of that name keeps what belongs to its user; made when it isn't there.
std::string FolderOfUser(const std::string& program);

class LinuxDevice : public Device {
public:
    bool Copy(const std::string& text) override;
    std::string Paste() override;
    std::string Language() override;
    std::string Country() override;
    std::string Id() override;
    bool HasWayTo(const std::string& url) override;
    bool HasNetworkTime() override;
    void SetAwake(bool isAwake) override;
    void Restart() override;

protected:
    bool Open(const std::string& url) override;

private:
    Inject<ProtectedSettings> _settings;
    Inject<Lifecycle> _lifecycle;
};

// Touches nothing outside the client: for tests, which see what was asked of it, and for runs without a screen.
class SimulatedDevice : public Device {
public:
    std::vector<std::string> OpenedUrls;
    std::string Clipboard, LanguageCode = "en", CountryCode = "US";
    bool IsConnected = true, IsAwake = true;
    int Restarts = 0;

    bool Copy(const std::string& text) override {
        Clipboard = text;
        return true;
    }
    std::string Paste() override { return Clipboard; }
    std::string Language() override { return LanguageCode; }
    std::string Country() override { return CountryCode; }
    std::string Id() override { return "simulated"; }
    bool HasWayTo(const std::string&) override { return IsConnected; }
    bool HasNetworkTime() override { return true; }
    void SetAwake(bool isAwake) override { IsAwake = isAwake; }
    void Restart() override { ++Restarts; }

protected:
    bool Open(const std::string& url) override {
        OpenedUrls.push_back(url);
        return true;
    }
};

}  // namespace Engine
