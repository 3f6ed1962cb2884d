#pragma once
#include <functional>

#include "engine/nodes/Node.h"
#include "services/core/ids/ResourceIds.h"

namespace mapwright {

class InventoryItem;

// One item in a list of items. Cards of advisors derive from this to show more.
class InventoryWindowCard : public Component {
public:
    struct Data {
        const InventoryItem* item = nullptr;
        std::string backgroundIcon;
        float bonus = 0;
        std::string_view coin = Constants::Icons::COIN;  // the icon of what it multiplies
        bool isArrowVisible = false, isNew = false;
        std::function<void()> clickAction;
    };

    using Component::Component;
    void Fields(RecordFields&) {}

    virtual void UpdateVisuals(Data data);
    const Data& CardData() const { return data_; }

private:
    Data data_;
    Connection click_;
};

}  // namespace mapwright
