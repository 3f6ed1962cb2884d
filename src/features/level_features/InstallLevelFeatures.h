#pragma once

namespace mapwright {

class Container;

// Installs the rules of a level's side incomes and boosts without their windows.
void InstallLevelFeatureRules(Container& scene);

}  // namespace mapwright
