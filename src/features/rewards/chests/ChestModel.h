#pragma once
#include <map>

#include "engine/data/Record.h"
#include "features/rewards/chests/ChestItems.h"
#include "services/core/resources/Rarity.h"

namespace mapwright {

class Files;
class GameStateDataLayer;
struct KwoWrapperGameConfig;

// Decides what chests contain. Nothing is left to chance: the n-th chest of a kind that a player opens holds the n-th
// pack of its document. After the last pack, the packs from the loop index on repeat. tools/content/chests.py writes
// the documents.
class ChestModel {
public:
    ChestModel(GameStateDataLayer& gameState, const KwoWrapperGameConfig& config, const Files& files);

    ChestItems GetPack(ChestKind kind) const;  // of the next chest
    int GetIndexChest(ChestKind kind) const { return Counter(kind); }
    void IncreaseChestIndex(ChestKind kind) { ++Counter(kind); }

private:
    struct Packs {
        std::vector<ChestItems> packs;
        int loopIndex = 0;
    };
    int& Counter(ChestKind kind) const;

    GameStateDataLayer& gameState_;
    Packs common_, epic_;
};

// What the game tells players about the contents of a chest, as texts like "10-100".
class ChestContentInfoProvider {
public:
    ChestContentInfoProvider(const KwoWrapperGameConfig& config, const Files& files);

    std::string GetChestContentForRarity(ChestKind kind, Rarity rarity) const;  // empty if the document doesn't say
    const std::string& GetStarChestContent(ChestKind kind) const { return Of(kind).starContent; }

private:
    struct ChestContentInfo {
        std::map<Rarity, std::string> cardContent;
        std::string starContent;

        void Fields(RecordFields& field) {
            field("cardContent", cardContent, MapForm::Object);
            field("starContent", starContent);
        }
    };
    const ChestContentInfo& Of(ChestKind kind) const { return kind == ChestKind::Epic ? epic_ : common_; }

    ChestContentInfo common_, epic_;
};

}  // namespace mapwright
