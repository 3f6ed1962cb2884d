#include "engine/widgets/Layouts.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Slips.h"
#include "engine/nodes/Canvas.h"
#include "engine/nodes/PlaceInLayout.h"
#include "engine/widgets/Bars.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/DarkCover.h"
#include "engine/widgets/Groups.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/ListAnimation.h"
#include "engine/widgets/Particles.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {
namespace {

bool IsComponent(std::string_view member) { return !member.empty() && member[0] >= 'A' && member[0] <= 'Z'; }

// True for members of a node's description that aren't fields of the node itself.
bool IsNoField(std::string_view member) { return IsComponent(member) || member == "use" || member == "children"; }

// Finds misspellings within the fields of an object; the object itself is read strictly. Few fields hold objects, and
// windows open faster if only those are watched.
class InnerSlips {
public:
    explicit InnerSlips(const Json& object)
        : object_(object), slips_(std::ranges::any_of(object.GetMembers(), IsWatched) ? Slips::All : Slips::Names) {}

    std::vector<std::string> Find() const {
        std::vector<std::string> found;
        if (slips_.AreRuledOut()) return found;
        for (auto& [name, value] : object_.GetMembers())
            if (!IsNoField(name))
                for (auto& slip : slips_.Find(value)) found.push_back(fmt::format("{}: {}", name, slip));
        return found;
    }

private:
    static bool HoldsObjects(const Json& value) {
        return value.IsObject() || std::ranges::any_of(value.GetItems(), HoldsObjects);
    }
    static bool IsWatched(const Json::Members::value_type& member) {
        return HoldsObjects(member.second) && !IsNoField(member.first);
    }

    const Json& object_;
    const Slips slips_;
};

// A point of the parent to which a node attaches the same point of its own.
struct Spot {
    std::string_view name;
    Vec2 point;
};
constexpr Spot spots[] = {{"TopLeft", {0, 1}},    {"Top", {0.5f, 1}},       {"TopRight", {1, 1}},
                          {"Left", {0, 0.5f}},    {"Center", {0.5f, 0.5f}}, {"Right", {1, 0.5f}},
                          {"BottomLeft", {0, 0}}, {"Bottom", {0.5f, 0}},    {"BottomRight", {1, 0}}};

enum class Stretch { None, Width, Height, Both };
constexpr auto NamesOf(Stretch) {
    using enum Stretch;
    return EnumNames<Stretch>({{None, "None"}, {Width, "Width"}, {Height, "Height"}, {Both, "Both"}});
}

// The fields of a node itself in a layout file.
struct NodeDescription {
    Node& node;
    bool& active;

    void Fields(RecordFields& field) {
        std::string path;
        field("name", path);
        if (!path.empty()) node.name = path.substr(path.rfind('/') + 1);
        field("active", active);
        PlaceFields(field);
        field("width", node.width);
        field("height", node.height);
        field("aspectRatio", node.aspectRatio);
        field("ignoresLayout", node.ignoresLayout);
        field("alpha", node.alpha);
        field("interactable", node.interactable);
        field("catchesTouches", node.catchesTouches);
    }

    void PlaceFields(RecordFields& field) {
        auto& place = node.place;
        std::string at;
        field("at", at);
        if (!at.empty()) {
            auto spot = std::ranges::find(spots, at, &Spot::name);
            if (spot == std::end(spots)) return field.Refuse("a spot like \"TopLeft\"", at);
            place.anchorMin = place.anchorMax = place.pivot = spot->point;
        }
        std::optional<Vec2> anchor;
        field("anchor", anchor);
        if (anchor) place.anchorMin = place.anchorMax = *anchor;
        auto stretch = Stretch::None;
        field("stretch", stretch);
        if (stretch == Stretch::Width || stretch == Stretch::Both) place.anchorMin.x = 0, place.anchorMax.x = 1;
        if (stretch == Stretch::Height || stretch == Stretch::Both) place.anchorMin.y = 0, place.anchorMax.y = 1;
        field("anchorMin", place.anchorMin);
        field("anchorMax", place.anchorMax);
        field("pivot", place.pivot);
        field("position", place.position);
        field("size", place.size);
        field("scale", place.scale);
        field("rotation", place.rotation);
    }
};

// Returns the path to a node of this name below these nodes; empty if there is none.
std::string PathBelow(const std::vector<Node*>& nodes, std::string_view name) {
    if (name.empty()) return {};
    for (auto* node : nodes)
        if (auto* found = node->TryFind(name)) return found->Path().substr(node->Parent()->Path().size() + 1);
    return {};
}

}  // namespace

std::string PlaceInLayout(const LayoutSource& source) {
    return WithLine(source.file->address, source.description->Line());
}

void SizeWish::Fields(RecordFields& field) {
    if (field.Reading()) {
        Json tree;
        field(tree);
        if (!tree.IsObject()) {
            fitsContent = tree == "Fit";
            grow = tree == "Grow" ? 1 : 0;
            if (!fitsContent && grow == 0) field.Refuse("\"Fit\", \"Grow\" or an object", tree.Write());
            return;
        }
    }
    field("fitsContent", fitsContent);
    field("minimum", minimum);
    field("maximum", maximum);
    field("grow", grow);
}

Layouts::Layouts(const Files& files) : content_(files) {
    Register<Canvas>();
    Register<Shape>("fill");
    Register<Glow>("color");
    Register<Image>("picture");
    Register<Particles>("effect");
    Register<Text>("text");
    Register<TouchArea>();
    Register<Mask>();
    Register<DarkCover>("color");
    Register<Button>();
    Register<Draggable>();
    Register<Toggle>("on");
    Register<ProgressBar>("value");
    Register<Slider>("value");
    Register<InputField>("text");
    Register<ScrollView>();
    Register<AnimatedListItem>();
    Register<Row>("spacing");
    Register<Column>("spacing");
    Register<Grid>("cell");
    Register<SafeArea>();
}

Node& Layouts::Build(std::string_view layout, Node& parent, Birth birth) {
    auto& node = parent.AddChild(layout);
    node.SetActive(false);
    bool active = true;
    if (auto source = Find(layout, parent.Path()); source.file) Apply(node, source, active);
    node.SetActive(active && birth == Birth::Active);
    return node;
}

Node& Layouts::Copy(const Node& original, Birth birth, Node* parent) {
    auto& copy = (parent ? *parent : *original.Parent()).AddChild(original.name);
    copy.SetActive(false);
    if (original.builtFrom.empty())
        Log::Error("Layout", "{} can't be copied: no layout file describes it", original.Path());
    bool active = true;
    for (auto& source : original.builtFrom) Apply(copy, source, active);
    copy.SetActive(birth == Birth::Active);
    return copy;
}

std::optional<std::string> Layouts::AddressOf(std::string_view layout) {
    if (addresses_.empty()) addresses_ = content_.List("Assets/Layouts");
    const auto ending = fmt::format("/{}.json", layout);
    auto isCalledSo = [&](auto& address) { return address.ends_with(ending); };
    const auto found = std::ranges::find_if(addresses_, isCalledSo);
    if (found == addresses_.end()) return "Assets/Layouts" + ending;
    const auto other = std::find_if(found + 1, addresses_.end(), isCalledSo);
    if (other == addresses_.end()) return *found;
    Log::Warning("Layout", "Two layouts are called {}: {} and {}", layout, *found, *other);
    return std::nullopt;
}

LayoutSource Layouts::Find(std::string_view layout, std::string_view asker) {
    auto& source = files_[std::string(layout)];
    if (source.file) return source;
    const auto address = AddressOf(layout);
    auto text = address ? content_.Read(*address, asker) : std::nullopt;
    if (!text) return {};
    std::string error;
    auto content = Json::Parse(*text, &error);
    if (!content) {
        Log::Warning("Layout", "{}: {}", *address, error);
        return {};
    }
    auto file = std::make_shared<LayoutFile>(*address, *std::move(content));
    return source = {file, &file->content};
}

// `builtFrom` leaves out the base, since the description names it.
void Layouts::ApplyBase(Node& node, const LayoutSource& source, bool& active) {
    const auto name = (*source.description)["use"].AsText();
    if (!name) return;
    const auto base = Find(*name, source.file->address);
    if (!base.file) return;
    if (base.file == source.file || std::ranges::count(open_, base.file.get()))
        return Complain(source, node, fmt::format("\"{}\" uses itself", *name));
    const auto builtFrom = node.builtFrom;
    open_.push_back(base.file.get());
    Apply(node, base, active);
    open_.pop_back();
    node.builtFrom = builtFrom;
}

void Layouts::Apply(Node& node, const LayoutSource& source, bool& active) {
    ApplyBase(node, source, active);
    std::vector<Node*> inherited;
    for (auto& child : node.Children()) inherited.push_back(child.get());
    node.builtFrom.push_back(source);

    auto& description = *source.description;
    NodeDescription own{node, active};
    std::string error;
    const InnerSlips slips(description);
    if (!RecordFields::ReadStrictly(description, own, error, IsNoField)) Complain(source, node, error);
    for (auto& slip : slips.Find()) Complain(source, node, slip);
    for (auto& [name, fields] : description.GetMembers())
        if (IsComponent(name)) ApplyComponent(node, source, name, fields);
    ApplyChildren(node, source, std::move(inherited));
}

void Layouts::ApplyComponent(Node& node, const LayoutSource& source, const std::string& name, const Json& fields) {
    auto known = components_.find(name);
    if (known == components_.end())
        return Complain(source, node, fmt::format("there is no component \"{}\" (line {})", name, fields.Line()));
    auto& [mainField, read] = known->second;
    std::string error;
    const bool isShort = !fields.IsObject() && !mainField.empty();
    const auto whole = isShort ? Json::Object({{mainField, fields}}) : Json();
    const InnerSlips slips(isShort ? whole : fields);
    if (!read(node, isShort ? whole : fields, error)) Complain(source, node, fmt::format("{}: {}", name, error));
    for (auto& slip : slips.Find()) Complain(source, node, fmt::format("{}: {}", name, slip));
}

void Layouts::ApplyChildren(Node& node, const LayoutSource& source, std::vector<Node*> inherited) {
    const auto all = inherited;
    for (auto& description : (*source.description)["children"].GetItems()) {
        const auto name = description["name"].AsText().value_or("");
        auto same = std::ranges::find_if(inherited, [&](Node* child) { return !name.empty() && child->name == name; });
        const bool isPath = name.find('/') != name.npos;
        auto* child = same != inherited.end() ? *same : isPath ? node.TryFind(name) : nullptr;
        if (same != inherited.end()) inherited.erase(same);
        if (!child) {
            if (isPath)
                Complain(source, node, fmt::format("nothing inherited is called \"{}\"", name));
            else if (const auto path = PathBelow(all, name); !path.empty())
                Complain(source, node,
                         fmt::format("\"{}\" is a new node; \"{}\" changes the inherited one", name, path));
            child = &node.AddChild();
        }
        bool active = child->SwitchedOn();
        Apply(*child, {source.file, &description}, active);
        child->SetActive(active);
        if (const auto* line = child->Parent()->TryGet<LineGroup>(); line && line->GivesNoLength(*child))
            Complain(source, *child, "stretched along its row or column it has no length; \"Grow\" fills what is left");
    }
}

void Layouts::Complain(const LayoutSource& source, const Node& node, std::string_view complaint) {
    auto message = fmt::format("{}: {}: {}", source.file->address, node.Path(), complaint);
    if (complaints_.insert(message).second) Log::Warning("Layout", "{}", message);
}

}  // namespace mapwright
