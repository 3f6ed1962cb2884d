#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {

UiHierarchyProvider::UiHierarchyProvider(Node& interface)
    : root(interface),
      worldCanvas(root.Find("WorldCanvas")),
      sectorLocks(root.Find("SectorLocks")),
      popups(root.Find("Popups")),
      backHud(root.Find("BackHud")),
      hud(root.Find("Hud")),
      topHud(root.Find("TopHud")),
      pointerCanvas(root.Find("PointerCanvas")),
      windowCanvas(root.Find("WindowCanvas")),
      currencyContainer(root.Find("CurrencyContainer")),
      iconFlyResourceContainer(root.Find("IconFlyResources")),
      iconWithBackgroundFlyResourceContainer(root.Find("IconWithBackgroundFlyResources")),
      guideCanvas(root.Find("GuideCanvas")),
      loadingSpinner(root.Find("LoadingSpinner")),
      fade(root.Find("Fade")),
      debugObject(root.Find("DebugObject")) {}

void UiHierarchyProvider::SetVisible(bool isVisible) {
    root.alpha = isVisible ? 1 : 0;
    root.catchesTouches = isVisible;
}

}  // namespace mapwright
