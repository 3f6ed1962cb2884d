#include "engine/data/Record.h"

#include <gmock/gmock.h>

#include <limits>
#include <set>

#include "engine/base/Log.h"
#include "engine/data/Slips.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Pair;

enum class Rarity : std::uint8_t { Common, Rare = 10, Epic };
constexpr auto NamesOf(Rarity) {
    return EnumNames<Rarity>({{Rarity::Common, "Common"}, {Rarity::Rare, "Rare"}, {Rarity::Epic, "Epic"}});
}

struct Hex {
    int q = 0, r = 0;
    auto operator<=>(const Hex&) const = default;
    void Fields(RecordFields& field) {
        field("q", q);
        field("r", r);
    }
};

struct BuildingId {
    std::uint64_t value = 0;
    auto operator<=>(const BuildingId&) const = default;
    void Fields(RecordFields& field) { field(value); }
};

struct Village {
    std::string name;
    bool isOpen = false;
    std::int64_t debt = 0;
    std::uint64_t coins = 7;
    float price = 0;
    double progress = 0;
    Rarity rarity = Rarity::Common;
    std::optional<int> visitor;
    std::vector<Hex> hexes{{9, 9}};
    std::set<std::string> seen;
    std::map<Hex, int> damaged;
    std::map<BuildingId, std::string> owners;
    std::vector<std::pair<std::string, int>> prices;
    Json mixed;

    void Fields(RecordFields& field) {
        field("name", name);
        field("isOpen", isOpen);
        field("debt", debt);
        field("coins", coins);
        field("price", price);
        field("progress", progress);
        field("rarity", rarity);
        field("visitor", visitor);
        field("hexes", hexes);
        field("seen", seen);
        field("damaged", damaged);
        field("owners", owners, MapForm::Object);
        field("prices", prices, MapForm::Object);
        field("mixed", mixed);
    }
};

TEST(Record, IsWrittenInTheOrderOfItsFieldsAndReadsBackExactly) {
    Village village;
    village.name = "Sea \"port\"\n\x01 \xC3\xA9";
    village.debt = std::numeric_limits<std::int64_t>::min();
    village.coins = std::numeric_limits<std::uint64_t>::max();
    village.price = 0.1f;
    village.progress = 1.0 / 3;
    village.rarity = Rarity::Epic;
    village.hexes = {{1, -2}, {3, 4}};
    village.seen = {"a", "b"};
    village.damaged = {{{1, 2}, 5}};
    village.owners = {{BuildingId{12345678901234567890u}, "me"}};
    village.prices = {{"z", 1}, {"a", 2}};
    village.mixed = Json::Array({1, "2", true, nullptr});

    auto text = WriteJson(village);
    EXPECT_EQ(text,
              R"({"name":"Sea \"port\"\n\u0001 é","isOpen":false,"debt":-9223372036854775808,)"
              R"("coins":18446744073709551615,"price":0.1,"progress":0.3333333333333333,"rarity":11,)"
              R"("hexes":[{"q":1,"r":-2},{"q":3,"r":4}],"seen":["a","b"],"damaged":[{"Key":{"q":1,"r":2},"Value":5}],)"
              R"("owners":{"12345678901234567890":"me"},"prices":{"z":1,"a":2},"mixed":[1,"2",true,null]})");

    auto copy = TryReadJson<Village>(text);
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->name, village.name);
    EXPECT_EQ(copy->price, 0.1f);
    EXPECT_EQ(copy->progress, 1.0 / 3);
    EXPECT_EQ(copy->coins, village.coins);
    EXPECT_EQ(copy->owners, village.owners);
    EXPECT_EQ(WriteJson(*copy), text);
}

TEST(Record, ReadingIsLenientAndKeepsDefaults) {
    auto village = TryReadJson<Village>(R"({
        // hand-written
        'Name': 12, "isOpen": "TRUE", "debt": "-5", "coins": null, "price": "2.5", "rarity": "epic",
        "visitor": 3.0, "unknown": [{}], "seen": ["a", "a",], "damaged": [],
    })");
    ASSERT_TRUE(village);
    EXPECT_EQ(village->name, "12");
    EXPECT_TRUE(village->isOpen);
    EXPECT_EQ(village->debt, -5);
    EXPECT_EQ(village->coins, 7u);
    EXPECT_EQ(village->price, 2.5f);
    EXPECT_EQ(village->rarity, Rarity::Epic);
    EXPECT_EQ(village->visitor, 3);
    EXPECT_THAT(village->hexes, ElementsAre(Hex{9, 9}));
    EXPECT_THAT(village->seen, ElementsAre("a"));
    EXPECT_TRUE(TryReadJson<Village>(" "));
    EXPECT_TRUE(TryReadJson<Village>("null"));
}

TEST(Record, AListThatIsReadReplacesTheDefault) {
    EXPECT_THAT(ReadJson<Village>(R"({"hexes":[{"q":1}]})").hexes, ElementsAre(Hex{1, 0}));
    EXPECT_THAT(ReadJson<std::vector<int>>("[1,null,3]"), ElementsAre(1, 0, 3));
}

TEST(Record, SlipsInFilesThatPeopleWriteShow) {
    Village village;
    std::string error;
    EXPECT_FALSE(RecordFields::ReadStrictly(*Json::Parse("{\"coins\": 5,\n\"coin\": 5}"), village, error));
    EXPECT_EQ(error, "nothing is called \"coin\" here (line 2)");
}

TEST(Slips, AreNamedOnceWithPlaceAndLineAndTheRestCounts) {
    const auto tree =
        *Json::Parse(R"({"coin": 5, "owners": {"12": "any name", "12": ""}, "mixed": {"any": {"thing": 1}},
        "hexes": [{"q": 1}, {"q": 2, "rr": 3},
                  {"rr": 4, "q": 5}, {"Q": 6, "q": 7}], "seen": ["harbuor", "port"]})");
    const Slips slips;
    const auto village = FromJson<Village>(tree);
    {
        const Slips inner;
        EXPECT_TRUE(tree["coin"].AsInteger());
        Slips::NoteUnknown("port");
    }
    Slips::NoteUnknown("harbuor");
    ASSERT_TRUE(village);
    EXPECT_THAT(village->hexes, ElementsAre(Hex{1, 0}, Hex{2, 0}, Hex{5, 0}, Hex{7, 0}));
    EXPECT_THAT(
        slips.Find(tree),
        ElementsAre("nothing is called \"coin\" here (line 1)", "owners: \"12\" stands here twice (line 1)",
                    "hexes: 1: nothing is called \"rr\" here (line 2)",
                    "hexes: 3: nothing is called \"Q\" here (line 3)", "seen: 0: there is no \"harbuor\" (line 3)"));
}

TEST(Record, MisfitsAreReportedWithTheirPlace) {
    struct Case {
        const char* text;
        const char* error;
    };
    for (auto [text, error] : {
             Case{"{\"name\": \"x\",\n\"coins\" 5}", "line 2: expected ':'"},
             Case{"{\"name\": \"x", "line 1: a text without its closing quote"},
             Case{"{} {}", "text after the document's end"},
             Case{R"({"coins":-1})", "coins: expected a whole number that fits, found -1"},
             Case{R"({"coins":18446744073709551616})", "coins: expected a whole number"},
             Case{R"({"rarity":300})", "rarity: expected a whole number that fits"},
             Case{R"({"rarity":"Legendary"})", "rarity: expected one of Common, Rare, Epic, found"},
             Case{R"({"hexes":[{"q":1},{"q":1.5}]})", "hexes: 1: q: expected a whole number"},
             Case{R"({"hexes":{"q":1}})", "hexes: expected an array"},
             Case{R"({"damaged":[{"Key":{},"Value":1},{"Key":{},"Value":2}]})", "damaged: 1: expected every key once"},
             Case{R"([1])", "expected an object"},
             Case{"{\"hexes\": [\n{\"q\": true},\n{\"r\": []}]}",
                  "hexes: 1: r: expected a whole number that fits, found [] (line 3)"},
         }) {
        std::string found;
        EXPECT_FALSE(TryReadJson<Village>(text, &found)) << text;
        EXPECT_THAT(found, HasSubstr(error)) << text;
    }
    EXPECT_FALSE(Json::Parse(std::string(100000, '[')));
}

TEST(Record, WhatFitsIsReadAroundWhatDoesNot) {
    Village village;
    std::string error;
    const auto tree =
        Json::Parse(R"({"debt":[],"coins":3,"visitor":"x","hexes":[{"q":"x","r":1},5,{"q":2}],"name":"A"})");
    EXPECT_FALSE(RecordFields::Read(*tree, village, error));
    EXPECT_THAT(error, testing::StartsWith("debt: "));
    EXPECT_EQ(village.coins, 3u);
    EXPECT_EQ(village.visitor, std::nullopt);
    EXPECT_THAT(village.hexes, ElementsAre(Hex{0, 1}, Hex{}, Hex{2, 0}));
}

TEST(Record, AnUnreadableTextGivesANewRecordAndOneWarning) {
    Log::Capture log;
    EXPECT_EQ(ReadJson<Village>("{oops").coins, 7u);
    auto lines = log.Take();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_THAT(lines[0].text, HasSubstr("Village"));
}

TEST(Json, TreeIsChangedInPlaceAndKeepsItsOrder) {
    auto tree = *Json::Parse(R"({"b":{"COIN":"12"},"a":[1,2.50,1e300],"c":'\u00e9\ud83d\ude00'})");
    tree.Set("wallet", tree["b"]);
    tree.Find("wallet")->Set("COIN", 13);
    tree.Set("a", Json::Array({true}));
    EXPECT_TRUE(tree.Remove("c"));
    EXPECT_EQ(tree.Write(), R"({"b":{"COIN":"12"},"a":[true],"wallet":{"COIN":13}})");
    EXPECT_EQ(tree["b"]["COIN"].AsInteger(), 12);
    EXPECT_TRUE(tree["missing"]["deeper"][5].IsNull());
    EXPECT_EQ(tree["b"].Write(JsonStyle::Indented), "{\n  \"COIN\": \"12\"\n}");
}

}  // namespace
}  // namespace mapwright
