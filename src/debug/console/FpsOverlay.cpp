#include "debug/console/FpsOverlay.h"

#include "engine/data/Record.h"
#include "engine/device/HeapMemory.h"
#include "engine/device/Screen.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {

void FpsOverlay::Fields(RecordFields& field) { field("refreshTime", refreshTime); }

void FpsOverlay::Draw(Painter&) { AddFrame(screen_.Figures().frameSeconds); }

void FpsOverlay::AddFrame(float seconds) {
    if (const auto reading = rate_.Add(seconds, refreshTime)) Write(*reading);
}

void FpsOverlay::Write(float framerate) {
    constexpr std::size_t megabyte = 1'048'576;
    const auto [allocated, reserved] = HeapMemory::Now();
    node.Get<Text>().Set(fmt::format("FPS: {:.1f} {}mb / {}mb", framerate, allocated / megabyte, reserved / megabyte));
}

}  // namespace mapwright
