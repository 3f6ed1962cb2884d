#pragma once
#include "shell/ui/Navigator.h"
#include "shell/ui/ShopData.h"

namespace mapwright {

// Opens the shop at its chests or its crystals. A window may call this after it has closed itself.
class ShopDoor {
public:
    explicit ShopDoor(Navigator& navigator) : navigator_(navigator) {}

    void Open(ShopData where) { scope_.Start(Show(std::move(where))); }

private:
    Flow<> Show(ShopData where);

    Navigator& navigator_;
    Scope scope_;
};

}  // namespace mapwright
