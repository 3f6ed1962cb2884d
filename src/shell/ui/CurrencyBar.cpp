#include "shell/ui/CurrencyBar.h"

#include "engine/data/Record.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Visuals.h"
#include "services/core/resources/KnownResources.h"
#include "services/core/texts/NumberText.h"
#include "services/wrapper/LocalizationManager.h"

namespace mapwright {

void CurrencyBar::Fields(RecordFields& field) {
    field("currency", currency);
    if (field.Reading()) ReadableIds::FromReadable(currency);  // reports a misspelt id
}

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
    scope.Add(localization_.LanguageChanged.Connect(show));
    scope.Add(node.Get<Button>().Clicked.Connect([this, storage] { OnClick.Raise(*storage); }));
}

}  // namespace mapwright
