#include "engine/device/HeapMemory.h"

#include <malloc.h>

namespace mapwright {

HeapMemory HeapMemory::Now() {
    const auto heap = mallinfo2();
    return {heap.uordblks + heap.hblkhd, heap.arena + heap.hblkhd};
}

}  // namespace mapwright
