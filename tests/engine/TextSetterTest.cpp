#include "../ErrorLines.h"
#include "engine/Fonts.h"
#include "engine/TextSetter.h"

#include <set>

using namespace Engine;

namespace {

struct TextSetterTest : testing::Test {
    TextSetter Setter;
    TextStyle Style{.Font = "Cabin-Regular", .Size = 20};

    TextBlock Set(std::string_view text, float width = 0, bool tags = true, float scale = 1) {
        return Setter.Set(text, Style, width, TextAlign::Left, tags, scale, true).Block;
    }
};

TEST_F(TextSetterTest, BreaksBetweenWordsOnEveryScreenAlike) {
    for (auto [text, width, lines] : std::vector<std::tuple<std::string, float, int>>{
             {"one two three", 0, 1},
             {"one two three", 100, 2},
             {"one two three", 45, 3},
             {"one two \nthree", 75, 2},  // the space before a break doesn't count
             {"one\n\nthree\n", 0, 4},
             {"wwwwwwwwww", 50, 4},  // too long a word is cut
             {"a wwwwwwwwww", 50, 5},
             {"on<color=#FF0000>e t</color>wo three", 75, 2},  // a word may change its look
             {"<size=40>one two</size> three", 75, 3},
             {"", 100, 1},
             {"w", 1, 1},
         })
        for (float scale : {0.8f, 1.f, 1.5f})
            EXPECT_EQ(Set(text, width, true, scale).Lines, lines) << text << " at " << scale;

    // A widget that is just as wide as its text doesn't break it.
    std::string text = "Nobody in this <b>village</b> owns a bell.";
    EXPECT_EQ(Set(text, Set(text).Size.X).Lines, 1);

    // A space that keeps words together looks like any other, also in fonts that lack it.
    EXPECT_FLOAT_EQ(Set("two\u00A0three").Size.X, Set("two three").Size.X);
}

TEST_F(TextSetterTest, FollowsTheTagsItKnowsAndShowsAllOthers) {
    for (auto [text, plain] : std::vector<std::pair<std::string, std::string>>{
             {"<color=#FF0000>red</color> <link=\"a\">one</link>", "red one"},
             {"<color=red>a</color> <i>", "<color=red>a</color> <i>"},
             {"a < b > c</b>", "a < b > c</b>"},
             {"\xff\"one\"\xc3 \x01two", "\"one\" two"},
         })
        EXPECT_NEAR(Set(text).Size.X, Set(plain, 0, false).Size.X, 0.5f) << text;
    EXPECT_GT(Set("<b>one</b>").Size.X, Set("one").Size.X);
    EXPECT_FLOAT_EQ(Set("<size=200%>one</size>").Size.X, 2 * Set("one").Size.X);
    EXPECT_EQ(Set("<b><size=30>one</b></size> two").Size, Set("<size=30><b>one</b></size> two").Size);
}

TEST_F(TextSetterTest, TellsWhereLinksAndPicturesAre) {
    TextBlock block = Set("<sprite=gold> 5 of <link=shop>many <b>things</b></link> <sprite name=\"arrow\">", 130);
    ASSERT_EQ(block.Lines, 2);
    ASSERT_EQ(block.Sprites.size(), 2u);
    EXPECT_EQ(block.Sprites[0].Id, "gold");
    EXPECT_EQ(block.Sprites[1].Id, "arrow");
    EXPECT_GT(block.Sprites[1].Area.Y, block.Size.Y / 2);
    ASSERT_EQ(block.Links.size(), 2u);
    for (const TextBlock::Link& link : block.Links) EXPECT_EQ(link.Id, "shop");
    EXPECT_LT(block.Links[0].Area.Y, block.Links[1].Area.Y);
    EXPECT_FLOAT_EQ(block.Links[1].Area.X, 0);
    // "5★": the star doesn't outgrow the number before it.
    EXPECT_LT(Set("5<sprite=star>").Sprites[0].Area.Height, Set("5 <sprite=star>").Sprites[0].Area.Height);
}

TEST_F(TextSetterTest, LettersStandInTheirPlacesAndColors) {
    auto set =
        Setter.Set("<color=#FF0000>M</color> <color=#00FF00>M</color>\nM M", Style, 0, TextAlign::Left, true, 1, true);
    std::set<std::tuple<bool, bool, uint32_t>> seen;  // below, on the right, its colour
    for (int y = 0; y < set.Height; ++y)
        for (int x = 0; x < set.Width; ++x)
            if (uint32_t pixel = set.Pixels[static_cast<size_t>(y * set.Width + x)]; pixel >> 24 > 200)
                seen.insert({y >= set.Height / 2, x >= set.Width / 2, pixel & 0xffffff});
    EXPECT_EQ(seen, (decltype(seen){{0, 0, 0x0000ff}, {0, 1, 0x00ff00}, {1, 0, 0xffffff}, {1, 1, 0xffffff}}));
}

TEST_F(TextSetterTest, LettersThatAFontLacksComeFromAnother) {
    EXPECT_NE(Set("丽华").Size.X, Set("\uE000\uE000").Size.X) << "which no font has";
}

TEST_F(TextSetterTest, AnythingCanBeSet) {
    std::string angles(20000, '<'), word(20000, 'w'), bytes;
    for (int i = 0; i < 5000; ++i) bytes += static_cast<char>(i * 7919 >> 3);
    for (const std::string& text : {angles, word, bytes})
        for (bool tags : {true, false}) EXPECT_GT(Set(text, 300, tags).Lines, 1) << text.substr(0, 40);
}

TEST(Fonts, HaveTheLettersOfAllNames) {
    Fonts fonts;
    FontFace* wanted = fonts.Find("Cabin-Regular");
    for (auto [name, parts] : std::vector<std::pair<std::string_view, int>>{
             {"Anna", 1}, {"丽华", 1}, {"สมชาย", 1}, {"지민", 1}, {"灯火Lumen光明", 3}, {"Budi🔥", 2}}) {
        for (std::string_view rest = name; !rest.empty(); --parts) {
            FontFace* face = wanted;
            size_t length = fonts.FindFor(rest, face);
            EXPECT_TRUE(face->HasAll(rest.substr(0, length))) << rest;
            rest.remove_prefix(length);
        }
        EXPECT_EQ(parts, 0) << name;
    }
}

}  // namespace
