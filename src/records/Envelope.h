#pragma once

#include "records/Bases.h"

// What all bodies and replies have in common. Bodies are plain: name their fields in braces, unset ones go out as they
// stand. Replies derive from `BaseResponse` and are shared, since signals carry them on.

// The many bodies that only say who asks.
#define PLAYER_MESSAGE(Self)                                                                                           \
    struct Self {                                                                                                      \
        std::string PlayerId;                                                                                          \
        RECORD(Self, PlayerId)                                                                                         \
    }

namespace ZVK::HttpRequest {

// The side effects of an action, which may come with any reply; see Attachments.h.
RECORD_ROOT(IAttachItem);

struct DefaultAttachable {
    std::vector<std::shared_ptr<IAttachItem>> Attachments;
    RECORD_FAMILY(DefaultAttachable, Attachments)

    // The first attachment of a class, or null.
    template <class T>
    std::shared_ptr<T> Get() const {
        for (auto& item : Attachments)
            if (auto found = std::dynamic_pointer_cast<T>(item)) return found;
        return nullptr;
    }
    // Unless there is one of its class already; `replace` removes that first.
    template <class T>
    void AddAttach(std::shared_ptr<T> item, bool replace = false) {
        if (Get<T>() && !replace) return;
        RemoveAttached<T>();
        Attachments.push_back(std::move(item));
    }
    template <class T>
    bool RemoveAttached() {
        auto found = Get<T>();
        if (found) Attachments.erase(std::find(Attachments.begin(), Attachments.end(), found));
        return found != nullptr;
    }
};

struct BaseResponse : DefaultAttachable {
    bool IsSuccess = true;  // whether the HTTP status is 200, whatever the reply says
    int64_t ErrorCode = 0;
    std::string ErrorDesc;
    int64_t StatusCode = 0;  // of HTTP
    RECORD_OF(BaseResponse, DefaultAttachable, IsSuccess, ErrorCode, ErrorDesc, StatusCode)
};

// Level-ups and experience are only taken from replies of this kind.
RECORD_KIND(BaseZvkResponse, BaseResponse);

// Borrowed heroes are told of their battles by replies of this kind.
RECORD_KIND(BattleResultResponse, BaseZvkResponse);

}  // namespace ZVK::HttpRequest
