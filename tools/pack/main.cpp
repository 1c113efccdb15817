// pack PROJECT CONTENT OUT: packs the asset bundles that the lists under PROJECT/assets/bundles name, and writes them
// to OUT with their manifest and "version.txt", as the game server gives them out. Those that come with the client go
// to CONTENT as well. Files that aren't there, since their art isn't installed, are left out. OUT is left as it
// is while it is newer than all that it is made of.

#include "bundles/AssetBundleConstant.h"
#include "bundles/AssetBundleManager.h"
#include "engine/Content.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "records/Records.h"
#include "server/Bundles.h"
#include "server/Tables.h"
#include "tools/pack/Banners.h"
#include "tools/pack/Figures.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <malloc.h>

using namespace Engine;

namespace {

struct ListedBundle {
    Dictionary<std::string, std::string> Assets;  // files by the names under which they are asked for
    Dictionary<std::string, BannerArt> Banners;   // pictures that are put together here
    std::optional<EventArt> Event;                // likewise
    std::vector<std::string> DependsOn;
    RECORD(ListedBundle, Assets, Banners, Event, DependsOn)
};

std::map<std::string, Server::BundleRecipe> ReadLists(Content& content, const std::string& baked) {
    std::map<std::string, Server::BundleRecipe> recipes;
    for (const std::string& file : content.List("bundles")) {
        JsonReading how{
            .Warn = [&](std::string_view problem) { Log::Error("{}: {}", file, problem); }, .IsContent = true};
        auto list = ReadJson<Dictionary<std::string, ListedBundle>>(*content.Read(file), how);
        if (!list) throw std::runtime_error(file + " isn't JSON");
        for (const auto& [name, bundle] : *list) {
            Server::BundleRecipe recipe{{}, bundle.DependsOn};
            for (const auto& [asset, source] : bundle.Assets)
                if (auto bytes = content.Read(source))
                    recipe.Files[asset + std::filesystem::path(source).extension().string()] = std::move(*bytes);
            for (const auto& [banner, art] : bundle.Banners) recipe.Files.merge(MakeBanner(banner, art, baked));
            if (bundle.Event) recipe.Files.merge(MakeEventBanners(*bundle.Event, baked));
            if (!recipe.Files.empty()) recipes[name] = std::move(recipe);
        }
    }
    return recipes;
}

// Whether nothing in the folders, nor this program, has changed since then.
bool IsNewest(const std::string& file, std::initializer_list<std::string> folders) {
    std::error_code none;
    auto made = std::filesystem::last_write_time(file, none);
    if (none || std::filesystem::last_write_time("/proc/self/exe") > made) return false;
    if (made > std::filesystem::file_time_type::clock::now()) return false;  // the clock was set back
    for (const std::string& folder : folders)
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.last_write_time(none) > made) return false;
    return true;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 4) return std::cerr << "pack PROJECT CONTENT OUT\n", 2;
    std::string assets = std::string(arguments[1]) + "/assets", built = arguments[2], out = arguments[3];
    std::string done = out + "/packed";  // written last, with the time of the beginning
    auto begun = std::filesystem::file_time_type::clock::now();
    // Keeps what one picture leaves for the next: to get it from the system each time took longer than all the rest.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 256 << 20);
    try {
        if (IsNewest(done, {assets, built + "/baked"})) return 0;
        ZVK::AddRecords();
        Content content({assets, built});
        auto recipes = ReadLists(content, built + "/baked");
        for (auto& [name, layout] : MakeFigures(content, Server::Tables(assets + "/server").Items)) {
            recipes["battle_char"].Files[name + ".json"] = layout;
            recipes["battle_char_0"].Files[name + ".json"] = layout;  // comes with the client, for the first battles
        }
        auto files = Server::PackBundles(recipes);
        std::filesystem::remove_all(out);
        Server::SaveBundles(files, out);

        auto tags = content.Load<ZVK::AssetBundleTags>("assetbundle-tag");
        if (!tags) return 1;
        std::erase_if(files, [&](const auto& file) {
            return std::none_of(tags->bundles.begin(), tags->bundles.end(), [&](const auto& entry) {
                return entry.bundleName == file.first && entry.tag == ZVK::AssetBundleConstant::LOCAL_BUNDLE_TAG;
            });
        });
        Server::SaveBundles(files, built + "/AssetBundles/" + ZVK::AssetBundleManager::PlatformFolder);
        std::ofstream(done).close();
        std::filesystem::last_write_time(done, begun);
    } catch (const std::exception& problem) {
        Log::Error("{}", problem.what());
        return 1;
    }
}
