#pragma once
// The buttons around the map. A feature adds its own with one call in its Install function:
//
//     AddHudRow(scene, {.layout = "ShopButton", .side = HudSide::Bottom, .order = 10,
//                       .shown = [](HudController& rules) { return rules.IsShopAndInventoryShown(); },
//                       .badge = ShopHudMarker,
//                       .click = [](Navigator& navigator) { return navigator.Show<ShopWindow>(); }});
//
//     {"use": "Styles/HudButton", "children": [{"name": "Face/Icon", "Image": "Assets/Pictures/Icons/bag.svg"},
//                                              {"name": "Label", "Text": {"key": "shop_title"}}]}
//
// The functions take any services, by reference, and each may be left out. All but `click` are called in every frame in
// which the HUD shows, so they must be cheap. The layout's name is also the row's, for `tap` and among the Anchors. A
// row that shows more, like a bar or several buttons, has a component of its own in its layout.
#include <variant>

#include "engine/flow/WithServices.h"
#include "shell/ui/Anchors.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {

// The top row lies right of the currency bars. Offers go left, events right; the goal and the boosters above the bar.
// A side that gets too long is drawn smaller, except the bottom bar.
enum class HudSide { Top, Left, Right, AboveBar, Bottom };
enum class HudRowState { Hidden, Grey, Usable };

struct HudRow {
    std::string layout;
    HudSide side = HudSide::Right;
    int order = 0;  // from the left, or from the top
    WithServices<bool> shown;
    WithServices<bool> usable;                    // if not, it is grey, without its "Label" and its "Badge"
    WithServices<std::variant<int, bool>> badge;  // a number, or only whether something waits
    WithServices<Flow<>> click;                   // while its flow runs, further clicks on this row are ignored
    bool waitsForGuide = false;                   // it neither appears nor disappears while a guide has locked the HUD
};

void AddHudRow(Container& scene, HudRow row);

class Hud {
public:
    Hud(UiHierarchyProvider& interface, Anchors& anchors, Scope& scene);

    Node& Add(const HudRow& row, Container& services);
    void Refresh();

    // For guides: keeps the row in this state until the returned connection ends, whatever the row's functions say.
    [[nodiscard]] Connection SetButtonActive(std::string_view row, HudRowState state);
    bool IsLockedByGuide = false;

    void SetAdMarginActive(bool isActive);  // everything moves up, out of the banner's way
    // The part of the stage that no bar, button or banner covers, as it was last laid out.
    Rect FreeArea() const;
    Rect BetweenBars() const { return middle_.StageBounds(); }  // the same, including the columns at its sides
    // The areas that those columns cover, each only as far down as its icons go.
    std::vector<Rect> Columns() const;
    // Returns the middle of the row, or of its side of the HUD while the row is hidden. Nothing if the scene has no
    // such row.
    std::optional<Vec2> PointOf(std::string_view row) const;

    // Plays the animation with which a new row joins the HUD. Rows that are there when a scene begins aren't new.
    void PlayArrival(Node& row) const;

private:
    struct Item {
        Node *view, *side;
        int order;
        bool waitsForGuide;
        std::function<bool()> shown, usable;
        std::function<std::variant<int, bool>()> badge;
        std::variant<int, bool> shownBadge = 0;
        HudRowState state = HudRowState::Hidden;
    };
    Node& Side(HudSide side) const { return *sides_[static_cast<std::size_t>(side)]; }
    HudRowState StateOf(const Item& item);
    void Show(Item& item);
    void FadeWhileLocked();

    Node &root_, &middle_;
    std::array<Node*, 5> sides_;
    Anchors& anchors_;
    Scope& scope_;
    std::vector<Item> items_;
    Event<std::string_view, HudRowState&> forced_;
    bool hasStarted_ = false;
    float alpha_ = 1;
};

}  // namespace mapwright
