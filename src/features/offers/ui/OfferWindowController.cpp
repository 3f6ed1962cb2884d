#include "features/offers/ui/OfferWindowController.h"

#include "features/offers/controller/OfferController.h"
#include "features/offers/ui/OfferPackWindow.h"
#include "services/query/Query.h"
#include "shell/ui/FreeScreen.h"

namespace mapwright {

OfferWindowController::OfferWindowController(Navigator& navigator, OfferController& offers, FreeScreen& screen)
    : navigator_(navigator), offers_(offers), screen_(screen) {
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
    const auto isDue = [&] { return !wasSeen && offers_.FindSavedOffer(data.offerId); };
    if (data.isOpenedByUser) co_await screen_.Await();
    if (!isDue()) co_return false;
    const auto offer = offers_.FindSavedOffer(data.offerId);
    if (!data.isOpenedByUser && !co_await AwaitTurn(offer->info, isDue)) co_return false;

    const OfferPackData pack{data.offerId, data.placement, data.isOpenedByUser};
    if (offer->PopupLook())
        co_await navigator_.ShowWindow<IOfferPackWindow>(pack);
    else if (offer->info.offerType == OfferType::NoAds)
        co_await navigator_.ShowWindow<INoAdsWindow>();
    else
        co_return false;
    co_return true;
}

Flow<bool> OfferWindowController::AwaitTurn(const OfferInfo& offer, std::function<bool()> isDue) {
    const auto isWelcome = [&] { return isDue() && offers_.MayOpenByItself(offer); };
    do {
        co_await Until([&] { return !isDue() || offers_.MayOpenByItself(offer); });
        if (!isDue()) co_return false;
    } while (!co_await screen_.AwaitTurn(Interruption::Offer, isWelcome));
    co_return true;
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
