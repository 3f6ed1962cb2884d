#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// Plays movements that a layout describes, all at the same time: from the node's first frame on or, if `isManual`, when
// `Play` is called.
//
//     "TweenBehaviour": [{"moves": "Scale", "from": 1, "to": 1.1, "seconds": 0.5, "cycles": 0, "backAndForth": true},
//                        {"moves": "Alpha", "target": "Glow", "from": 0, "to": 1, "seconds": 0.2}]
class TweenBehaviour : public Component {
public:
    enum class Moves { Alpha, Position, Rotation, Scale };
    struct Movement {
        Moves moves = Moves::Scale;
        std::string target;  // a node below; if empty, this one
        Vec2 from, to;       // one number will do
        float seconds = 1, delay = 0, hold = 0;
        Ease ease = Ease::OutQuad;
        int cycles = 1;  // 0 is endless
        bool backAndForth = false;
        void Fields(RecordFields& field);
    };

    using Component::Component;
    void Fields(RecordFields& field);

    std::vector<Movement> tweens;
    bool isManual = false;
    Event<> Completed;  // when the longest movement has ended; not after `Stop` or a newer `Play`

    void Play();  // always from the start
    void Stop();  // and back to the start

    void OnFirstFrame() override;

private:
    Flow<> AwaitAll();
    Tween Start(const Movement& movement);
    Node& TargetOf(const Movement& movement) const;
    static void Set(Node& target, Moves moves, Vec2 value);

    std::vector<Tween> running_;
    Scope playing_;
};

constexpr auto NamesOf(TweenBehaviour::Moves) {
    using enum TweenBehaviour::Moves;
    return EnumNames<TweenBehaviour::Moves>(
        {{Alpha, "Alpha"}, {Position, "Position"}, {Rotation, "Rotation"}, {Scale, "Scale"}});
}

}  // namespace mapwright
