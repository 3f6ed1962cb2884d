#include "engine/device/Web.h"

#include <gmock/gmock.h>

#include "LocalServer.h"
#include "engine/flow/Loop.h"

namespace mapwright {
namespace {

Flow<> Take(Flow<WebAnswer> asking, std::optional<WebAnswer>& answer) { answer = co_await std::move(asking); }

TEST(Web, GetsAndPostsWithoutHoldingUpTheGame) {
    Loop loop;
    Scope scope;
    std::optional<WebAnswer> got, posted, refused, lost;
    LocalServer server("hello"), angry("no", "500 Internal Server Error");
    scope.Start(Take(WebGet(server.Address() + "page?" + EncodeWebFields({{"a b", "c&d"}}), 5), got));
    scope.Start(Take(WebPost(server.Address(), {{"name", "Zoë"}}, 5), posted));
    scope.Start(Take(WebGet(angry.Address(), 5), refused));
    scope.Start(Take(WebGet("file:///etc/hostname", 5), lost));
    EXPECT_FALSE(got);
    loop.Step();
    EXPECT_EQ(got->status, 200);
    EXPECT_EQ(got->text, "hello");
    EXPECT_EQ(posted->status, 200);
    EXPECT_EQ(refused->status, 500);
    EXPECT_EQ(lost->status, 0);
    EXPECT_NE(lost->error, "");
    EXPECT_THAT(server.Requests(), testing::UnorderedElementsAre(testing::StartsWith("GET /page?a%20b=c%26d HTTP"),
                                                                 testing::AllOf(testing::StartsWith("POST / HTTP"),
                                                                                testing::EndsWith("name=Zo%C3%AB"))));
}

}  // namespace
}  // namespace mapwright
