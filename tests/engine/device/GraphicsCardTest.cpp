#include "engine/device/GraphicsCard.h"

#include <gtest/gtest.h>

namespace mapwright {
namespace {

TEST(GraphicsCard, ProcessorsThatPlayTheCardAreKnownByTheirDrivers) {
    for (auto* driver : {"llvmpipe (LLVM 15.0.6, 256 bits)", "softpipe", "Software Rasterizer", "GDI Generic",
                         "virgl (LLVMPIPE (LLVM 17.0.6, 256 bits))", "Google SwiftShader",
                         "ANGLE (Google, Vulkan 1.3.0 (SwiftShader Device (Subzero)), SwiftShader driver)",
                         "ANGLE (Microsoft, Microsoft Basic Render Driver Direct3D11 vs_5_0 ps_5_0)"})
        EXPECT_TRUE(IsCardEmulated(driver)) << driver;
    for (auto* driver :
         {"Adreno (TM) 640", "Mali-G78", "PowerVR Rogue GE8320", "NVIDIA GeForce RTX 3060/PCIe/SSE2",
          "Mesa Intel(R) UHD Graphics 620 (KBL GT2)", "AMD Radeon RX 6600 (radeonsi, navi23, LLVM 15.0.7)",
          "SVGA3D; build: RELEASE;  LLVM;", "virgl (AMD Radeon Graphics)", ""})
        EXPECT_FALSE(IsCardEmulated(driver)) << driver;
}

}  // namespace
}  // namespace mapwright
