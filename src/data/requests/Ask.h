#pragma once

#include "data/requests/Endpoint.h"

namespace ZVK {

void LogFailure(const char* name, const BaseResponse& reply);

// Sends, applies a success, and only then tells the caller, also of a refusal. With a name, a refusal is logged.
template <class Message, class Reply, class O, class F>
void Ask(O* owner, Endpoint<Message, Reply>& endpoint, const std::type_identity_t<Message>& message, F apply,
    std::type_identity_t<Answer<Reply>> done, const char* name = nullptr) {
    endpoint(message, {owner, [apply = std::move(apply), done = std::move(done), name](std::shared_ptr<Reply> reply) {
                           if (reply->IsSuccess)
                               apply(*reply);
                           else if (name)
                               LogFailure(name, *reply);
                           done(reply);
                       }});
}

}  // namespace ZVK
