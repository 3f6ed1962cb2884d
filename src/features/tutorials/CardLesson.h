#pragma once
#include "features/guides/Lesson.h"

namespace mapwright {

// In an open collection, waits for a tap on the first card that can be upgraded, which opens the card's window. The
// list can't be scrolled meanwhile.
template <class UpgradeWindow>
Flow<bool> TapUpgradableCard(Lesson& lesson, Anchors& anchors, Navigator& navigator, TapOptions options = {}) {
    const auto list = lesson.LockScrollStep(co_await anchors.Await("inventory_list"));
    co_await NextFrame();
    if (navigator.TryClose<UpgradeWindow>()) co_await NextFrame();  // a double tap has hit a card
    co_return anchors.Find("first_upgradable_card") && co_await lesson.Tap("first_upgradable_card", options);
}

}  // namespace mapwright
