#pragma once
#include <set>
#include <unordered_map>

#include "engine/data/Record.h"
#include "engine/flow/Container.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class Files;

struct LayoutFile {
    std::string address;
    Json content;
};

enum class Birth { Active, Inactive };

// Builds trees of nodes from files: "ShopWindow" is the file ShopWindow.json in any folder of assets/Layouts. A name
// that two files share is refused.
//
//     {
//         "name": "Buy", "at": "Bottom", "position": [0, 40], "size": [400, 120],
//         "Shape": {"fill": "green", "radius": 30},
//         "Button": {},
//         "children": [{"name": "Price", "Text": {"text": "1.2K", "color": "white"}}]
//     }
//
// A member that starts with a capital letter is a component with its fields, or with just its main field: "Text":
// "1.2K". With `"use": "Styles/Button"`, a description starts from the tree of another file, and the rest adds to that
// tree or changes it: an inherited child is changed by its name, a node further below by its path, such as
// "Panel/Title". Mistakes are logged with file and line, and skipped.
class Layouts {
public:
    explicit Layouts(const Files& files);

    // Lets files use a component by the name of its class. The component's constructor gets the node and, if it asks
    // for them, services from the node's container.
    template <class T>
    void Register(std::string_view mainField = {}) {
        components_[TypeName<T>()] = {std::string(mainField), &ReadComponent<T>};
    }

    // Builds the layout as the last child of `parent`.
    Node& Build(std::string_view layout, Node& parent, Birth birth = Birth::Active);
    // Builds another node from the same descriptions as the original, beside it or in `parent`. For lists, see List.h.
    Node& Copy(const Node& original, Birth birth = Birth::Active, Node* parent = nullptr);

    // Files are read only once. Call this to have them read again.
    void Forget() {
        files_.clear();
        addresses_.clear();
    }

private:
    struct ComponentType {
        std::string mainField;
        bool (*read)(Node& node, const Json& fields, std::string& error);
    };
    template <class T>
    static bool ReadComponent(Node& node, const Json& fields, std::string& error);

    std::optional<std::string> AddressOf(std::string_view layout);
    LayoutSource Find(std::string_view layout, std::string_view asker);
    void Apply(Node& node, const LayoutSource& source, bool& active);
    void ApplyBase(Node& node, const LayoutSource& source, bool& active);
    void ApplyComponent(Node& node, const LayoutSource& source, const std::string& name, const Json& fields);
    void ApplyChildren(Node& node, const LayoutSource& source, std::vector<Node*> inherited);
    void Complain(const LayoutSource& source, const Node& node, std::string_view complaint);

    const Files& content_;
    std::unordered_map<std::string, ComponentType> components_;
    std::unordered_map<std::string, LayoutSource> files_;
    std::vector<std::string> addresses_;   // of all layouts: searching the folders takes longer than reading one
    std::vector<const LayoutFile*> open_;  // whose "use" is being followed
    std::set<std::string> complaints_;     // each is logged once
};

template <class T>
bool Layouts::ReadComponent(Node& node, const Json& fields, std::string& error) {
    if (auto* present = node.TryGet<T>()) return RecordFields::ReadStrictly(fields, *present, error);
    std::unique_ptr<T> component;
    if constexpr (std::constructible_from<T, Node&>)
        component = std::make_unique<T>(node);
    else
        component = node.GetContainer()->template Make<T>(node);
    const bool fits = RecordFields::ReadStrictly(fields, *component, error);
    node.Add(std::move(component));
    return fits;
}

}  // namespace mapwright
