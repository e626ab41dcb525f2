#include "core/ui/RichText.h"
#include "core/utils/ColorText.h"
#include "tests/TestClient.h"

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

TEST(Markup, IsReadAsItIsWritten) {
    std::pair<const char*, const char*> cases[] = {
        {"", ""},
        {" 白 <font color='#ff0000' u = '2'> 红 </font>", "font( 白 )font( 红 |color=#ff0000|u=2)"},
        {"<font touch='1'id='7'>x</font><br/>", "font(x|id=7|touch=1)br()"},
        {"a &amp; b &lt;br/&gt; &c", "font(a & b <br/> &c)"},
        {"<font>open", "refused"},
        {"<font>x</br>", "refused"},
        {"1 < 2", "refused"},
        {"<font color=red>x</font>", "refused"},
    };
    for (auto [markup, expected] : cases) EXPECT_EQ(parsed(markup), expected) << markup;
    EXPECT_EQ(parsed(("你好，" + escapeMarkup("<br/>'\"&")).c_str()), "font(你好，<br/>'\"&)");
}

TEST(RichText, WrapsCutsAndTellsWhatWasTapped) {
    TestClient game;
    auto text = create<RichText>();
    text->setDefaultFontSize(20);
    text->setWidth(100);
    text->setString("一二三<font touch='1' id='7'>四五六七</font>");       // five to a line
    EXPECT_EQ(text->getLineNum(), 2);
    std::string tapped;
    text->onClick = [&](const RichTextElement& element) { tapped += element.txt + *element.attribute("id"); };
    auto tap = [&](float x, float y) {
        for (TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
            TouchRecord touch{phase, {x, y}, 1};
            text->touch(touch);
        }
    };
    float height = text->getContentSize().height;
    tap(90, height - 5), tap(10, 5), tap(10, height - 5);
    EXPECT_EQ(tapped, "四五7六七7");

    text->setMaxLine(1);
    EXPECT_LT(text->getContentSize().height, height);
    text->setWidth(3);                                  // too narrow for any character: one a line
    text->setMaxLine(-1);
    EXPECT_EQ(text->getLineNum(), 7);
    text->setString("坏<font>");                        // shown as it stands
    EXPECT_GT(text->getLineNum(), 1);
}
