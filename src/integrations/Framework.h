#pragma once

#include "engine/Container.h"
#include "engine/Content.h"
#include "engine/Json.h"
#include "engine/Settings.h"

#include <memory>
#include <string>

// What the services to the outside (accounts, advertisements, analytics, purchases) have in common. They live in the
// namespace QXT, and are found like all others: `Inject<QXT::DeviceManager>`. Each has a configuration, mostly a record
// of its progress, and integrators for the vendors it may use.

namespace QXT {

using namespace Engine;

// The configuration of a service: "Account/AccountConfig", or else the one that the service brings along,
// "_Account_/AccountConfig". Without one that can be read, a new record.
template <class T>
std::shared_ptr<const T> LoadConfig(Content& content, const std::string& package, std::string name = {}) {
    if (name.empty()) name = package + "Config";
    for (const std::string& folder : {package, "_" + package + "_"})
        if (std::string path = folder + "/" + name; content.Read(path + ".json"))
            if (auto config = content.Load<T>(path)) return config;
    return std::make_shared<const T>();
}

// A record that is kept on the device: `struct AccountProgress { static constexpr auto KEYWORD = "…"; … }`.
template <class T>
class Progress : public Service {
public:
    T Values;

    // False when nothing is stored; the values stay then. Those that the stored record lacks stay in any case.
    bool Load() { return ReadJson(_settings->GetText(T::KEYWORD), *T::Record().Type, &Values); }
    void Save() {
        _settings->SetText(T::KEYWORD, WriteJson(Values));
        _settings->Flush();
    }
    void Clear() {
        _settings->Delete(T::KEYWORD);
        _settings->Flush();
    }

private:
    Inject<Settings> _settings;
};

// The link to a vendor's library.
class BaseIntegrator : public Service {
public:
    bool IsInitialized() const { return _isInitialized; }
    void Init() {
        if (!std::exchange(_isInitialized, true)) InitSDK();
    }

protected:
    virtual void InitSDK() = 0;

private:
    bool _isInitialized = false;
};

}  // namespace QXT
