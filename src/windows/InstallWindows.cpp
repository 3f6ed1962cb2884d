#include "windows/InstallWindows.h"

#include "ui/WindowTable.h"
#include "windows/GenericMessageWindow.h"

namespace mapwright {

void InstallWindows(Container& scene) { BindWindow<GenericMessageWindow>(scene, {.lazy = true}); }

}  // namespace mapwright
