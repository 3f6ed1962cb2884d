#pragma once
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "features/offers/controller/OfferController.h"
#include "features/offers/controller/OfferPurchaseService.h"
#include "features/rewards/RewardedGame.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/persistence/GameStateDataLayer.h"
#include "shell/ui/LeftHudController.h"
#include "shell/ui/WindowTable.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {

// The real game with the offers in `config`. Tests name an offer by the end of its id.
class OfferedGame : public TunedGame {
protected:
    using Names = std::vector<std::string>;

    ~OfferedGame() override { game.reset(); }

    // Starts the game with offers muted. From then on, play brings them.
    void Start(const Module& more = {}) {
        TunedGame::Start([this, more](Container& scene) {
            if (config.offersData != shipped_) scene.Bind<OfferSettingsProvider>();
            if (more) more(scene);
        });
        Run(5);
        Do("mute_offers 0");
        told.Listen(Get<AnalyticsManager>());
    }
    // Restarts the scene within the same launch. Offers come from its start on.
    void RestartScene() {
        const auto unmute =
            Get<Loop>().On(StepPhase::Input, [&runtime = Get<RuntimeVariables>()] { runtime.areOffersMuted = false; });
        Get<SceneManagerService>().RestartCurrentScene();
        Run(8);
    }

    void Do(std::string_view command) { game->application.commands.Run(command); }
    void Run(float seconds) { game->tester.Run(seconds); }
    void Tap(std::string_view name, float thenWait = 1) {
        game->tester.Tap(name);
        Run(thenWait);
    }
    void PassHours(int hours) {
        MoveClocks(hours * 3600);
        Run(1.1f);
    }
    template <class Signal>
    void Raise(Signal signal) {
        Get<Signals>().Get<Signal>().Raise(signal);
    }

    OfferController& Offers() { return Get<OfferController>(); }
    const OfferInfo* Info(std::string_view name) {
        return From(Offers().Offers()).FirstOrDefault([=](auto& offer) { return offer.offerId.ends_with(name); });
    }
    SharedOffer OfferOf(std::string_view name) { return Offers().GetOrCreateOffer(Info(name)->offerId); }
    bool TryStart(std::string_view name, OfferDelay delay = OfferDelay::Ignore) {
        Offers().SetNextOffer(Info(name));
        return Offers().TryCreateSavedOffer(delay);
    }
    Amount Held(std::string_view currency) { return Get<WalletService>().GetAmount(IdOf(currency)); }

    // All live offers but the one that removes ads, which is live from the start.
    Names Live() {
        Names names;
        for (auto& offer : Offers().SavedOffersBetweenSession())
            if (offer->info.offerType != OfferType::NoAds) names.push_back(Short(offer->Id()));
        return names;
    }
    Names InHud() {
        Names names;
        for (auto& id : Get<LeftHudController>().AllOffers()) names.push_back(Short(id));
        return names;
    }
    static std::string Short(const std::string& id) { return id.substr(id.rfind('_') + 1); }

    ToldAnalytics told;

private:
    const std::string shipped_ = config.offersData;
};

}  // namespace mapwright
