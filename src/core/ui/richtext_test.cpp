/*
 * Checks the markup parser, the helpers that put names into markup, and the control that lays out
 * and displays the result. The parser tests turn elements into a compact string and compare it
 * with the expected one. The layout tests count on characters as wide as the font size, so with
 * size 20 and width 100 five fit on a line. Taps are sent either to the control itself or through
 * the client's input, where a link competes with the row behind it.
 */
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/ui/RichText.h"
#include "core/utils/ColorText.h"
#include "tests/OnStage.h"

// Writes each element as type(text|key=value), and "refused" if parseMarkup() gives no result.
// Attributes appear in the order of their keys, so touch='1'id='7' becomes id=7|touch=1.
static std::string parsed(const char* markup) {
    auto elements = parseMarkup(markup);
    if (!elements) return "refused";
    std::string all;
    for (const RichTextElement& element : *elements) {
        all += element.type + "(" + element.txt;
        for (auto& [key, value] : element.attributes) all += "|" + key + "=" + value;
        all += ")";
    }
    return all;
}

TEST(Markup, ParsesElementsAndAttributes) {
    // Blanks in texts are kept, and text outside a tag becomes a font element of its own. An
    // unknown entity such as &c stays as it is. Of nested fonts only the outer text before the
    // inner tag is left: 内 and 后 disappear. Open, crossed or wrongly closed tags, a bare < and
    // values without quotes refuse the whole text.
    std::pair<const char*, const char*> cases[] = {
        {"", ""},
        {" 白 <font color='#ff0000' u = '2'> 红 </font>", "font( 白 )font( 红 |color=#ff0000|u=2)"},
        {"<font touch='1'id='7'>x</font><br/>", "font(x|id=7|touch=1)br()"},
        {"a &amp; b &lt;br/&gt; &c", "font(a & b <br/> &c)"},
        {"<font>外<font u='1'>内<br/></font>后</font>。", "font(外)font(。)"},
        {"<font>open", "refused"},
        {"<font><b>x</font></b>", "refused"},
        {"<font>x</br>", "refused"},
        {"1 < 2", "refused"},
        {"<font color=red>x</font>", "refused"},
    };
    for (auto [markup, expected] : cases) EXPECT_EQ(parsed(markup), expected) << markup;
}

TEST(Markup, NamesAreEscaped) {
    TestClient game;
    // Each name would change the result if it were put in unescaped: as a tag, as an end of the
    // attribute, as an entity or as a placeholder. The last is a UTF-8 character cut after two of
    // its three bytes, which must pass through unchanged.
    for (std::string name : {"<br/>", "</font><font size='200'>", "' touch='1' id='9", "\"><img src='ui/x.png'/>",
                             "&lt;b&gt; &", "{0}<", "\xe4\xb8"}) {
        EXPECT_EQ(parsed(escapeMarkup(name).c_str()), "font(" + name + ")");
        EXPECT_EQ(parsed(getGreenTxt(name).c_str()), "font(" + name + "|color=#00ff00)");
        EXPECT_EQ(parsed(getLinkTxt({0, 0, 0}, name, {{"id", 7}, {"name", name}}).c_str()),
                  "font(" + name + "|color=#000000|id=7|name=" + name + "|touch=1|u=1)");
        say(71024, name);
        EXPECT_EQ(parsed(game.said().back().c_str()), "font(" + lang(71024, name) + ")");
    }
    // richLang() inserts its argument as markup, without escaping it. A name therefore has to be
    // escaped before it is handed over, as getRedTxt() and its relatives do.
    EXPECT_EQ(richLang(71024, getRedTxt("五")), lang(71024, "<font color='#e56c5b'>五</font>"));
}

TEST(RichText, WrapsCutsAndReportsTaps) {
    TestClient game;
    auto text = create<RichText>();
    text->setDefaultFontSize(20);
    text->setWidth(100);
    text->setString("一二三<font touch='1' id='7'>四五六七</font>");  // five characters per line
    EXPECT_EQ(text->getLineNum(), 2);
    std::string tapped;
    text->onClick = [&](const RichTextElement& element) { tapped += element.txt + *element.attribute("id"); };
    // Sends both phases at the same point straight to the control, without the client's input. y
    // counts from the lower edge, so height - 5 lies in the first line and 5 in the last.
    auto tap = [&](float x, float y) {
        for (TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
            TouchRecord touch{phase, {x, y}, 1};
            text->touch(touch);
        }
    };
    float height = text->getContentSize().height;
    tap(90, height - 5), tap(10, 5), tap(10, height - 5);
    // The link is split by the line break, and a tap reports just the piece it hits: 四五 at the end
    // of the first line, 六七 in the second. The third tap hits 一, which is no link, and adds
    // nothing.
    EXPECT_EQ(tapped, "四五7六七7");

    text->setMaxLine(1);
    EXPECT_LT(text->getContentSize().height, height);
    EXPECT_EQ(text->getLineNum(), 2);  // one more than visible: the text was cut
    text->setWidth(3);                 // too narrow for any character: one per line
    text->setMaxLine(-1);
    // Seven characters make seven lines, each half as high as the earlier text of two lines. The
    // -1 lifts the limit of one line, which would otherwise still cut them.
    EXPECT_EQ(text->getContentSize().height, height / 2 * 7);
    // The tag isn't closed, so the parser refuses the text. 坏 alone would take one line; more
    // lines mean that the raw text is shown instead.
    text->setString("坏<font>");
    EXPECT_GT(text->getLineNum(), 1);

    tapped.clear();
    text->setWidth(100);
    // 一二三四 take 80 of 100, so a part of the bracket would still fit. It moves to the second line
    // as a whole, where a tap finds it in one piece.
    text->setString("一二三<font touch='1' id='7'>四(15,24)</font>");  // brackets and their content aren't separated
    tap(70, height - 5), tap(10, 5);
    EXPECT_EQ(tapped, "四7(15,24)7");
}

TEST(RichText, IsAsLargeAsWhatItShows) {
    TestClient game;
    struct Case {
        const char* markup;
        bool pooled, wraps;
        int lines;
        float width;
    };
    // The widths follow from 20 per character: 一 and a 二 of size 40 make 60, and 一 with the icon
    // at half scale makes 20 + 16 = 36, so the full icon is 32 wide. That is why 四 characters and
    // an icon, 80 + 32, need a second line. A text that exactly fills the width already counts as
    // two lines.
    for (const Case& c :
         std::vector<Case>{{"", false, false, 1, 0},
                           {"一二三四五六<br></br>一", false, false, 2, 120},
                           {"一<font size='40'>二</font>", false, false, 1, 60},
                           {"一<sf src='money.gold' scale='0.5'/><face src='none'/><what/>", false, false, 1, 36},
                           {"<img src='/etc/passwd'/><img src='ui/../../a.png'/>", false, false, 1, 0},
                           {"一二三四五", false, true, 2, 100},
                           {"一二三四五。一二三四", false, true, 2, 100},  // the full stop exceeds the edge
                           {"一二三四<sf src='money.gold'/>", false, true, 2, 100},
                           {"一二三<br/><sf src='money.gold'/>四", true, true, 1, 100}}) {
        Ref<RichText> text = c.pooled ? Ref<RichText>(create<RichTextWithPool>()) : create<RichText>();
        text->setDefaultFontSize(20);
        text->setContentSize({100, 20});
        text->ignoreContentAdaptWithSize(!c.wraps);
        text->setString(c.markup);
        EXPECT_EQ(text->getLineNum(), c.lines) << c.markup;
        EXPECT_NEAR(text->getContentSize().width, c.width, 0.5) << c.markup;
    }
}

struct RichTexts : OnStage {};

TEST_F(RichTexts, ABlankAtTheEndOfALineTakesNoRoom) {
    auto boxOf = [&](const char* markup) {
        auto text = layer->add(create<RichText>());
        text->setDefaultFontSize(20);
        text->setWidth(100);
        text->setHorizontalAlignment(engine::HAlign::centre);
        text->setString(markup);
        EXPECT_EQ(text->getLineNum(), 2) << markup;
        Rect box = drawnBox();
        // Taken off the stage before the next call, so that drawnBox() measures one text at a
        // time.
        text->removeFromParent();
        return box;
    };
    // The lines are centred, so a blank that still took room at the end of the first line would
    // shift 一二三四 to the left and change the box.
    EXPECT_EQ(boxOf("一二三四 abcdef"), boxOf("一二三四<br/>abcdef"));
}

TEST(RichText, ATapOnALinkDoesntReachTheRowBehindIt) {
    struct {
        float x;
        bool enabled;
        const char* heard;
    } cases[] = {{30, true, "link"}, {10, true, "row"}, {30, false, "row"}};
    TestClient game;
    auto row = mainScene().uiLayer().add(create<Control>());
    row->setContentSize({200, 40});
    auto text = row->add(create<RichText>());
    text->setDefaultFontSize(20);
    text->setWidth(100);
    text->setString("一<font touch='1'>二</font>");
    std::string heard;
    text->onClick = [&](const RichTextElement&) { heard += "link"; };
    onTap(*row, [&] { heard += "row"; });
    row->touchChildren = true;
    // 一 covers x from 0 to 20 and the link 二 from 20 to 40. Exactly one of the two is heard for
    // each tap, and a disabled text lets the tap through to the row even on the link.
    for (auto [x, enabled, expected] : cases) {
        heard.clear();
        text->enabled = enabled;
        game.hand.tap(std::to_string(x) + ",10");
        EXPECT_EQ(heard, expected) << x << " " << enabled;
    }

    text->enabled = true;
    heard.clear();
    // A tap needs its beginning and its end on the link. The point 600 is outside the row as well,
    // so neither handler may be called.
    for (auto [from, to] : {std::pair{30.f, 600.f}, {600.f, 30.f}}) {  // slides off the link, and later onto it
        game.run(0.3);
        input().began(1, {from, 10});
        game.run(0.3);
        input().moved(1, {to, 10});
        input().ended(1, {to, 10});
    }
    EXPECT_EQ(heard, "");
}

TEST(RichText, ThePooledKindAppliesANewWidthToTheSameText) {
    TestClient game;
    auto text = create<RichTextWithPool>();
    // The text is the same both times. If setString() returned early for an unchanged text without
    // looking at the width, the second round would still report one line.
    for (auto [width, lines] : {std::pair{100.f, 1}, {30.f, 2}}) {
        text->setContentSize({width, 20});
        text->setString("一二三");
        EXPECT_EQ(text->getLineNum(), lines);
    }
}
