#pragma once

#include "engine/Log.h"

#include <exception>
#include <string_view>

namespace Engine {

// Runs a hook. One that fails is reported, and the rest of the frame goes on.
template <class F>
void Guard(std::string_view owner, std::string_view hook, F call) {
    try {
        call();
    } catch (const std::exception& failure) {
        Log::Error("{}.{} failed: {}", owner, hook, failure.what());
    }
}

}  // namespace Engine
