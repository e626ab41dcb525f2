/*
 * Counts allocations per thread by replacing the global operators, or through a hook where the
 * address sanitizer supplies its own.
 */
#include "tests/Allocations.h"

#include <cstdlib>
#include <new>

static thread_local long count = 0;

long allocations() { return count; }

#ifdef __SANITIZE_ADDRESS__
// The sanitizer has its own `new`, and reports each call.
extern "C" void __sanitizer_malloc_hook(const volatile void*, std::size_t) { ++count; }
#else
void* operator new(std::size_t bytes) {
    ++count;
    // malloc(0) may return null, which would pass for a failure, so zero bytes become one.
    if (void* memory = std::malloc(bytes ? bytes : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
#endif
