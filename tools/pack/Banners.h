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
std::map<std::string, std::string> MakeBanner(const std::string& name, const BannerArt& art,
    const std::filesystem::path& baked);
