#include "engine/device/HeapMemory.h"

#include <malloc.h>

namespace mapwright {

HeapMemory HeapMemory::Now() {
    const auto heap = mallinfo2();
    return {heap.uordblks + heap.hblkhd, heap.arena + heap.hblkhd};
}

void ShareFreedMemory() {
    constexpr int most = 16 << 20;  // this much is kept, since getting memory anew for each large picture is slow
    mallopt(M_ARENA_MAX, 2);
    mallopt(M_TRIM_THRESHOLD, most);
    mallopt(M_MMAP_THRESHOLD, most);
}

}  // namespace mapwright
