#include "shell/ui/UiComposer.h"

#include <fmt/ranges.h>

#include <ranges>

#include "world/economy/AdsService.h"

namespace mapwright {

UiComposer::UiComposer(UiHierarchyProvider& interface, ScreenStack& windows, CurrencyContainerManager& currencies,
                       Input& input, Commands& commands, const AdsService* ads)
    : interface_(interface),
      windows_(windows),
      currencies_(currencies),
      input_(input),
      commands_(commands),
      ads_(ads) {}

void UiComposer::Initialize() {
    interface_.SetVisible(false);
    currencies_.Initialize();
    scope_.Add(input_.BackPressed.Connect([this] { PressBack(); }));
    scope_.Add(windows_.Changed.Connect([this] { UpdateUiHierarchyVisibility(); }));
    AddCommands();
}

// The window under a rewarded ad must stay open: it waits to give the reward.
void UiComposer::PressBack() {
    if (!ads_ || !ads_->IsRewardedShown()) windows_.PressBack();
}

void UiComposer::AddCommands() {
    scope_.Add(commands_.Add("window", "NAME", [this](std::string name) {
        auto row = std::ranges::find(windows_.Table(), name, &WindowRow::id);
        if (row == windows_.Table().end()) throw Commands::Error(fmt::format("there is no window \"{}\"", name));
        windows_.Push(windows_.GetScreen(**row), (*row)->giveSample);
    }));
    scope_.Add(commands_.Add("windows", "", [this] {
        return fmt::format("{}", fmt::join(windows_.Table() | std::views::transform(&WindowRow::id), "\n"));
    }));
    scope_.Add(commands_.AddState("windows", [this] {
        std::vector<std::string> open;
        for (int place = 0; place < windows_.Count(); ++place) open.push_back(windows_.At(place)->Row().id);
        return open;
    }));
}

void UiComposer::UpdateUiHierarchyVisibility() {
    const bool isHudHidden = windows_.IsAnyOpen(&WindowOptions::hidesHud);
    for (auto* layer : {&interface_.worldCanvas, &interface_.hud, &interface_.topHud}) layer->SetActive(!isHudHidden);
    // These layers keep working while invisible: a popup may be waiting for the window.
    for (auto* layer : {&interface_.sectorLocks, &interface_.popups, &interface_.pointerCanvas})
        layer->alpha = isHudHidden ? 0 : 1;
    interface_.backHud.SetActive(windows_.Count() == 0);
}

}  // namespace mapwright
