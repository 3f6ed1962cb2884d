#pragma once
#include "EventGame.h"
#include "features/capture/record/CtDataLayer.h"
#include "services/core/ids/ContentNames.h"

namespace mapwright {

// Plays on the map of the territory event. A run of the event begins with the first launch.
class CaptureGame : public EventGame {
protected:
    CaptureGame() {
        config.gameEventJson = R"({"settings": {"CT": {"delay": 86400, "duration": 259200, "startSector": 1}}})";
    }

    void GoTo(std::string_view scene) {
        Do(fmt::format("scene {}", scene));
        ASSERT_TRUE(application->loop.RunUntil([&] { return application->scenes.Active()->name == scene; }));
        // The first visit of a run begins with a tour.
        if (scene == Constants::Scene::CAPTURE_TERRITORIES)
            ASSERT_TRUE(application->loop.RunUntil([&] { return Record().run.hasSeenStartAnimation; }, 1000));
        tester->Run(3);
    }
    void Enter() {
        if (!application) Launch();
        GoTo(Constants::Scene::CAPTURE_TERRITORIES);
    }
    CtUserData& Record() { return Get<CtDataLayer>().GeneralData(); }
    void Give(std::string_view currency, Amount amount) {
        Get<WalletService>().Accrue(PriceAward{IdToGuidConverter::GetGuid(currency), amount}, "test");
    }
};

}  // namespace mapwright
