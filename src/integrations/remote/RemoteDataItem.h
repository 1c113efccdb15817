#pragma once

#include "engine/Dictionary.h"

#include <string>

namespace QXT {

// What the remote configuration says: texts by key.
class RemoteDataItem {
public:
    using Data = Engine::Dictionary<std::string, std::string>;
    RemoteDataItem() = default;
    explicit RemoteDataItem(Data data) : _data(std::move(data)) {}

    bool IsEmpty() const { return _data.empty(); }
    bool HasKey(std::string_view key) const { return _data.Contains(key); }
    std::string GetValue(std::string_view key) const { return _data.ValueOr(key, {}); }
    const Data& GetAll() const { return _data; }

private:
    Data _data;
};

struct IRemoteDataHandler {
    virtual ~IRemoteDataHandler() = default;
    virtual void OnReceiveRemoteData(const RemoteDataItem& item) = 0;
};

}  // namespace QXT
