#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/device/Screen.h"
#include "engine/draw/Painter.h"
#include "engine/draw/SoftwareRenderer.h"
#include "engine/draw/WorldBatch.h"

namespace mapwright {
namespace {

constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1}, white{1, 1, 1, 1};

std::optional<std::string> ReadTestPicture(std::string_view address) {
    // A green card with a blue right half.
    if (address.starts_with("card"))
        return R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"><rect width="40" height="20" fill="#0F0"/>
                  <rect x="20" width="20" height="20" fill="#00F"/></svg>)";
    if (address == "endless.svg")
        return R"(<svg width="40" height="20"><path d="M0 0L1e9 100" stroke="red" stroke-dasharray="1 1"/></svg>)";
    if (address == "broken.svg") return "<svg";
    return std::nullopt;
}

class DrawingTest : public testing::Test {
protected:
    // Draws on a white picture of 200 by 100 points.
    void Draw(const std::function<void()>& draw, float pixelsPerPoint = 1) {
        Vec2 size = Vec2{200, 100} * pixelsPerPoint;
        painter.Begin(size, pixelsPerPoint);
        draw();
        renderer.Resize(static_cast<int>(size.x), static_cast<int>(size.y));
        renderer.Draw(painter.List(), atlas, PremultipliedColor(white));
    }
    // The colour of a pixel, counted from the lower left corner, as text: "#FF0000".
    std::string At(int x, int y) const {
        auto* row = renderer.Pixels() + (renderer.Height() - 1 - y) * renderer.RowBytes() / 4;
        return Color::FromHex(row[x] & 0xFFFFFF).Text();
    }
    // The smallest rectangle around everything that isn't white.
    Rect Drawn() const {
        PixelRect bounds{1 << 20, 1 << 20, 0, 0};
        for (int y = 0; y < renderer.Height(); ++y)
            for (int x = 0; x < renderer.Width(); ++x)
                if (At(x, y) != "#FFFFFF") bounds = bounds.Union({x, y, x + 1, y + 1});
        if (bounds.Empty()) return {};
        return {static_cast<float>(bounds.left), static_cast<float>(bounds.top),
                static_cast<float>(bounds.right - bounds.left), static_cast<float>(bounds.bottom - bounds.top)};
    }

    Atlas atlas;
    Pictures pictures{atlas, ReadTestPicture};
    Fonts fonts{atlas};
    Painter painter{pictures, fonts, atlas};
    SoftwareRenderer renderer;
};

TEST_F(DrawingTest, ShapesHaveFacesEdgesBordersAndRoundCorners) {
    ShapeStyle style{.fill = red, .radius = 10, .edge = blue, .edgeHeight = 8};
    Draw([&] { painter.DrawShape({20, 10, 100, 60}, style); });
    EXPECT_EQ(Drawn(), (Rect{20, 10, 100, 60}));
    EXPECT_EQ(At(70, 40), "#FF0000");
    EXPECT_EQ(At(70, 12), "#0000FF");
    EXPECT_EQ(At(20, 69), "#FFFFFF");

    style.sink = 1;
    Draw([&] { painter.DrawShape({20, 10, 100, 60}, style); });
    EXPECT_EQ(Drawn(), (Rect{20, 10, 100, 52})) << "pressed, it sinks by its edge";
    EXPECT_EQ(At(70, 12), "#FF0000");

    style = {.fill = red, .radius = 10, .corners = RoundCorners::Top, .border = green, .borderWidth = 3};
    Draw([&] { painter.DrawShape({20, 10, 100, 60}, style); });
    EXPECT_EQ(At(20, 69), "#FFFFFF");
    EXPECT_EQ(At(70, 68), "#00FF00");
    EXPECT_EQ(At(70, 40), "#FF0000");
    EXPECT_NE(At(20, 10), "#FFFFFF");
}

TEST_F(DrawingTest, TransformsAlphaAndClipsApplyToEverything) {
    Draw([&] {
        painter.SetTransform(Transform::Move({50, 0}) * Transform::Scale({2, 2}));
        painter.PushClip({0, 0, 20, 20});
        painter.PushClip({10, 0, 40, 20});
        EXPECT_TRUE(painter.Hides({0, 0, 10, 20}));
        EXPECT_FALSE(painter.Hides({0, 0, 11, 20}));
        painter.SetAlpha(0.5f);
        painter.DrawShape({0, 0, 100, 100}, {.fill = red});
        painter.PopClip();
        painter.PopClip();
        painter.SetAlpha(0);
        painter.DrawShape({0, 0, 100, 100}, {.fill = red});
    });
    EXPECT_EQ(Drawn(), (Rect{70, 0, 20, 40}));
    EXPECT_EQ(At(80, 20), "#FF7F7F");

    Draw([&] {
        painter.SetTransform(Transform::Scale({0, 0}));
        painter.DrawShape({0, 0, 100, 100}, {.fill = red, .radius = 10});
        painter.DrawPicture(pictures.Load("card.svg", "test"), {0, 0, 40, 20});
    });
    EXPECT_EQ(Drawn(), Rect{}) << "what begins to grow from nothing does not show yet";
}

TEST_F(DrawingTest, OnlyWhatIsHiddenFromEdgeToEdgeIsLeftOut) {
    const Rect all{0, 0, 200, 100}, leftHalf{0, 0, 100, 100};
    const struct {
        Rect clip, box;
        Color color;
        std::string expected;  // of a pixel in the upper right
    } covers[]{{all, all, blue, "#0000FF"},
               {all, all, {0, 0, 1, 0.5f}, "#7F0080"},
               {all, leftHalf, blue, "#FF0000"},
               {leftHalf, all, blue, "#FF0000"},
               {all, {0, 0, 200, 50}, blue, "#FF0000"}};
    for (auto& cover : covers) {
        Draw([&] {
            painter.DrawShape(all, {.fill = red});
            painter.PushClip(cover.clip);
            painter.DrawShape(cover.box, {.fill = cover.color});
            painter.PopClip();
        });
        EXPECT_EQ(At(150, 55), cover.expected);
    }
}

TEST_F(DrawingTest, PicturesStretchFitRepeatFillAndTurnGrey) {
    auto card = pictures.Load("card.svg", "test");
    EXPECT_EQ(card.Size(), (Vec2{40, 20}));
    auto draw = [&](Rect rect, const PictureStyle& style) { Draw([&] { painter.DrawPicture(card, rect, style); }); };
    struct Case {
        PictureStyle style;
        Rect drawn;
        std::string left, right;  // colours at the ends of what is drawn
    };
    for (auto& [style, drawn, left, right] : {
             Case{{}, {10, 10, 100, 80}, "#00FF00", "#0000FF"},
             Case{{.fit = PictureFit::Inside}, {10, 25, 100, 50}, "#00FF00", "#0000FF"},
             Case{{.grey = true}, {10, 10, 100, 80}, "#959595", "#1C1C1C"},
             Case{{.slice = {4, 4, 4, 4}}, {10, 10, 100, 80}, "#00FF00", "#0000FF"},
             Case{{.fillFrom = FillFrom::Left, .fill = 0.4f}, {10, 10, 40, 80}, "#00FF00", "#00FF00"},
             Case{{.fillFrom = FillFrom::Right, .fill = 0.4f}, {70, 10, 40, 80}, "#0000FF", "#0000FF"},
             Case{{.fillFrom = FillFrom::Bottom, .fill = 0.5f}, {10, 10, 100, 40}, "#00FF00", "#0000FF"},
             Case{{.fillFrom = FillFrom::Top, .fill = 0.5f}, {10, 50, 100, 40}, "#00FF00", "#0000FF"},
             Case{{.fill = 7}, {10, 10, 100, 80}, "#00FF00", "#0000FF"},
             Case{{.tiles = {2, 1}, .scroll = {0.5f, 0}}, {10, 10, 100, 80}, "#0000FF", "#00FF00"},
             Case{{.tint = {1, 1, 0, 1}}, {10, 10, 100, 80}, "#00FF00", "#000000"},
         }) {
        draw({10, 10, 100, 80}, style);
        EXPECT_EQ(Drawn(), drawn);
        EXPECT_EQ(At(static_cast<int>(drawn.x) + 2, static_cast<int>(drawn.y) + 5), left);
        EXPECT_EQ(At(static_cast<int>(drawn.x + drawn.width) - 3, static_cast<int>(drawn.y) + 5), right);
    }
    draw({50, 50, 40, 20}, {.outline = red, .outlineWidth = 4});
    EXPECT_EQ(Drawn(), (Rect{46, 46, 48, 28}));
    EXPECT_EQ(At(48, 60), "#FF0000");
    EXPECT_EQ(At(52, 60), "#00FF00");
}

TEST_F(DrawingTest, AMissingPictureNamesItsAskerOnceAndShows) {
    Log::Capture log;
    EXPECT_FALSE(pictures.TryLoad("missing.svg"));
    EXPECT_TRUE(log.Take().empty());
    auto missing = pictures.Load("missing.svg", "HexView"), again = pictures.Load("missing.svg", "HexView");
    EXPECT_EQ(missing, again);
    auto lines = log.Take();
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_THAT(lines[0].text, testing::AllOf(testing::HasSubstr("HexView"), testing::HasSubstr("missing.svg")));
    Draw([&] {
        painter.DrawPicture(missing, {0, 0, 50, 50});
        painter.DrawPicture({}, {100, 0, 50, 50});
    });
    EXPECT_EQ(Drawn(), (Rect{0, 0, 50, 50})) << "no picture draws nothing";

    EXPECT_TRUE(pictures.Load("broken.svg", "test"));
    EXPECT_TRUE(log.Contains("broken.svg"));
}

TEST_F(DrawingTest, AbsurdPicturesAndLettersDontHangTheGame) {
    Log::Capture log;
    EXPECT_FALSE(pictures.TryLoad("endless.svg"));
    TextLayout layout;
    for (auto* tag : {"size=99999", "size=nan", "size=1e38em", "space=inf", "cspace=-inf", "voffset=1e38"}) {
        layout.Set(fonts, fmt::format("<{}>A", tag), {}, 100);
        EXPECT_LT(layout.Size().Length(), 1e6f) << tag;
    }
    EXPECT_LT(FittingTextSize(fonts, "A", {}, {100, 100}, 10, 1e30f), 200);
}

TEST_F(DrawingTest, PicturesGiveTheirRoomBack) {
    std::size_t pages = 0;
    for (int i = 0; i < 30; ++i) {
        auto card = pictures.Load("card.svg", "test");
        Draw([&] { painter.DrawPicture(card, {0, 0, 800, 400}); });
        if (i == 0) pages = atlas.Pages().size();
    }
    EXPECT_EQ(atlas.Pages().size(), pages);

    std::vector<Picture> held;
    for (int i = 0; i < 16; ++i) {
        held.push_back(pictures.Load(fmt::format("card{}.svg", i), "test"));
        Draw([&] { painter.DrawPicture(held.back(), {0, 0, 1900, 950}); });
        for (int frame = 0; frame < 800; ++frame) painter.Begin({200, 100}, 1);
    }
    EXPECT_LE(atlas.Pages().size(), 5u) << "closed windows hold theirs, but nobody sees them";
    Draw([&] { painter.DrawPicture(held.front(), {0, 0, 100, 50}); });
    EXPECT_EQ(At(20, 20), "#00FF00");
}

TEST_F(DrawingTest, ALineOfTextIsAlignedInItsBox) {
    TextLayout text;
    auto drawAligned = [&](HorizontalAlign horizontal, VerticalAlign vertical) {
        text.Set(fonts, "HH", {.size = 30, .horizontal = horizontal, .vertical = vertical});
        Draw([&] { painter.DrawText(text, {0, 0, 200, 100}); });
        return Drawn();
    };
    Rect left = drawAligned(HorizontalAlign::Left, VerticalAlign::Top);
    Rect middle = drawAligned(HorizontalAlign::Center, VerticalAlign::Middle);
    Rect right = drawAligned(HorizontalAlign::Right, VerticalAlign::Bottom);
    EXPECT_LT(left.x, 5);
    EXPECT_NEAR(middle.Center().x, 100, 2);
    EXPECT_NEAR(middle.Center().y, 50, 2) << "capitals stand in the middle";
    EXPECT_GT(right.x + right.width, 195);
    EXPECT_GT(left.y, middle.y + 20);
    EXPECT_LT(right.y, middle.y - 20);
}

TEST_F(DrawingTest, TheWorldIsDrawnByLayerThenFromFarToNear) {
    // Seen straight from above, one unit is 10 pixels and the origin shows in the middle.
    Camera camera{.position = {0, 10, 0}, .size = 5, .pitch = 90, .screen = {200, 100}};
    auto square = [&](WorldBatch& batch, int layer, float height, Color color) {
        WorldVertex vertices[] = {{{-1, height, -1}, color}, {{1, height, -1}, color}, {{1, height, 1}, color},
                                  {{-1, height, -1}, color}, {{1, height, 1}, color},  {{-1, height, 1}, color}};
        batch.AddTriangles(static_cast<WorldBatch::Layer>(layer), vertices);
    };
    WorldBatch batch;
    square(batch, 0, 2, green);
    square(batch, 0, 1, red);
    Draw([&] { batch.Draw(painter, camera); });
    EXPECT_EQ(Drawn(), (Rect{90, 40, 20, 20}));
    EXPECT_EQ(At(100, 50), "#00FF00") << "what is higher is nearer";

    square(batch, 1, 0, blue);
    Draw([&] { batch.Draw(painter, camera); });
    EXPECT_EQ(At(100, 50), "#0000FF");

    batch.Clear();
    batch.Add(0, WorldHex{.place = {3, 0, 0}, .face = red, .side = blue, .sheen = 0});
    batch.Add(1, WorldSprite{.picture = pictures.Load("card.svg", "test"), .place = {-3, 0, 0}, .size = {4, 2}});
    batch.Add(1, WorldSprite{.picture = pictures.Load("card.svg", "test"), .place = {-300, 0, 0}, .size = {4, 2}});
    Draw([&] { batch.Draw(painter, camera); });
    EXPECT_EQ(At(130, 50), "#FF0000");
    EXPECT_EQ(At(70, 49), "#FFFFFF");
    EXPECT_EQ(At(62, 55), "#00FF00");
    EXPECT_EQ(At(78, 55), "#0000FF");

    // Tilted, a hex shows its sides below.
    camera.pitch = 45;
    camera.position = {0, 10, -10};
    Draw([&] { batch.Draw(painter, camera); });
    EXPECT_EQ(At(130, 50), "#FF0000");
    EXPECT_EQ(At(130, 41), "#0000FF");

    camera.isOn = false;
    Draw([&] { batch.Draw(painter, camera); });
    EXPECT_EQ(Drawn(), Rect{});
}

class TextTest : public DrawingTest {
protected:
    TextLayout Lay(std::string_view text, TextStyle style = {}, float width = 0) {
        TextLayout layout;
        layout.Set(fonts, text, style, width);
        return layout;
    }
    float WidthOf(std::string_view text) { return Lay(text).Size().x; }
};

TEST_F(TextTest, NoLastLineIsLeftWithASingleWord) {
    const auto lineWidths = [&](std::string_view text, HorizontalAlign side) {
        std::vector<float> widths;
        const TextStyle style{.horizontal = side, .wrap = TextWrap::Words};
        const auto layout = Lay(text, style, WidthOf("Sell in a city: Boards") + 1);
        for (auto& line : layout.Lines()) widths.push_back(line.width);
        return widths;
    };
    const auto are = [&](auto... lines) {
        return testing::Pointwise(testing::FloatNear(0.1f), std::vector{WidthOf(lines)...});
    };
    for (auto side : {HorizontalAlign::Left, HorizontalAlign::Center, HorizontalAlign::Right}) {
        EXPECT_THAT(lineWidths("Sell in a city: Boards x10", side), are("Sell in a city:", "Boards x10"));
        EXPECT_THAT(lineWidths("Sell in a city: Boards x10 ", side), are("Sell in a city:", "Boards x10"));
    }
    EXPECT_THAT(lineWidths("Sell in a city: 5 teas now", HorizontalAlign::Left), are("Sell in a city: 5", "teas now"))
        << "only one word changes its line";
    EXPECT_THAT(lineWidths("Sell in a city: Boards or tea", HorizontalAlign::Left),
                are("Sell in a city: Boards", "or tea"));
    EXPECT_THAT(lineWidths("Sell in a city: Boards or tea\nnow", HorizontalAlign::Left),
                are("Sell in a city: Boards", "or tea", "now"))
        << "that word has its own line on purpose";
}

TEST_F(TextTest, WordsWrapAtTheWidth) {
    TextStyle wrapped{.wrap = TextWrap::Words};
    float width = WidthOf("Build the hut") + 1;
    auto text = Lay("Build the hut of the king of spades", wrapped, width);
    EXPECT_EQ(text.LineCount(), 3);
    EXPECT_LE(text.Size().x, width);
    EXPECT_FLOAT_EQ(text.Size().y, 3 * Lay("Build").Size().y);

    EXPECT_EQ(Lay("Build the hut of the king of spades", {}, width).LineCount(), 1) << "not asked to wrap";
    EXPECT_EQ(Lay("Build\nthe mine", wrapped, 1000).LineCount(), 2);
    EXPECT_EQ(Lay("Unbreakable", wrapped, 10).LineCount(), 1);
    EXPECT_EQ(Lay("漢字漢字", wrapped, WidthOf("漢字") + 1).LineCount(), 2) << "these need no spaces to break";
}

TEST_F(TextTest, ATextFindsTheLargestSizeThatFits) {
    TextStyle style{.wrap = TextWrap::Words};
    Vec2 box{200, 100};
    float size = FittingTextSize(fonts, "Build the mine of the north", style, box, 10, 80);
    ASSERT_GT(size, 10);
    ASSERT_LT(size, 80);
    style.size = size;
    EXPECT_LE(Lay("Build the mine of the north", style, box.x).Size().y, box.y);
    style.size = size + 1;
    auto larger = Lay("Build the mine of the north", style, box.x).Size();
    EXPECT_TRUE(larger.x > box.x || larger.y > box.y);
}

TEST_F(TextTest, TagsChangeWhatFollowsUntilTheyClose) {
    const Color ink = TextStyle{}.color, named{0, 1, 0};
    fonts.SetColor("green", named);
    auto text = Lay("a<color=#FF0000>b<size=50%>c</color>d</size>e<color=green>f");
    auto& glyphs = text.Glyphs();
    ASSERT_EQ(glyphs.size(), 6u);
    Color colors[] = {ink, red, red, ink, ink, named};
    float sizes[] = {36, 36, 18, 18, 36, 36};
    for (int i = 0; i < 6; ++i) {
        EXPECT_EQ(glyphs[i].color, colors[i]) << i;
        EXPECT_EQ(glyphs[i].size, sizes[i]) << i;
    }
    EXPECT_GT(Lay("a<voffset=0.5em>b").Glyphs()[1].place.y, Lay("ab").Glyphs()[1].place.y);
    EXPECT_NEAR(WidthOf("a<space=1.5em>b"), WidthOf("a") + WidthOf("b") + 54, 1);
    EXPECT_NEAR(WidthOf("<cspace=10>abc"), WidthOf("abc") + 20, 1);
    EXPECT_EQ(WidthOf("<uppercase>größe я</uppercase>"), WidthOf("GRÖßE Я"));
    EXPECT_EQ(WidthOf("a < b <unknown> c>"), WidthOf("a <") + WidthOf(" b ") + WidthOf("<unknown> c>"))
        << "what is no tag stays text";
    EXPECT_EQ(Lay("<u>two words</u> three").Underlines().size(), 1u);
}

TEST_F(TextTest, PicturesStandBetweenLetters) {
    auto card = pictures.Load("card.svg", "test");
    fonts.SetSprites([&](std::string_view name) { return name == "card" ? card : Picture{}; });
    auto text = Lay("I<sprite name=card>I", {.color = red});
    ASSERT_EQ(text.InlinePictures().size(), 1u);
    Rect place = text.InlinePictures()[0].place;
    EXPECT_FLOAT_EQ(place.width, 2 * place.height);
    EXPECT_LT(text.Glyphs()[0].place.x, place.x);
    EXPECT_GE(text.Glyphs()[1].place.x, place.x + place.width);
    Draw([&] { painter.DrawText(text, {0, 0, 200, 100}); });
    EXPECT_EQ(At(90, 50), "#00FF00");
    EXPECT_EQ(At(110, 50), "#0000FF");
}

TEST_F(TextTest, AnEqualTextCostsNothingUntilTheFontsChange) {
    TextLayout text;
    EXPECT_TRUE(text.Set(fonts, "1.2K", {}));
    EXPECT_FALSE(text.Set(fonts, "1.2K", {}));
    EXPECT_TRUE(text.Set(fonts, "1.3K", {}));
    fonts.SetColor("rare", blue);
    EXPECT_TRUE(text.Set(fonts, "1.3K", {}));
    EXPECT_TRUE(text.Set(fonts, "", {}));
    EXPECT_EQ(text.Size(), Vec2{});
}

TEST_F(TextTest, AnInstalledFontGivesTheLettersThatAllOthersLack) {
    const std::string runes = "ᚠᚢᚦ";
    const auto files = Fonts::InstalledFiles();
    const auto runic = std::ranges::find_if(files, [&](auto& file) { return file.Holds(runes); });
    ASSERT_NE(runic, files.end());
    EXPECT_FALSE(runic->Name().empty());
    const auto usual = fonts.FallbackNames();
    TextLayout layout;
    for (int round = 0; round < 2; ++round) {
        EXPECT_FALSE(fonts.Hold(runes));
        EXPECT_TRUE(layout.Set(fonts, runes, {}));
        ASSERT_TRUE(fonts.SetLastFallback(*runic));
        EXPECT_TRUE(fonts.Hold(runes));
        EXPECT_TRUE(layout.Set(fonts, runes, {}));
        EXPECT_EQ(fonts.FallbackNames().size(), usual.size() + 1);
        fonts.RemoveLastFallback();
    }
    EXPECT_FALSE(fonts.SetLastFallback({"CMakeLists.txt"}));
    EXPECT_EQ(fonts.FallbackNames(), usual);
}

TEST_F(TextTest, FontsTellWhatTheyHold) {
    EXPECT_TRUE(fonts.Hold("Größe, Размер, 漢字 123"));
    EXPECT_FALSE(fonts.Hold("a\U000F1234"));
}

TEST(ScreenTest, AWindowAndAPictureInMemoryShowTheSame) {
    TemporaryFolder folder;
    std::string contents[2];
    for (auto mode : {ScreenMode::Headless, ScreenMode::Window}) {
        Atlas atlas;
        Pictures pictures(atlas, ReadTestPicture);
        Fonts fonts(atlas);
        Painter painter(pictures, fonts, atlas);
        Screen screen(atlas, {mode, 270, 480});
        EXPECT_EQ(screen.PixelsPerPoint(), 0.25f);
        painter.Begin(screen.Pixels(), screen.PixelsPerPoint());
        painter.DrawShape({100, 100, 880, 600}, {.fill = red, .radius = 60, .shadow = blue});
        TextLayout text;
        text.Set(fonts, "Mapwright", {.size = 160});
        painter.DrawText(text, {0, 0, 1080, 1920});
        screen.Show(painter.List(), green);
        EXPECT_GT(screen.Figures().triangles, 10);

        auto path = (folder.Path() / "picture.png").string();
        ASSERT_TRUE(screen.Save(path));
        contents[mode == ScreenMode::Window] = ReadFile(path).value();

        Log::Capture log;
        EXPECT_FALSE(screen.Save((folder.Path() / "missing/picture.png").string()));
        EXPECT_TRUE(log.Contains("missing/picture.png"));
    }
    EXPECT_GT(contents[0].size(), 100u);
    EXPECT_EQ(contents[0], contents[1]);
}

}  // namespace
}  // namespace mapwright
