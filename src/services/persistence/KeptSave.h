#pragma once
#include <string>
#include <string_view>

#include "engine/data/Record.h"
#include "services/persistence/DatabaseFile.h"

namespace mapwright {

class DatabaseService;

// The whole save as it was when the game found a record that it couldn't use, or when a tester loaded another save. It
// is in the store as "keptAside.1", "keptAside.2" and so on, where support finds it.
struct KeptSave {
    std::string record;
    std::string reason;
    SavedTexts texts;

    void Fields(RecordFields& field) {
        field("record", record);
        field("reason", reason);
        field("texts", texts, MapForm::Object);
    }
};

bool IsKeptSave(std::string_view id);

// Keeps a copy of the whole save and returns its id. It reaches the file no later than the texts that replace the save.
std::string KeepSave(DatabaseService& database, std::string_view record, std::string_view reason);

}  // namespace mapwright
