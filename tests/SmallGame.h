#pragma once
#include "PlayersEyes.h"
#include "RealGame.h"
#include "SmallLevel.h"
#include "Witnesses.h"

namespace mapwright {

// The real game on a test's own level: place its buildings, then Start.
class SmallGame : public SmallLevel, public PlayersEyes {
public:
    void Start(const Module& extra = {}) {
        game.emplace(
            [this, extra](Container& scene) {
                Install(scene);
                scene.Give<IAudioService>(sounds);
                scene.Give<IAdsManager>(ads);
                if (extra) extra(scene);
            },
            ScreenSettings(), guides);
        Play(5);  // the camera arrives
    }

    template <class Service>
    Service& Get() {
        return game->Get<Service>();
    }
    Building& At(Hex hex) { return *Get<Buildings>().TryGetBuilding(hex); }
    void Play(float seconds) { game->tester.Run(seconds); }
    // Draws it with a finger, as a player does.
    void DrawLine(Hex from, Hex to) { game->tester.Drag(game->PointOf(from), game->PointOf(to), 0.1f); }

    PlayedSounds sounds;
    ShownAds ads;
    Module guides = OnlyGuides({});
    std::optional<RealGame> game;

private:
    Application& Played() override { return game->application; }
    Tester& Finger() override { return game->tester; }
};

}  // namespace mapwright
