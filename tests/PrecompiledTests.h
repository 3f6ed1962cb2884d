#pragma once
// Two tests of three play the game, so they read what it is made of.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/run/Application.h"
#include "shell/ui/Navigator.h"
#include "world/economy/Buildings.h"
