#include "debug/benchmarks/SaveServicePlayModeTest.h"

#include "engine/base/Log.h"
#include "engine/data/Record.h"
#include "engine/data/TemporaryFolder.h"
#include "services/persistence/DatabaseService.h"

namespace mapwright {
namespace {

constexpr std::string_view source = "SaveServicePlayModeTest", id = "test1";

struct TestData {
    std::int32_t number = 123;
    std::string text = "hello";

    void Fields(auto& field) {
        field("number", number);
        field("text", text);
    }
};
constexpr std::string_view corruptedData = R"({"broken":"data")";

}  // namespace

void RunQuickTest() {
    Log::Info(source, "=== Быстрый тест SaveService ===");
    const TemporaryFolder folder;
    {
        DatabaseService database(folder.Path());
        auto write = [&](std::string text) {
            return database.WriteRaw({{std::string(id), std::move(text)}}) && database.Flush();
        };
        Log::Info(source, "Валидные данные: {}", write(WriteJson(TestData())) ? "OK" : "FAIL");
        Log::Info(source, "Битые данные: {}", write(std::string(corruptedData)) ? "FAIL (должно быть false)" : "OK");
    }
    // Open the store again to see what the file itself has kept.
    const DatabaseService database(folder.Path());
    Log::Info(source, "Сохраненные данные: {}", database.TryReadRaw(id).value_or("{}"));
}

}  // namespace mapwright
