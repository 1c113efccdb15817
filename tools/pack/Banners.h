#pragma once

#include "engine/Record.h"

#include <filesystem>
#include <map>
#include <string>
#include <vector>

// Who stands before which place on a summon banner. The first hero is in front, the others beside it.
struct BannerArt {
    std::string Place;
    std::vector<std::string> Heroes;
    RECORD(BannerArt, Place, Heroes)
};

// The banner's picture and its thumbnail, as the bytes of files named after it. Empty when the art isn't there.
std::map<std::string, std::string> MakeBanner(
    const std::string& name, const BannerArt& art, const std::filesystem::path& baked);

// An event's hero, where it takes place, and where its store is, if it has one.
struct EventArt {
    std::string Hero, Place, Store;
    RECORD(EventArt, Hero, Place, Store)
};

// The event's pictures: "banner" for lists, "banner_bg" behind its own screen, "banner_offer" for the offer at home,
// and the last two again for its store.
std::map<std::string, std::string> MakeEventBanners(const EventArt& art, const std::filesystem::path& baked);
