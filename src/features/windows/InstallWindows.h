#pragma once

namespace mapwright {

class Container;

void InstallWindows(Container& scene);

}  // namespace mapwright
