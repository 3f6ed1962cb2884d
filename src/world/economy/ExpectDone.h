#pragma once
#include "engine/flow/Commands.h"
#include "world/economy/Refusal.h"

namespace mapwright {

// For commands that act as the player: turns a refusal into the command's error, with the same reason.
inline void ExpectDone(const Refusal& refusal) {
    if (refusal.IsRefused()) throw Commands::Error(std::string(refusal.reason));
}

}  // namespace mapwright
