#include "bundles/BundleCache.h"

#include "engine/Digest.h"
#include "engine/Log.h"
#include "foundation/StringExtensions.h"

#include <charconv>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace ZVK {

namespace fs = std::filesystem;

namespace {

constexpr auto KeptUnused = std::chrono::hours(24 * 150);
// Left free on the disk for the settings, which can't be downloaded again.
constexpr uintmax_t Reserve = 8 << 20;  // bytes

// Nothing at all counts as 0.
template <class T>
bool ReadNumber(std::string_view text, T& value) {
    if (text.data() == nullptr) return true;
    auto [end, problem] = std::from_chars(text.data(), text.data() + text.size(), value);
    return problem == std::errc() && end == text.data() + text.size();
}

std::string MakePassingFolder() {
    std::string folder = (fs::temp_directory_path() / "bundles-XXXXXX").string();
    if (!mkdtemp(folder.data())) Log::Error("There is no place for bundles: {}", folder);
    return folder;
}

}  // namespace

std::optional<AssetBundleVersionInfo> AssetBundleVersionInfo::Read(
    std::string_view crc, std::string_view hash, std::string_view size) {
    AssetBundleVersionInfo info;
    if (!ReadNumber(crc, info.AssetCrc) || !ReadNumber(size, info.Size)) return std::nullopt;
    if (hash.data() == nullptr) return info;
    if (hash.size() != 32 || hash.find_first_not_of("0123456789abcdefABCDEF") != hash.npos) return std::nullopt;
    info.AssetHash = ToLower(hash);
    return info;
}

bool AssetBundleVersionInfo::Fits(std::string_view bytes) const {
    if (Size != 0 && Size != bytes.size()) return false;
    return AssetHash == AssetBundleVersionInfo().AssetHash || AssetHash == ToHex(Md5(bytes));
}

BundleCache::BundleCache() : _folder(MakePassingFolder()), _isPassing(true) {}

BundleCache::BundleCache(std::string folder) : _folder(std::move(folder)) {
    std::error_code ignored;
    fs::create_directories(_folder, ignored);
    std::vector<fs::path> old;  // and what was being written when the client ended
    for (const auto& file : fs::recursive_directory_iterator(_folder, ignored))
        if (file.is_regular_file(ignored) &&
            (file.path().extension() == ".part" ||
                fs::file_time_type::clock::now() - file.last_write_time(ignored) > KeptUnused))
            old.push_back(file.path());
    for (const fs::path& path : old) fs::remove(path, ignored);
}

BundleCache::~BundleCache() {
    std::error_code ignored;
    if (_isPassing) fs::remove_all(_folder, ignored);
}

bool BundleCache::IsSafe(std::string_view name) {
    return !name.empty() && name.front() != '/' && name.find("..") == name.npos && name.find('\\') == name.npos &&
           name.find('\0') == name.npos;
}

std::string BundleCache::PathOf(const std::string& name, const AssetBundleVersionInfo& version) const {
    return _folder + "/" + name + "/" + version.AssetHash;
}

bool BundleCache::Has(const std::string& name, const AssetBundleVersionInfo& version) const {
    std::error_code problem;
    std::string path = PathOf(name, version);
    uint64_t size = fs::file_size(path, problem);
    if (problem || (version.Size != 0 && version.Size != size)) return false;
    fs::last_write_time(path, fs::file_time_type::clock::now(), problem);  // it is still wanted
    return true;
}

std::optional<std::string> BundleCache::Read(const std::string& name, const AssetBundleVersionInfo& version) const {
    std::ifstream file(PathOf(name, version), std::ios::binary);
    if (!file) return std::nullopt;
    std::ostringstream bytes;
    bytes << file.rdbuf();
    if (!version.Fits(bytes.view())) return std::nullopt;
    return std::move(bytes).str();
}

bool BundleCache::Write(const std::string& name, const AssetBundleVersionInfo& version, std::string_view bytes) const {
    std::string path = PathOf(name, version), draft = path + ".part";
    std::error_code problem;
    fs::create_directories(fs::path(path).parent_path(), problem);
    bool isKept = fs::space(_folder, problem).available >= bytes.size() + Reserve;
    if (isKept) {
        std::ofstream file(draft, std::ios::binary);
        file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        file.close();
        if (file) fs::rename(draft, path, problem);
        isKept = file && !problem;
    }
    if (isKept) return true;
    fs::remove(draft, problem);  // or it would take what room there is
    Log::Error("Can't keep AssetBundle {}", name);
    return false;
}

void BundleCache::DeleteOtherVersions(const std::string& name, const AssetBundleVersionInfo& version) const {
    std::error_code ignored;
    std::vector<fs::path> others;  // folders hold the bundles whose names go on
    for (const auto& file : fs::directory_iterator(_folder + "/" + name, ignored))
        if (file.is_regular_file(ignored) && file.path().filename() != version.AssetHash) others.push_back(file.path());
    for (const fs::path& path : others) fs::remove(path, ignored);
}

}  // namespace ZVK
