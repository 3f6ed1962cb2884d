#include "features/capture/machine/ui/CtRoyalMachineLootWindow.h"

#include "features/capture/machine/ui/CtRollMachineItem.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void CtRoyalMachineLootWindow::OnFocus() {
    constexpr float secondsToTop = 0.5f;
    CreateData();
    node.Find<ScrollView>("Combinations").ScrollTo(1, secondsToTop);
    focused.Add(node.Find<Button>("Ok").Clicked.Connect([this] { Close(); }));
}

void CtRoyalMachineLootWindow::CreateData() {
    using Combination = CtRoyalMachineRollCombinationData;
    const auto& possibleRewards = machine_.PossibleRewards();
    auto isPaid = [&](const Combination& entry) { return possibleRewards.contains(entry.combinationName); };
    FillList(node.Find("Combination"), settings_.combinationData | std::views::filter(isPaid),
             [&](Node& row, const Combination& entry) {
                 for (auto [name, type] : {std::pair("First", entry.firstType),
                                           {"Second", entry.secondType},
                                           {"Third", entry.thirdType},
                                           {"Result", entry.resultType}})
                     row.Find<Image>(name).Set(PictureOf(type));
                 const int listed = possibleRewards.find(entry.combinationName)->second;
                 const bool isCoin = entry.resultType == RoyalMachineRollCombinationType::Coin;
                 const Amount amount = isCoin ? machine_.CoinsFor(listed) : listed;
                 row.Find<Text>("Count").Set(
                     fmt::format("x{}", ToKFormat(MultiplySaturated(amount, RoyalMachine::TimesPaid(mode_)))));
                 row.Find<Text>("Chance").Set(entry.percentDescription);
             });
}

}  // namespace mapwright
