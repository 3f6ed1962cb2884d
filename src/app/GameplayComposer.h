#pragma once
#include "engine/flow/Container.h"

namespace mapwright {

// The life of the main map's services, step by step. They end by themselves with their scene, in reverse order.
namespace GameplayComposer {

void Install(Container& scene);
void Initialize(Container& scene);  // fails if any of its steps does
void StartLogic(Container& scene);
void Tick(Container& scene);
void LateTick(Container& scene);

}  // namespace GameplayComposer

}  // namespace mapwright
