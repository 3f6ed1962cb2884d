#pragma once
#include <cstddef>

namespace mapwright {

// How much of its heap the program uses, and how much memory the heap has taken from the system, in bytes.
struct HeapMemory {
    std::size_t allocated = 0, reserved = 0;
    static HeapMemory Now();
};

// Makes threads share the memory that they free, and return it to the system. By default, each thread keeps as much as
// it has ever used.
void ShareFreedMemory();

}  // namespace mapwright
