#include "ui/CurrencyBar.h"

#include "core/KnownResources.h"
#include "core/NumberText.h"
#include "engine/Buttons.h"
#include "engine/Record.h"
#include "engine/Visuals.h"

namespace mapwright {

void CurrencyBar::Fields(RecordFields& field) { field("currency", currency); }

ResourceStorage* CurrencyBar::Storage() {
    return wallet_.TryGetStorage(ResourceId(IdToGuidConverter::GetGuid(currency)));
}

void CurrencyBar::OnActivated() {
    auto* storage = Storage();
    if (!storage) return;
    auto show = [&amount = node.Find<Text>("Amount"), storage] { amount.Set(ToKFormat(storage->Count())); };
    show();
    auto& scope = node.ActiveScope();
    scope.Add(storage->AddedOrRemoved.Connect(show));
    scope.Add(node.Get<Button>().clicked.Connect([this, storage] { OnClick.Raise(*storage); }));
}

}  // namespace mapwright
