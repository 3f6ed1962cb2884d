#pragma once
#include <optional>

#include "app/StartGame.h"
#include "engine/base/Time.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/run/Application.h"
#include "features/guides/OnlyGuides.h"

namespace mapwright {

// The whole game without a window. A test can end it and start it again on its saves, and change its Gamedesign and
// Settings, which are copies.
class GameOnDisk {
public:
    GameOnDisk() {
        MoveClocks(0);  // set the clocks by hand from the first start on, not only once there is a tester
        namespace files = std::filesystem;
        for (auto& part : files::directory_iterator("assets")) {
            const auto name = part.path().filename();
            if (name == "Gamedesign" || name == "Settings")  // tests change them
                files::copy(part, content.Path() / name, files::copy_options::recursive);
            else
                files::create_directory_symlink(files::absolute(part), content.Path() / name);
        }
    }
    void Start(ExtraModules modules = {}, Module guides = OnlyGuides({})) {
        for (auto* scene : {&modules.gameplay, &modules.capture})
            if (guides) scene->push_back(guides);
        application.reset();
        application.emplace(ApplicationSettings{
            .screen = {.mode = ScreenMode::Headless}, .dataFolder = data.Path(), .contentFolder = content.Path()});
        StartGame(*application, modules);
    }
    template <class Service>
    Service& Get() {
        return application->scenes.Active()->container.Get<Service>();
    }

    TemporaryFolder data, content;
    std::optional<Application> application;
};

}  // namespace mapwright
