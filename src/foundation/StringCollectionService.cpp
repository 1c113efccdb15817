#include "foundation/StringCollectionService.h"

#include "engine/Log.h"
#include "foundation/LocalizationManager.h"
#include "foundation/StringExtensions.h"

namespace ZVK {

std::string StringGroupModel::Get(std::string_view id) const {
    if (_stringType.empty()) return std::string(LocalizationManager::Missing);
    return Localize(_stringType, ToUpper(id));
}

std::string StringGroupModel::Get(
    std::string_view id, std::string_view defaultId, std::string_view defaultValue) const {
    if (_stringType.empty()) return std::string(LocalizationManager::Missing);
    return Localize(_stringType, ToUpper(id), _fallbackStringType, ToUpper(defaultId), defaultValue);
}

bool StringCollectionService::TryGetStringGroup(std::string_view path, StringGroupModel& group) const {
    size_t end = path.find('.');
    if (end == path.npos) end = path.find('_');  // a few are asked for without a dot
    if (end == path.npos) return false;
    std::string collection = ToUpper(path.substr(0, end));
    std::string type = collection + "_" + ToUpper(path.substr(end + 1));
    if (!LocalizationManager::HasType(type)) return false;
    group = {std::move(type), collection + "_DEFAULT"};
    return true;
}

StringGroupModel StringCollectionService::GetStringGroup(std::string_view path) const {
    StringGroupModel group;
    if (!TryGetStringGroup(path, group))
        Log::Error("[StringCollectionService] Failed to get string group because the {} is not exist.", path);
    return group;
}

}  // namespace ZVK
