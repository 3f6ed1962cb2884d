#include "engine/data/AuthoredFile.h"
#include "features/offers/catalogue/InfoPopupOfferSettings.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/controller/PurchaseOfferReceiver.h"
#include "features/offers/ui/MapChestOffers.h"
#include "features/offers/ui/NoAdsHudButton.h"
#include "features/offers/ui/NoAdsWindow.h"
#include "features/offers/ui/OfferCommands.h"
#include "features/offers/ui/OfferInfoWindow.h"
#include "features/offers/ui/OfferPackWindow.h"
#include "features/offers/ui/OfferSignalProcessor.h"
#include "features/offers/ui/OfferTriggerController.h"
#include "features/offers/ui/OfferWindowController.h"
#include "features/rewards/ui/PopupItemSections.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/ForceUiInvokers.h"
#include "shell/ui/Hud.h"
#include "shell/ui/LoadingSpinnerController.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/WindowTable.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {
namespace {

class ItemOffers : public IItemOffers {
public:
    ItemOffers(OfferController& offers, Navigator& navigator, Scope& scene)
        : offers_(offers), navigator_(navigator), scene_(scene) {}

    bool TryShowOfferOfItem(ResourceId item, std::string_view placement) override {
        const auto offer = OfferOf(item);
        if (!offer || !offer->PopupLook()) return false;
        scene_.Start(navigator_.Show<IOfferPackWindow>(OfferPackData{offer->Id(), std::string(placement), true}));
        return true;
    }

    std::optional<Amount> CardsInOfferOf(ResourceId item) override {
        const auto offer = OfferOf(item);
        if (!offer) return std::nullopt;
        Amount cards = 0;
        for (auto& [visual, reward] : offer->Rewards())
            if (reward.rewardGuid == item) cards = reward.awardCount;
        return cards;
    }

    bool MayOpenByItself(ResourceId item) override {
        const auto offer = OfferOf(item);
        return !offer || offers_.MayOpenByItself(offer->info);
    }

private:
    SharedOffer OfferOf(ResourceId item) { return offers_.GetOrCreateOffer(offers_.GetOfferIdFromItemGuid(item)); }

    OfferController& offers_;
    Navigator& navigator_;
    Scope& scene_;
};

void JoinTriggers(OfferTriggerController& triggers, ForceUiInvokers& start, IFinishLevelNotificator& finish,
                  Scope& scene) {
    scene.Add(start.GameStartOfferDue.Connect([&triggers] { triggers.ShowGameStartOffer(); }));
    scene.Add(finish.LevelFinishing.Connect([&triggers] { triggers.CancelAll(); }));
}

// Warns of offers that can't be sold: those without a price and, of two offers with the same id, the second.
void WarnOfUnsold(OfferSettingsProvider& catalogue, InGameInAppInfoProvider& prices) {
    const auto hasPrice = [&](const OfferInfo& offer) {
        return std::ranges::any_of(prices.PricesOf(offer), [](auto& price) { return price.amount >= 0; });
    };
    for (auto& offer : catalogue.Offers()) {
        if (catalogue.GetOffer(offer.offerId) != &offer)
            Log::Warning("InstallOffers", "{} stands twice in offersData, and the first one holds", offer.offerId);
        if (offer.isEnabled && offer.offerBuyType == OfferBuyType::InGame && !hasPrice(offer))
            Log::Warning("InstallOffers", "inGameInAppInfoJson has no price for {}", offer.offerId);
    }
}

void CoverPurchases(OfferPurchaseService& purchases, LoadingSpinnerController& spinner) {
    purchases.cover = [&spinner] { return spinner.Show(); };
}

}  // namespace

void InstallOfferCatalogue(Container& application) {
    application.Bind<OfferSettingsProvider>();
    application.Bind<OfferRepository>();
}

void InstallOffers(Container& scene) {
    auto& files = scene.Get<Files>();
    scene.Keep(ReadAuthoredFile<InfoPopupOfferSettings>(files, "Assets/Settings/OfferContents.json", "InstallOffers"));
    scene.Keep(VisualOfferSettings::Load(files));
    scene.Bind<InGameInAppInfoProvider>();
    scene.Bind<OfferServices>();
    scene.Bind<PurchaseOfferReceiver>();
    scene.Keep(OfferRules());
    scene.Bind<OfferController>();
    scene.Bind<OfferPurchaseService>();

    scene.Bind<OfferTriggerController>();
    scene.Bind<OfferSignalProcessor>();
    scene.Bind<OfferWindowController>();
    scene.Bind<MapChestOffers>().As<IMapChestOffers>();
    scene.Bind<ItemOffers>().As<IItemOffers>();
    BindWindow<OfferPackWindow, IOfferPackWindow>(scene, "OfferPackWindow", {.lazy = true});
    BindWindow<OfferInfoWindow>(scene, "OfferInfoWindow", {.lazy = true});
    BindWindow<NoAdsWindow, INoAdsWindow>(scene, "NoAdsWindow", {.lazy = true, .bars = {ResourceKind::Crystal}});
    scene.Bind<NoAdsHudButton>();
    AddHudRow(scene, {.layout = "NoAdsHudButton",
                      .side = HudSide::Left,
                      .order = 10,
                      .shown = [](NoAdsHudButton& button) { return button.IsShown(); },
                      .click = [](Navigator& navigator) { return navigator.Show<INoAdsWindow>(); }});

    AddStep(scene, Phase::Initialize, "InGameInAppInfoProvider", Make<InGameInAppInfoProvider>);
    AddStep(scene, Phase::Initialize, "IAPComposer", Make<OfferController>);
    AddStep(scene, Phase::Initialize, "IAPComposer", Make<OfferTriggerController>);
    AddStep(scene, Phase::Initialize, "IAPComposer", Make<OfferSignalProcessor>);
    AddStep(scene, Phase::StartLogic, "IAPComposer", &OfferController::StartLogic);
    AddStep(scene, Phase::StartLogic, "IAPComposer", &OfferSignalProcessor::StartLogic);
    AddStep(scene, Phase::StartLogic, "IAPComposer", &OfferRepository::StartLogic);
    AddStep(scene, Phase::StartLogic, anywhere, WarnOfUnsold);
    AddStep(scene, Phase::StartLogic, anywhere, CoverPurchases);
    AddStep(scene, Phase::StartLogic, anywhere, AddOfferCommands);
    AddStep(scene, Phase::StartCore, "ForceUiInvokers", JoinTriggers);
}

}  // namespace mapwright
