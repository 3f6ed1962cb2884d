#pragma once

namespace mapwright {

class Container;

// What the automatic player needs of the side incomes and boosts of a level: their rules, without a window.
void InstallLevelFeatureRules(Container& scene);

}  // namespace mapwright
