#pragma once
#include "engine/flow/Commands.h"
#include "world/economy/Refusal.h"

namespace mapwright {

// For commands that do what a player does: turns a refusal into the command's error, with the game's own reason.
inline void ExpectDone(const Refusal& refusal) {
    if (refusal.IsRefused()) throw Commands::Error(std::string(refusal.reason));
}

}  // namespace mapwright
