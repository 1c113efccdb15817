#pragma once

#include "engine/Owner.h"
#include "engine/Record.h"
#include "foundation/StringExtensions.h"

namespace Kelv {

enum class Platform {
    UNKNOWN = -1,
    WEBGL = 1,
    IOS = 2,
    ANDROID = 4,
    AMAZON = 8,
    WINDOWS = 16,
    DESKTOP = 32,
    TVOS = 64,
    MACOS = 128,
    ENGINE = 256,
};
ENUM_NAMES(Platform, UNKNOWN, WEBGL, IOS, ANDROID, AMAZON, WINDOWS, DESKTOP, TVOS, MACOS, ENGINE)

// As the service writes them.
inline std::string ToLowercase(Platform platform) { return ZVK::ToLower(Engine::NameOf(platform)); }

// What a phone tells of itself and, when he agrees, of its owner. On a desktop nothing is bound to it.
struct IPhone {
    virtual ~IPhone() = default;
    virtual Platform ToKelvPlatform() const = 0;
    virtual bool IsOnCarrier() const = 0;  // rather than in a local network
    // False when it has no such id. The answer is empty when its owner doesn't want to be followed.
    virtual bool RequestAdvertisingId(Engine::Callback<const std::string&> answer) = 0;
    virtual std::string AndroidId() const = 0;  // empty on others
};

}  // namespace Kelv
