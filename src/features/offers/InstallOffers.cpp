#include "engine/data/AuthoredFile.h"
#include "features/offers/catalogue/InfoPopupOfferSettings.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/offers/controller/PurchaseOfferReceiver.h"
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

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
    scene.Bind<OfferController>();
    scene.Bind<OfferPurchaseService>();

    AddStep(scene, Phase::Initialize, "InGameInAppInfoProvider", Make<InGameInAppInfoProvider>);
    AddStep(scene, Phase::Initialize, "IAPComposer", Make<OfferController>);
    AddStep(scene, Phase::StartLogic, "IAPComposer", &OfferController::StartLogic);
    AddStep(scene, Phase::StartLogic, "IAPComposer", &OfferRepository::StartLogic);
}

}  // namespace mapwright
