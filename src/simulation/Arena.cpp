#include "simulation/Arena.h"

#include <cstdlib>

namespace ZVK::Battle {

namespace {
// The sanitizers only see a wrong access beyond a piece when each piece comes from the allocator.
#if defined(__SANITIZE_ADDRESS__)
constexpr size_t BlockSize = 0;
#elif defined(__has_feature)
#if __has_feature(address_sanitizer)
constexpr size_t BlockSize = 0;
#else
constexpr size_t BlockSize = 32 * 1024;
#endif
#else
constexpr size_t BlockSize = 32 * 1024;
#endif
}  // namespace

Arena::~Arena() {
    while (_blocks) std::free(std::exchange(_blocks, _blocks->Previous));
}

void* Arena::TakeFromNewBlock(size_t bytes) {
    size_t size = std::max(BlockSize, bytes + sizeof(Block));
    void* memory = std::malloc(size);
    if (!memory) throw std::bad_alloc();
    _blocks = new (memory) Block{_blocks};
    _next = static_cast<char*>(memory) + sizeof(Block);
    _end = static_cast<char*>(memory) + size;
    return Take(bytes);
}

}  // namespace ZVK::Battle
