#include "engine/data/PlaceOfName.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Slips.h"
#include "engine/data/TemporaryFolder.h"

namespace mapwright {
namespace {

constexpr NameFamily families[] = {{"Key", "Assets/Texts"},
                                   {"Sound", "Assets/Audio.json", "id"},
                                   {"vfx", "Assets/Effects", byFile},
                                   {"offer_", "Assets/Offers.json", "offerId"}};

TEST(PlaceOfName, NamesThatNoDocumentHasAreToldWhereTheyStand) {
    const TemporaryFolder content, data;
    content.Write("Texts/shop.json", R"({"shop_title": "Shop"})");
    content.Write("Texts/shop.json.old", R"({"shop_titel": "Shop"})");
    content.Write("Audio.json", R"([{"id": "click"}])");
    content.Write("Effects/Fire.json", "{}");
    content.Write("Offers.json", R"([{"offerId": "offer_new"}])");
    content.Write("Pictures/coin.svg", "");
    const std::string shop = R"({"titleKey": "shop_title", "textKey": "shop_titel", "openSound": "click",
        "closeSound": ["click", "clik"], "vfx": "Fire", "hitVfx": "Anything", "offers": ["offer_new", "offer_old"],
        "offerId": "offer_own", "map": [{"Key": "any", "Value": 2}], "lastKey": 7, "emptyKey": "",
        "icon": "Assets/Pictures/coin.svg", "back": "Assets/Pictures/coins.svg"})";
    content.Write("Shop.json", shop);
    const auto tree = *Json::Parse(shop);
    EXPECT_THAT(Slips().Find(tree), testing::IsEmpty()) << "nobody has said where names are";

    SetNamedContent(Files(data.Path(), content.Path()), families);
    EXPECT_THAT(Slips().Find(tree), testing::ElementsAre("textKey: there is no \"shop_titel\" (line 1)",
                                                         "closeSound: 1: there is no \"clik\" (line 2)",
                                                         "offers: 1: there is no \"offer_old\" (line 2)",
                                                         "back: there is no \"Assets/Pictures/coins.svg\" (line 4)"));
    LearnNames("Assets/Offers.json", R"([{"offerId": "offer_old"}])");
    EXPECT_EQ(Slips().Find(tree).size(), 3u) << "somebody sells the old offer again";
    EXPECT_EQ(SeePlaceOf("clik"), ", see Assets/Shop.json (line 2)");
    Log::Capture log;
    for (auto* name : {"clik", "clik", "said by code alone"}) WarnOfUnknown("Test", "sound", name);
    EXPECT_EQ(log.Take().size(), 1u);
    ForgetNamedContent();
}

}  // namespace
}  // namespace mapwright
