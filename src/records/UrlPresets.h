#pragma once

#include "engine/Dictionary.h"
#include "engine/Record.h"

// Where things are on the network. The addresses stand in content files, never in code.

namespace ZVK {

// The game server. Roots and paths join as they stand; an endpoint without a path gives the bare root.
struct ServerUrlPreset {
    std::string RootUrl, ServerStatusUrl;
    std::string AssetBundleUrl;                            // holds a folder for each platform
    std::string LoginPageUrl;                              // of the account service
    std::string AccountUrl;                                // where that service is asked
    std::string RemoteConfigUrl;                           // all its values as one JSON object
    std::string AnalyticsUrl;                              // of the game's own analytics service
    Engine::Dictionary<std::string, std::string> APIList;  // paths by endpoint
    RECORD(ServerUrlPreset, RootUrl, ServerStatusUrl, AssetBundleUrl, LoginPageUrl, AccountUrl, RemoteConfigUrl,
        AnalyticsUrl, APIList)

    std::string GetApiUrl(std::string_view endpoint) const { return APIList.ValueOr(endpoint, {}); }
    std::string GetUrl(std::string_view endpoint) const { return RootUrl + GetApiUrl(endpoint); }
    std::string GetServerStatusUrl(std::string_view endpoint) const { return ServerStatusUrl + GetApiUrl(endpoint); }

    // The same for the project's own game server: the address is that of its endpoints.
    ServerUrlPreset At(const std::string& address) const {
        ServerUrlPreset moved = *this;
        moved.RootUrl = moved.ServerStatusUrl = address;
        moved.AssetBundleUrl = address + "../asset_bundle/Production/";
        moved.LoginPageUrl = address + "../login";
        moved.AccountUrl = address + "../account/";
        moved.RemoteConfigUrl = address + "../remote-config";
        moved.AnalyticsUrl = address + "../kelv";
        return moved;
    }
};

// Links to open outside of the game: "Discord", "PlayStore", "TermsOfService", "Survey", "Survey-Rating" and others.
struct ExternalUrlPreset {
    Engine::Dictionary<std::string, std::string> ExternalUrlList;
    RECORD(ExternalUrlPreset, ExternalUrlList)

    std::string GetUrl(std::string_view name) const { return ExternalUrlList.ValueOr(name, {}); }
};

}  // namespace ZVK
