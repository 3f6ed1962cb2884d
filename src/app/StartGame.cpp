#include "app/StartGame.h"

#include "app/ApplicationComposer.h"
#include "app/CaptureComposer.h"
#include "app/FirstEnterScene.h"
#include "app/GameplayComposer.h"
#include "app/GameplayDirector.h"
#include "app/TransitionScene.h"
#include "engine/base/Log.h"
#include "engine/data/PlaceOfName.h"
#include "engine/run/Application.h"
#include "services/core/ids/ContentNames.h"
#include "shell/ui/ScreenUtils.h"

namespace mapwright {

namespace {

// Finds the picture for a tag like `<sprite name=coin>` in a text: a resource, or else an icon of the interface.
Picture FindTextPicture(Pictures& pictures, std::string_view name) {
    for (auto* folder : {"Resources", "Icons"})
        if (auto picture = pictures.TryLoad(fmt::format("Assets/Pictures/{}/{}.svg", folder, name))) return picture;
    Log::Warning("StartGame", "There is no picture for the text tag <sprite name={}>", name);
    return {};
}

Composer With(Composer composer, const std::vector<Module>& extra) {
    composer.modules.insert(composer.modules.end(), extra.begin(), extra.end());
    return composer;
}

// The names that some documents define and others refer to. An offer is also known by the id of its product.
constexpr std::string_view sounds = "Assets/Settings/Audio.json", effects = "Assets/Effects",
                           live = "Assets/Settings/GameConfig";
constexpr NameFamily families[] = {
    {"Key", "Assets/Texts/en"},
    {"appKey", "Assets/Settings/Publisher.json", "appKey"},  // ends in "Key", but names no text
    {"AudioSample", sounds, "id"},
    {"BackgroundMusic", sounds, "id"},
    {"AmbientMusic", sounds, "id"},
    {"hum", sounds, "id"},
    {"out", sounds, "id"},
    {"clips", "Assets/Sounds", byFile},
    {"Vfx", effects, byFile},
    {"VFX", effects, byFile},
    {"FireProvider", effects, byFile},
    {"fontIcon", "Assets/Pictures/Resources", byFile},
    {"fontIcon", "Assets/Pictures/Icons", byFile},
    {"colorPresetName", "Assets/Settings/MapColors.json", "colorName"},
    {"ministryId", "Assets/Settings/Ministries.json", "guid"},
    {"levelName", "Assets/Settings/Levels.json", "name"},
    {"resourceProductionTypeBlock", "Assets/Settings/MapResources.json", "productionType"},
    {"productionType", "Assets/Settings/Inventory.json", "resourceProductionTypeBlock"},
    {"rollType", "Assets/Settings/RoyalMachine.json", "combinationName"},
    {"boostOfferId", "Assets/Config/offersData.json", "offerId"},
    {"mapwright_", "Assets/Config/offersData.json", "offerId"},
    {"mapwright_", "Assets/Config/offersData.json", "productOfferId"},
    {"mapwright_", "Assets/Config/lostTreasuresOfferInfo.json", "offerId"},
    {"mapwright_", "Assets/Config/hubConfigJson.json", "offerId"},
    {"lost_treasures_offer_", "Assets/Config/lostTreasuresOfferInfo.json", "offerId"},
    {"mapwright_", live, "offerId"},
    {"mapwright_", live, "productOfferId"},
    {"lost_treasures_offer_", live, "offerId"}};

}  // namespace

void StartGame(Application& application, const ExtraModules& extra) {
    SetNamedContent(application.files, families);
    application.fonts.SetSprites([&](std::string_view name) { return FindTextPicture(application.pictures, name); });
    ScreenUtils::FollowScreen(application.stage, application.screen.DiagonalInches());
    application.FitStageToScreen();
    Lifecycle::Start(application.container, With(ApplicationComposer(), extra.application));
    auto add = [&](std::string_view name, SceneScript script) {
        application.scenes.Register(std::string(name), std::move(script));
    };
    add(Constants::Scene::FIRST_ENTER, FirstEnterScene());
    add(Constants::Scene::TRANSITION, TransitionScene());
    add(Constants::Scene::GAMEPLAY, GameplayDirector(With(GameplayComposer(), extra.gameplay)));
    add(Constants::Scene::CAPTURE_TERRITORIES, GameplayDirector(With(CaptureComposer(), extra.capture)));
    application.scenes.Show(std::string(Constants::Scene::FIRST_ENTER));
}

bool ReachMap(Application& application) {
    return application.loop.RunUntil([&scenes = application.scenes] {
        auto* scene = scenes.Active();
        return scene && scene->name == Constants::Scene::GAMEPLAY && !scenes.Find(Constants::Scene::FIRST_ENTER);
    });
}

}  // namespace mapwright
