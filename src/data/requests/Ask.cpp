#include "data/requests/Ask.h"

#include "engine/Log.h"

namespace ZVK {

void LogFailure(const char* name, const BaseResponse& reply) {
    Log::Error("{} Failed : {} (Code {})", name, reply.ErrorDesc, reply.ErrorCode);
}

}  // namespace ZVK
