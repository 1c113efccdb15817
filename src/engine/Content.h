#pragma once

#include "engine/Container.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Engine {

struct RecordInfo;

// The files that the client brings along or has downloaded, by path: "layouts/popups/choice.json".
// Folders are asked in the order given, so that a later one only fills gaps.
class Content : public Service {
public:
    explicit Content(std::vector<std::string> folders) : _folders(std::move(folders)) {}

    // Null when there is no such file. Paths that lead out of the folders are none.
    std::optional<std::string> Read(std::string_view path) const;
    // The paths of all files right in a folder, by name.
    std::vector<std::string> List(std::string_view folder) const;

    // A typed configuration asset, read once and shared. Null, with an error in the log, when it can't be had.
    template <class T>
    std::shared_ptr<const T> Load(std::string_view path) {
        return std::static_pointer_cast<const T>(LoadRecord(T::Record(), path));
    }
    std::shared_ptr<void> LoadRecord(const RecordInfo& record, std::string_view path);

private:
    std::vector<std::string> _folders;
    std::unordered_map<std::string, std::shared_ptr<void>> _records;
};

}  // namespace Engine
