#pragma once

#include "engine/Owner.h"

#include <string>
#include <string_view>

namespace ZVK {

// The texts of a popup or a notice, by keys such as "HEADER_TITLE", "LABEL_DESCRIPTION" and "BUTTON_OK".
class StringGroupModel {
public:
    StringGroupModel() = default;  // has no texts
    StringGroupModel(std::string stringType, std::string fallbackStringType)
        : _stringType(std::move(stringType)), _fallbackStringType(std::move(fallbackStringType)) {}

    std::string Get(std::string_view id) const;
    // For captions that a group may leave out: then the collection's "default" group has them.
    std::string Get(std::string_view id, std::string_view defaultId, std::string_view defaultValue) const;

private:
    std::string _stringType, _fallbackStringType;
};

struct IStringCollectionService {
    virtual ~IStringCollectionService() = default;
    virtual bool TryGetStringGroup(std::string_view path, StringGroupModel& group) const = 0;
    virtual StringGroupModel GetStringGroup(std::string_view path) const = 0;
};

// Finds texts by a dotted path of collection and group: "popup.no_connection" are those of string type
// "POPUP_NO_CONNECTION", see LocalizationManager.h. Popups name their texts so.
class StringCollectionService : public Engine::Service, public IStringCollectionService {
public:
    bool TryGetStringGroup(std::string_view path, StringGroupModel& group) const override;
    StringGroupModel GetStringGroup(std::string_view path) const override;
};

}  // namespace ZVK
