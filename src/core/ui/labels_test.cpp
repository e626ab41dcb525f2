/*
 * Checks labels from their text to what is drawn: change events, colours, alignment, wrapping,
 * underlines, painted digits and the label pool. Most tests put a label on the fixture's layer,
 * change it and compare its own state with the drawn items. The colour table is tested by itself,
 * since inkOf needs no stage.
 */
#include "core/base/Panel.h"
#include "core/ui/Inks.h"
#include "core/ui/LabelPool.h"
#include "tests/OnStage.h"

struct Labels : OnStage {
    // The box runs from x 100 to 300 and from y 300 to 330, so its centre is at x 200. The
    // positions expected below follow from these numbers.
    Ref<Label> label(const char* text, float size = 20) {
        StateSkin entry{.txt = text, .size = size, .color = Color::BLUE};
        return put<Label>(leaf("label", "Label", {100, 300, 200, 30}, {entry}));
    }
};

TEST_F(Labels, OnlyARealChangeSendsAnEvent) {
    auto count = label("一\r\n二\r三");
    EXPECT_EQ(count->getString(), "一\n二\n三");
    std::string told;
    // Listening starts after the first text is set. The repeated 12 leaves the text as it was and
    // is not reported.
    count->on<Event::StringChange>([&](const auto& change) { told += change.string + " "; });
    for (int number : {12, 12, 13}) count->setString(number);
    EXPECT_EQ(told, "12 13 ");
}

TEST(Inks, ReplacePureColours) {
    struct {
        // A colour without an ink of its own, such as orange or the brown in the last row, comes
        // back unchanged.
        Color given, drawn;
    } cases[] = {{{0, 255, 0}, ink::jade},      {Color::GREEN, ink::jade},      {{255, 0, 0}, ink::red},
                 {{255, 80, 64}, ink::red},     {Color::YELLOW, ink::gold},     {Color::BLUE, ink::azure},
                 {Color::PURPLE, ink::purple},  {Color::ORANGE, Color::ORANGE}, {Color::WHITE, Color::WHITE},
                 {{138, 60, 26}, {138, 60, 26}}};
    for (auto& c : cases) EXPECT_EQ(inkOf(c.given), c.drawn) << Color::parseC3bToColorStr(c.given);
}

TEST_F(Labels, ANewColourReplacesTheLayouts) {
    auto price = label("120");
    EXPECT_EQ(price->getColor(), Color::BLUE);
    // Called through the base class, so the label must also react when the caller doesn't know its
    // type. Its getColor tells the colour that was given, while the ink appears in the drawing.
    static_cast<DisplayObject&>(*price).setColor(Color::RED);
    EXPECT_EQ(drawn().back().color, ink::red);
    Size before = price->getContentSize();
    price->setFontName("SimHei");  // no painted font: ignored
    EXPECT_EQ(price->getContentSize(), before);
}

TEST_F(Labels, TextsAreAlignedAndWrapInTheirRecordsBox) {
    struct {
        const char* mode;
        // Two characters of size 20 are 40 wide: right-aligned, their middle is at 300 - 20 = 280,
        // left-aligned at 100 + 20 = 120. With size 24 it is at 124.
        float size, width, middle;
    } cases[] = {{"", 20, 200, 200}, {"right", 20, 200, 280}, {"left", 20, 100, 120}, {"left", 24, 200, 124}};
    for (auto& each : cases) {
        auto name = label("长风", each.size);
        name->setHAlign(each.mode);
        EXPECT_EQ(name->getContentSize().width, each.width) << each.mode;
        EXPECT_NEAR(drawnBox().centre().x, each.middle, 2) << each.mode;
        // Removes the label, so that drawnBox measures just the next one.
        name->clear();
    }
    auto story = label("长风破浪会有时，直挂云帆济沧海。长风破浪会有时");
    story->adjustMutiLineLabel();
    EXPECT_GT(story->getContentSize().height, 60);
    // The 23 characters need three lines, and the label grows downwards: its top stays at 300 +
    // 30.
    EXPECT_FLOAT_EQ(story->getBoundingBox().maxY(), 330);
}

TEST_F(Labels, AnUnderlineGrowsWithItsText) {
    auto link = label("前往");
    link->addUnderline(1);
    link->setString("立即前往");
    // Looks for the line in a strip one unit high at the label's lower edge.
    EXPECT_EQ(drawn({0, 300, 1280, 1}).back().at.y, 301);
    EXPECT_EQ(drawnBox().maxX(), 100 + link->getContentSize().width);
}

TEST_F(Labels, PaintedDigitsReplaceALabel) {
    struct Row : Bound {
        Child<Label> power{this, "label"};
    };
    // Only a weak reference is kept, so it turns null as soon as the layer and the row let go of
    // the old label.
    WeakRef<Label> before = label("128");
    Row& row = rowOf<Row>(*layer);
    // Assigning to the child also swaps the node in the layer, where the new label takes over the
    // name "label".
    row.power = LabelBMFont::createWithLabel(*row.power, "fight");
    EXPECT_FALSE(before);
    EXPECT_EQ(layer->getChild("label"), row.power.get());
    EXPECT_EQ(row.power->getStyle().font, "fight");
    row.power->setHAlign();
    row.power->setString(1286000);
    EXPECT_FLOAT_EQ(row.power->getBoundingBox().centre().x, 200);
}

TEST_F(Labels, ThePoolResetsLabelsAndKeepsALimitedNumber) {
    LabelPool& pool = labelPool();
    auto damage = layer->add(pool.getOneLabel());
    damage->setColor(Color::RED), damage->enableStroke(Color::BLACK);
    damage->on<Event::StringChange>([](const auto&) { ADD_FAILURE(); });
    // Returning a label twice must not store it twice, or two callers would later share it. The
    // third label taken therefore has to be a different one.
    pool.returnOneLabel(damage.get()), pool.returnOneLabel(damage.get());
    EXPECT_EQ(layer->add(pool.getOneLabel()), damage);
    EXPECT_NE(pool.getOneLabel(), damage);
    // The listener from the label's earlier use would fail the test here if the pool had kept it.
    damage->setString("-12");
    EXPECT_EQ(damage->getColor(), Color::WHITE);
    EXPECT_FALSE(damage->getStyle().outline);

    pool.init(), pool.init();
    // The pool is full at 400, yet a label it doesn't keep is still taken off its parent.
    pool.returnOneLabel(damage.get());
    EXPECT_EQ(pool.size(), 400u);
    EXPECT_EQ(damage->getParent(), nullptr);
}

TEST_F(Labels, ALabelWithoutALayoutIsAsHighAsItsText) {
    auto label = Label::createWithText("label", "一", 20);
    label->setDimensions(100, 300);
    label->setHAlign();
    // The height of 300 is not kept: one line of size 20 stays below 40.
    EXPECT_LT(label->getContentSize().height, 40);
}
