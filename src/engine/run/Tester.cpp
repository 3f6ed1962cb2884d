#include "engine/run/Tester.h"

#include <ranges>
#include <sstream>

#include "engine/base/Time.h"
#include "engine/nodes/Canvas.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {
namespace {

constexpr int testFinger = 1, secondFinger = 2;

bool IsShown(const Node& node) {
    auto* canvas = node.TryGet<Canvas>();
    return node.Active() && node.alpha > 0 && (!canvas || canvas->shown);
}

// Whether this is the node's name: "Offer", or "Offer[2]" for the third active node of that name in its parent.
bool HasName(const Node& node, std::string_view name) {
    if (!name.ends_with(']')) return node.name == name;
    if (!name.starts_with(node.name + '[') || !node.Parent()) return false;
    const auto earlier =
        std::ranges::count_if(node.Parent()->Children() | std::views::take(node.Index()),
                              [&](auto& other) { return other->Active() && other->name == node.name; });
    return name == fmt::format("{}[{}]", node.name, earlier);
}

bool IsCalled(const Node& node, std::string_view path) {
    const auto slash = path.rfind('/');
    if (!HasName(node, path.substr(slash == path.npos ? 0 : slash + 1))) return false;
    if (slash == path.npos) return true;
    for (auto* above = node.Parent(); above; above = above->Parent())
        if (IsCalled(*above, path.substr(0, slash))) return true;
    return false;
}

void Collect(const Node& node, std::string_view path, std::vector<Node*>& found) {
    for (auto& child : node.Children()) {
        if (!IsShown(*child)) continue;
        if (IsCalled(*child, path)) found.push_back(child.get());
        Collect(*child, path, found);
    }
}

std::string InOneLine(std::string text) {
    std::ranges::replace(text, '\n', ' ');
    return text;
}

void Describe(const Node& node, int depth, std::string& tree) {
    for (auto& child : node.Children()) {
        if (!IsShown(*child)) continue;
        auto* text = child->TryGet<Text>();
        tree += fmt::format("\n{:{}}{}{}", "", 2 * depth, child->name, text ? ": " + InOneLine(text->text) : "");
        Describe(*child, depth + 1, tree);
    }
}

// Returns a path that only this node has.
std::string FullPath(const Node& node) {
    if (!node.Parent()) return node.name;
    const auto& row = node.Parent()->Children();
    const auto earlier = std::ranges::count_if(
        row | std::views::take(node.Index()), [&](auto& other) { return other->Active() && other->name == node.name; });
    const auto above = node.Parent()->Parent() ? FullPath(*node.Parent()) + "/" : "";
    return fmt::format("{}{}[{}]", above, node.name, earlier);
}

void CollectTexts(const Node& node, std::string& texts) {
    if (auto* text = node.TryGet<Text>()) texts += " " + text->text;
    for (auto& child : node.Children())
        if (IsShown(*child)) CollectTexts(*child, texts);
}

// Lists all buttons that would take a tap now or after scrolling, one per line: a path for `Tap`, and the button's
// texts.
std::string Buttons(Stage& stage) {
    stage.LayOut();
    const auto gets = [&stage](const Node& node, Vec2 point) {
        auto* hit = stage.HitTest(point);
        return hit && (hit->IsBelow(node) || node.IsBelow(*hit));
    };
    const auto takesTap = [&](const Node& node) {
        const auto middle = node.StagePoint(node.LocalRect().Center());
        for (auto* above = node.Parent(); above; above = above->Parent())
            if (above->TryGet<ScrollView>() && !above->StageBounds().Contains(middle))
                return gets(*above, above->StageBounds().Center());
        return gets(node, middle);
    };
    std::string lines;
    const auto look = [&](auto& self, const Node& node) -> void {
        if (!IsShown(node)) return;
        if (node.TryGet<Button>() && node.CanInteract() && takesTap(node)) {
            std::string texts;
            CollectTexts(node, texts);
            lines += fmt::format("{}{}:{}", lines.empty() ? "" : "\n", FullPath(node), InOneLine(texts));
        }
        for (auto& child : node.Children()) self(self, *child);
    };
    look(look, stage.Root());
    return lines;
}

}  // namespace

Tester::Tester(Application& application) : application_(application) {
    MoveClocks(0);
    scope_.Add(application.loop.On(StepPhase::Input, [](float seconds) { MoveClocks(seconds); }));
    AddCommands();
}

void Tester::Run(float seconds) {
    if (application_.IsPaused())
        MoveClocks(seconds);
    else
        application_.loop.Run(seconds);
}

// Throws if the point is off the screen, where no window shields what lies below it.
Vec2 Tester::OnScreen(Vec2 point) const {
    const auto [width, height] = application_.stage.Size();
    if (!Rect{0, 0, width, height}.Contains(point))
        throw Commands::Error(fmt::format("{:.0f} {:.0f} lies beyond the edge of the screen", point.x, point.y));
    return point;
}

void Tester::Tap(Vec2 point) {
    application_.input.Press(testFinger, OnScreen(point));
    application_.loop.Step();
    application_.input.Release(testFinger);
    application_.loop.Step();
}

void Tester::Tap(std::string_view name) {
    ScrollTo(name);
    Tap(PointOn(Find(name)));
}

// Scrolls to the row first: in a long list, a row has no parts until it is in view.
void Tester::ScrollTo(std::string_view name) {
    if (const auto row = name.rfind("]/"); row != name.npos) ScrollTo(name.substr(0, row + 1));
    constexpr int patience = 1000;
    for (int drags = 0; drags < patience && DragTowards(Find(name));) ++drags;
}

// Drags the outermost list that hides the node, once. Returns false if no list hides it, or if the list didn't move.
bool Tester::DragTowards(Node& node) {
    application_.stage.LayOut();
    Handle<ScrollView> view;
    Vec2 way;
    for (auto *aim = &node, *above = node.Parent(); above; above = above->Parent()) {
        auto* scroll = above->TryGet<ScrollView>();
        if (!scroll) continue;
        const auto middle = std::exchange(aim, above)->StageBounds().Center();
        const auto window = above->StageBounds();
        const Vec2 off = window.Center() - middle, reach = Vec2{window.width, window.height} * 0.45f;
        if (scroll->vertical && std::abs(off.y) > reach.y)
            view = scroll, way = {0, std::clamp(off.y, -2 * reach.y, 2 * reach.y)};
        else if (scroll->horizontal && std::abs(off.x) > reach.x)
            view = scroll, way = {std::clamp(off.x, -2 * reach.x, 2 * reach.x), 0};
    }
    if (!view || !view->TakesDrags(way)) return false;

    const auto before = view->Offset(), from = view->node.StageBounds().Center() - way / 2;
    if (auto* hit = application_.stage.HitTest(from); !hit || !hit->IsBelow(view->node))
        throw Commands::Error(fmt::format("the list of \"{}\" can't be dragged now", node.name));
    Drag(from, from + way, 0.25f);
    for (auto seen = before; view && std::exchange(seen, view->Offset()) != view->Offset();) application_.loop.Step();
    return view && (view->Offset() - before).Length() > 1;
}

void Tester::Drag(Vec2 from, Vec2 to, float restSeconds) {
    constexpr int steps = 12;
    OnScreen(to);
    application_.input.Press(testFinger, OnScreen(from));
    for (int i = 0; i <= steps; ++i) {
        application_.loop.Step();
        application_.input.Move(testFinger, Lerp(from, to, static_cast<float>(i) / steps));
    }
    application_.loop.Step();
    application_.loop.Run(restSeconds);
    application_.input.Release(testFinger);
    application_.loop.Step();
}

void Tester::Pinch(Vec2 point, float factor) {
    constexpr int steps = 12;
    const Vec2 side{std::min(200.f, 200 / factor), 0};
    application_.input.Press(testFinger, point - side);
    application_.input.Press(secondFinger, point + side);
    for (int i = 0; i <= steps; ++i) {
        application_.loop.Step();
        const auto reach = side * Lerp(1.f, factor, static_cast<float>(i) / steps);
        application_.input.Move(testFinger, point - reach);
        application_.input.Move(secondFinger, point + reach);
    }
    application_.loop.Step();
    for (int finger : {testFinger, secondFinger}) application_.input.Release(finger);
    application_.loop.Step();
}

void Tester::Press(const std::string& key) {
    if (key == "back")
        application_.input.PressBack();
    else
        application_.input.PressKey(key);
    application_.loop.Step();
}

void Tester::Type(std::string_view text) {
    application_.input.Type(text);
    application_.loop.Step();
}

bool Tester::CanSee(std::string_view name) const {
    std::vector<Node*> found;
    Collect(application_.stage.Root(), name, found);
    return !found.empty();
}

// If several nodes have the name, returns the last one, which lies on top.
Node& Tester::Find(std::string_view name) const {
    std::vector<Node*> found;
    Collect(application_.stage.Root(), name, found);
    if (found.empty()) throw Commands::Error(fmt::format("there is no \"{}\" on the screen", name));
    return *found.back();
}

Vec2 Tester::PointOn(Node& node) const {
    application_.stage.LayOut();
    const auto point = node.StagePoint(node.LocalRect().Center());
    auto* hit = application_.stage.HitTest(point);
    if (!hit) throw Commands::Error(fmt::format("\"{}\" takes no touches now", node.name));
    if (!hit->IsBelow(node) && !node.IsBelow(*hit))
        throw Commands::Error(fmt::format("\"{}\" lies under {}", node.name, hit->Path()));
    return point;
}

std::string Tester::Tree() const {
    std::string tree;
    Describe(application_.stage.Root(), 0, tree);
    return tree.empty() ? tree : tree.substr(1);
}

// Reads points from words like "120 300" or "hex 3 -4". Returns none if the words aren't exactly `count` points.
std::vector<Vec2> Tester::FindPoints(const std::string& words, std::size_t count) const {
    std::istringstream stream(words);
    std::string kind;
    if (!words.empty() && std::isalpha(static_cast<unsigned char>(words[0]))) stream >> kind;
    std::vector<Vec2> points;
    for (Vec2 point; stream >> point.x >> point.y;) points.push_back(point);
    if (points.size() != count) return {};
    if (!kind.empty())
        for (auto& point : points) point = application_.commands.FindPlace(kind, point);
    return points;
}

void Tester::AddCommands() {
    auto add = [this](const char* name, const char* arguments, auto function) {
        scope_.Add(application_.commands.Add(name, arguments, std::move(function)));
    };
    add("run", "SECONDS", [this](float seconds) { Run(seconds); });
    add("skip_time", "SECONDS", [this](double seconds) {
        MoveClocks(seconds);
        if (!application_.IsPaused()) application_.loop.Step();
    });
    add("tap", "X Y or NAME or KIND X Y", [this](std::string target) {
        if (auto points = FindPoints(target, 1); !points.empty())
            Tap(points[0]);
        else
            Tap(target);
    });
    add("tap_again", "", [this] { Tap(application_.input.Pointer()); });
    add("drag", "X1 Y1 X2 Y2 or KIND X1 Y1 X2 Y2", [this](std::string target) {
        auto points = FindPoints(target, 2);
        if (points.empty()) throw Commands::Error("expects two points");
        Drag(points[0], points[1]);
    });
    add("scroll", "NAME", [this](std::string name) { ScrollTo(name); });
    add("pinch", "X Y FACTOR", [this](float x, float y, float factor) { Pinch({x, y}, factor); });
    add("key", "back or NAME", [this](std::string key) { Press(key); });
    add("type", "TEXT", [this](std::string text) { Type(text); });
    add("tree", "", [this] { return Tree(); });
    add("buttons", "", [this] { return Buttons(application_.stage); });
    add("state", "", [this] { return application_.commands.State(); });
    add("shot", "FILE.png", [this](std::string file) {
        if (!application_.SavePicture(file)) throw Commands::Error("the picture can't be written");
    });
    add("listen", "FILE.wav SECONDS", [this](std::string file, float seconds) {
        if (!application_.sound.Record(file, seconds)) throw Commands::Error("the sound can't be written");
    });
    add("background", "", [this] { application_.SetPaused(true); });
    add("foreground", "", [this] { application_.SetPaused(false); });
    add("sleep", "SECONDS", [this](double seconds) {
        MoveClocks(seconds);
        application_.NoticeSleep();
    });
}

}  // namespace mapwright
