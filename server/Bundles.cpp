#include "server/Bundles.h"

#include "bundles/AssetBundleManager.h"
#include "engine/Content.h"
#include "engine/Digest.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <httplib.h>
#include <thread>

namespace Server {

using namespace Engine;
using ZVK::AssetBundle;
using ZVK::AssetBundleManager;

std::map<std::string, std::string> PackBundles(const std::map<std::string, BundleRecipe>& recipes) {
    std::map<std::string, std::string> files;
    std::string manifest, versions;
    auto add = [&](const std::string& name, std::string bundle, bool isCounted) {
        versions += name + " 0 " + ToHex(Md5(bundle)) + " " + std::to_string(isCounted ? bundle.size() : 0) + "\n";
        files[name] = std::move(bundle);
    };
    for (const auto& [name, recipe] : recipes) {
        add(name, AssetBundle::Write(recipe.Files), true);
        manifest += name;
        for (const std::string& other : recipe.DependsOn) manifest += " " + other;
        manifest += "\n";
    }
    // Clients keep it like the others, so that they needn't wait for it. Without a size it is no reason to ask a
    // player.
    add(AssetBundleManager::PlatformFolder,
        AssetBundle::Write({{AssetBundleManager::MANIFEST_NAME + std::string(".txt"), manifest}}), false);
    files["version.txt"] = std::move(versions);
    return files;
}

void SaveBundles(const std::map<std::string, std::string>& files, const std::string& folder) {
    for (const auto& [name, bytes] : files) {
        std::filesystem::path path = std::filesystem::path(folder) / name;
        std::filesystem::create_directories(path.parent_path());
        if (!(std::ofstream(path, std::ios::binary) << bytes << std::flush))
            throw std::runtime_error(path.string() + " can't be written");
    }
}

void BundleShelf::Serve(httplib::Server& http) {
    http.Get("/asset_bundle/Production/" + AssetBundleManager::PlatformFolder + "/(.+)",
        [this](const httplib::Request& request, httplib::Response& response) { Answer(request, response); });
}

void BundleShelf::SetMood(Mood mood, int requests) {
    std::lock_guard lock(_lock);
    _mood = mood;
    _moodyRequests = mood == Mood::Fine ? 0 : requests;
}

int BundleShelf::Requests(const std::string& bundle) const {
    std::lock_guard lock(_lock);
    auto found = _asked.find(bundle);
    return found == _asked.end() ? 0 : found->second;
}

bool BundleShelf::IsSilent() const {
    std::lock_guard lock(_lock);
    return _mood == Mood::Silent;
}

void BundleShelf::Answer(const httplib::Request& request, httplib::Response& response) {
    std::string name = request.matches[1];
    Mood mood = Mood::Fine;
    {
        std::lock_guard lock(_lock);
        ++_asked[name];
        if (_moodyRequests != 0) mood = _mood;
        if (_moodyRequests > 0) --_moodyRequests;
    }
    while (mood == Mood::Silent && IsSilent()) std::this_thread::sleep_for(std::chrono::milliseconds(20));
    if (mood == Mood::Silent || mood == Mood::Refusing || mood == Mood::Barred) {
        response.status = mood == Mood::Barred ? 400 : 503;
        return;
    }
    std::optional<std::string> bytes;
    if (_folder.empty()) {
        auto none = PackBundles({});
        if (none.contains(name)) bytes = none[name];
    } else {
        bytes = Content({_folder}).Read(name);
    }
    if (!bytes) {
        response.status = 404;
        return;
    }
    if (mood == Mood::Nonsense) bytes = "<!DOCTYPE html>";
    size_t end = mood == Mood::Cut ? bytes->size() / 2 : bytes->size();
    if (bytes->empty()) return response.set_content("", "text/plain");
    size_t size = bytes->size();
    response.set_content_provider(size, "application/octet-stream",
        [bytes = std::move(*bytes), end](size_t offset, size_t length, httplib::DataSink& sink) {
            if (offset < end) return sink.write(bytes.data() + offset, std::min(length, end - offset));
            std::this_thread::sleep_for(
                std::chrono::milliseconds(50));  // what came by then is seen before it breaks off
            return false;
        });
}

}  // namespace Server
