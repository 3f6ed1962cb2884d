#pragma once
#include <set>

#include "engine/base/LambdaDisposable.h"
#include "engine/flow/Tween.h"
#include "engine/widgets/NodePool.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/resources/RewardInfo.h"
#include "shell/ui/Hud.h"

namespace mapwright {

class AudioService;
class Files;
class ResourceSettingsProvider;
struct MapRules;

// Lengths are interface points, times are seconds.
struct FlyResourceSettings {
    int resourceCount = 7;
    float resourceDelay = 0.07f, resourceDelayRandom = 0.02f;  // from icon to icon
    float fromScale = 0.5f;
    float scatterReverseDirectionSize = 70, scatterPerpendicularSize = 120;
    Ease scatterEase = Ease::OutQuad;
    float scatterDuration = 0.35f, scatterScale = 1.5f;
    Ease flyEase = Ease::InQuad;
    float flyDuration = 0.35f, endScale = 1;

    static FlyResourceSettings Load(const Files& files);
    void Fields(RecordFields& field);
};

// Knows how cards look. Bound by the feature that keeps them.
class IFlyingCards {
public:
    virtual ~IFlyingCards() = default;
    virtual std::optional<RewardInfo> TryGetCard(ResourceId card) const = 0;
};

// Makes icons burst from a point of the stage and fly to the counter of their resource. This only shows a gain: grant
// it first. Nothing flies for a resource that is neither kept in the wallet nor a card.
//
//     flights.FlyFrom(button.node.StagePoint(), reward.Guid);
//     flights.FlyFrom(camera.WorldToScreen(place).point, coin, 3);
class FlyResourceController {
public:
    struct Services {
        UiHierarchyProvider& interface;
        Hud& hud;
        Anchors& anchors;
        const ResourceSettingsProvider& resources;
        std::vector<IFlyingCards*> cards;
        const FlyResourceSettings& settings;
        AudioService& audio;
        const MapRules& map;
        Scope& scene;
    };
    explicit FlyResourceController(const Services& services);

    // The destination is looked up in the next frame, since other counters may show if a window closes now.
    void FlyFrom(Vec2 from, ResourceId resource, std::optional<int> count = {});
    void Fly(Vec2 from, Vec2 to, ResourceId resource, std::optional<int> count = {});
    void FlyPicture(Vec2 from, Vec2 to, std::string_view address);  // without sounds

    // Flies a node that the caller has built, with the resource's sounds, and removes it on arrival.
    RunningFlow FlyWithCustomFlyResource(Node& token, ResourceId resource, Vec2 from, Vec2 to);
    RunningFlow FlyFromWithCustomFlyResource(Node& token, ResourceId resource, Vec2 from);

    Vec2 GetDefaultResourceDestination(ResourceId resource) const;

    // Waits until everything that flies has arrived, but never for long.
    Flow<> AwaitLanding();

    // Whether a gain is on its way to this counter, or has just arrived.
    bool IsAwaited(ResourceKind counter) const { return awaited_.contains(counter); }
    Event<> AwaitedChanged;

private:
    struct Route {
        ResourceId resource;
        Vec2 from, to;
    };
    LambdaDisposable TakeOff();
    LambdaDisposable Await(ResourceKind counter);
    Flow<> FlyInNextFrame(Vec2 from, ResourceId resource, std::optional<int> count);
    void Launch(Route route, int count, std::string_view icon, std::string_view background = {});
    Flow<> FlyTask(Node& icon, Route route, float delay, std::function<void()> arrive);
    Vec2 ScatterPoint(const Route& route) const;
    std::optional<Vec2> FindDestination(ResourceId resource) const;
    Node* FindBar(ResourceKind kind) const;

    const Services services_;
    NodePool icons_, iconsWithBackground_;
    int inTheAir_ = 0;
    std::multiset<ResourceKind> awaited_;
    Scope flights_;
};

}  // namespace mapwright
