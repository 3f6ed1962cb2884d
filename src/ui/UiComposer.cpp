#include "ui/UiComposer.h"

namespace mapwright {

UiComposer::UiComposer(UiHierarchyProvider& interface, ScreenStack& windows, CurrencyContainerManager& currencies,
                       Input& input)
    : interface_(interface), windows_(windows), currencies_(currencies), input_(input) {}

void UiComposer::Initialize() {
    interface_.SetVisible(false);
    currencies_.Initialize();
    scope_.Add(input_.back.Connect([this] { windows_.PressBack(); }));
    scope_.Add(windows_.changed.Connect([this] { UpdateUiHierarchyVisibility(); }));
}

void UiComposer::UpdateUiHierarchyVisibility() {
    bool isHudHidden = false;
    for (int place = 0; place < windows_.Count(); ++place) isHudHidden |= windows_.At(place)->Row().hidesHud;
    for (auto* layer : {&interface_.worldCanvas, &interface_.hud, &interface_.topHud}) layer->SetActive(!isHudHidden);
    interface_.backHud.SetActive(windows_.Count() == 0);
}

}  // namespace mapwright
