#include "features/offers/ui/OfferWindowController.h"

#include "features/goals/ui/GoalHintRunner.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/ui/OfferPackWindow.h"
#include "services/query/Query.h"
#include "shell/ui/FreeScreen.h"

namespace mapwright {

OfferWindowController::OfferWindowController(Navigator& navigator, OfferController& offers, const GuideStatus& guides,
                                             const GoalHintRunner* hints)
    : navigator_(navigator), offers_(offers), guides_(guides), hints_(hints) {
    closing_ = navigator.WindowClose.Connect([this](Window& window) {
        if (dynamic_cast<IOfferPackWindow*>(&window) || dynamic_cast<INoAdsWindow*>(&window)) PopupHidden.Raise();
    });
}

Flow<bool> OfferWindowController::Show(Data data) {
    currentData_ = data;
    bool wasSeen = false;
    const auto watching = navigator_.WindowClose.Connect([&](Window& window) {
        auto* pack = dynamic_cast<OfferPackWindow*>(&window);
        wasSeen |= pack && pack->OfferId() == data.offerId;
    });
    if (data.delaySeconds > 0) co_await Seconds(data.delaySeconds);
    while (!IsQuiet(data)) {
        co_await AwaitFreeScreen(navigator_, guides_);
        co_await Until([&] { return IsQuiet(data); });
    }
    const auto offer = offers_.FindSavedOffer(data.offerId);
    if (!offer || wasSeen) co_return false;

    const OfferPackData pack{data.offerId, data.placement, data.isOpenedByUser};
    if (offer->PopupLook())
        co_await navigator_.ShowWindow<IOfferPackWindow>(pack);
    else if (offer->info.offerType == OfferType::NoAds)
        co_await navigator_.ShowWindow<INoAdsWindow>();
    else
        co_return false;
    co_return true;
}

bool OfferWindowController::IsQuiet(const Data& data) const {
    const bool waitsForHint = !data.isOpenedByUser && hints_ && hints_->HasTurn();
    return !waitsForHint && !guides_.IsAnyGuideStarted() && !navigator_.IsAnyWindowOpened();
}

Flow<bool> OfferWindowController::ShowLastCreatedOffer(std::string placement, bool isOpenedByUser) {
    auto& live = offers_.SavedOffersBetweenSession();
    if (live.empty()) co_return false;
    const Data data{live.back()->Id(), placement, 0, isOpenedByUser};
    co_return co_await Show(data);
}

Flow<bool> OfferWindowController::ShowNextCreatedOffer(std::string placement, bool isOpenedByUser) {
    auto& live = offers_.SavedOffersBetweenSession();
    if (live.empty()) co_return false;
    const Data data{live[indexShowOffer_++ % live.size()]->Id(), placement, 0, isOpenedByUser};
    co_return co_await Show(data);
}

Flow<bool> OfferWindowController::TryShowRandomOffer(std::string placement, bool isOpenedByUser) {
    co_await navigator_.AwaitAllWindowsClose();
    auto candidates =
        From(offers_.SavedOffersBetweenSession()).Where([](auto& offer) { return offer->PopupLook() != nullptr; });
    if (!candidates.Any()) co_return false;
    const Data data{(*candidates.GetRandom())->Id(), placement, usualDelaySeconds, isOpenedByUser};
    co_return co_await Show(data);
}

}  // namespace mapwright
