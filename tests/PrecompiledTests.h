#pragma once
// Two out of three tests play the game, so its main headers are precompiled too.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/run/Application.h"
#include "shell/ui/Navigator.h"
#include "world/economy/Buildings.h"
