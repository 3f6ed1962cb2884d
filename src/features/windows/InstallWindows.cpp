#include "features/windows/InstallWindows.h"

#include "shell/ui/GenericMessageWindow.h"
#include "shell/ui/WindowTable.h"

namespace mapwright {

void InstallWindows(Container& scene) { BindWindow<GenericMessageWindow>(scene, {.lazy = true}); }

}  // namespace mapwright
