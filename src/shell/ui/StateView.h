#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// Switches a view between several states. A state lists the nodes below that it shows, and the pictures that images
// get.
//
//     "StateView": [{"state": "Running", "nodes": ["Timer"]},
//                   {"state": "Done", "nodes": ["Claim"], "images": [{"image": "Chest", "sprite": "Assets/..."}]}]
//     view.Get<StateView>().SetCurrent("Done");
class StateView : public Component {
public:
    struct StateImage {
        std::string image, sprite;
        void Fields(RecordFields& field);
    };
    struct State {
        std::string state;
        std::vector<std::string> nodes;
        std::vector<StateImage> images;
        void Fields(RecordFields& field);
    };

    using Component::Component;
    void Fields(RecordFields& field);

    std::vector<State> states;

    // Setting the current state again changes nothing; a state that isn't listed hides the nodes of all states.
    void SetCurrent(std::string_view state);

private:
    std::optional<std::string> current_;
};

}  // namespace mapwright
