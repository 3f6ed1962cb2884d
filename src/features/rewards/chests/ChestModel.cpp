#include "features/rewards/chests/ChestModel.h"

#include <algorithm>

#include "services/core/resources/KnownResources.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {
namespace {

struct ChestDocument {
    std::string id;
    std::vector<ChestItems> packs;

    // Drops unknown contents and then empty packs, so that nobody pays for an empty chest.
    void Sift(const Sieve& sieve) {
        for (auto& pack : packs)
            sieve.Keep("loot", pack.loot, [](auto& item) { return FindKnownResource(item.id) && item.amount > 0; });
        sieve.Keep("packs", packs, [](auto& pack) { return !pack.loot.empty(); });
    }
    bool IsWhole() const { return !packs.empty(); }
    void Fields(RecordFields& field) {
        field("id", id);
        field("packs", packs);
    }
};

}  // namespace

ChestModel::ChestModel(GameStateDataLayer& gameState, const KwoWrapperGameConfig& config, const Files& files)
    : gameState_(gameState) {
    auto read = [&](std::string_view name) {
        return ReadTunedOrShipped<ChestDocument>(config, files, name, &ChestDocument::IsWhole).packs;
    };
    common_ = {read("jsonCommonChest"), config.commonChestLoopIndex};
    epic_ = {read("jsonEpicChest"), config.epicChestLoopIndex};
}

int& ChestModel::Counter(ChestKind kind) const {
    return kind == ChestKind::Epic ? gameState_->indexEpicChest : gameState_->indexCommonChest;
}

ChestItems ChestModel::GetPack(ChestKind kind) const {
    auto& [packs, loopIndex] = kind == ChestKind::Epic ? epic_ : common_;
    if (packs.empty()) return {};
    const int count = static_cast<int>(packs.size());
    const int loopStart = std::clamp(loopIndex, 0, count - 1);
    const int opened = std::max(Counter(kind), 0);
    return packs[opened < count ? opened : loopStart + (opened - count) % (count - loopStart)];
}

ChestContentInfoProvider::ChestContentInfoProvider(const KwoWrapperGameConfig& config, const Files& files) {
    auto read = [&](std::string_view name) {
        return ReadTunedOrShipped<ChestContentInfo>(config, files, name,
                                                    [](auto& info) { return !info.cardContent.empty(); });
    };
    common_ = read("commonChestContentInfoJson");
    epic_ = read("epicChestContentInfoJson");
}

std::string ChestContentInfoProvider::GetChestContentForRarity(ChestKind kind, Rarity rarity) const {
    auto& cards = Of(kind).cardContent;
    const auto found = cards.find(rarity);
    return found == cards.end() ? "" : found->second;
}

}  // namespace mapwright
