/*
 * Draws runes for the windows that show them. showRune puts the icon into a cell and builds its
 * gems and stars anew in a child named "marks", while showRuneLines fills rows that the layout
 * already has, using RuneLine for each.
 */
#include "modules/rune/ui/RuneLooks.h"

#include "config/ItemRow.h"
#include "config/RuneRow.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"

static constexpr float markSize = 20;
static constexpr std::size_t maxGems = 3;

static void addMark(Control& marks, const std::string& frame, Vec2 at) {
    // The number of children so far makes the names differ: mark0, mark1 and so on.
    auto mark = Image::createWithFrame("mark" + std::to_string(marks.getChildrenCount()), frame);
    mark->setContentSize({markSize, markSize});
    mark->setPosition(at);
    marks.addChild(mark);
}

void showRune(ItemGrid& cell, int itemTId, const std::vector<RuneAttribute>& attributes) {
    // Comes before the return for an empty cell, or a reused cell would keep the marks of its last
    // rune.
    cell.removeChildByName("marks");
    const ItemRow* item = conf::item_data().find(itemTId);
    cell.setIcon(item ? itemTId : 0);
    if (!item) return;
    auto marks = make<Control>();
    marks->setName("marks");
    cell.addChild(marks, 50);
    Size size = cell.getContentSize();

    const RuneGemstoneRow* gems = conf::rune_gemstone_data().find(item->step);
    // Gems run from right to left: in a cell 100 wide they start at 78, 58 and 38. A step without
    // a row has none.
    for (std::size_t i = 0; gems && i < std::min(maxGems, gems->gemstone.size()); ++i) {
        addMark(*marks, "qk.img.crystal0" + std::to_string(gems->gemstone[i]),
                {size.width - 2 - markSize * float(i + 1), 2});
    }
    float y = size.height - markSize - 2;
    for (const RuneAttribute& attribute : attributes) {
        if (attribute.good != 1) continue;
        addMark(*marks, "rune.star", {2, y});
        // Stars overlap by half: in a cell 100 high they sit at 78, 68, 58. Attributes that aren't
        // good leave no gap.
        y -= markSize / 2;
    }
}

void RuneLine::show(const RuneAttribute& attribute) {
    bool known = attCnf(attribute.key).has_value();
    starImg->setEffect(attribute.good == 1 ? Shader::SHADER_EFFECT_TYPE_NONE : Shader::SHADER_EFFECT_TYPE_GRAY);
    propertykey->setString(known ? Public::getAttName(attribute.key, attribute.skill) : "");
    propertyvalue->setString(known ? Public::getAttVal(attribute.key, attribute.value) : "");
}

void showRuneLines(Control& list, const std::vector<RuneAttribute>& attributes,
                   const Call<void(Control&, const RuneAttribute&)>& more) {
    // Ends at the first missing row, so the layout limits how many attributes appear. Rows left
    // over are hidden, as they may still show an earlier rune.
    for (std::size_t i = 0; DisplayObject* node = list.getChild("attitem" + std::to_string(i + 1)); ++i) {
        node->setVisible(i < attributes.size());
        if (i >= attributes.size()) continue;
        RuneLine& line = rowOf<RuneLine>(*node);
        line.show(attributes[i]);
        // Runs after the line is filled, so `more` can change what show has set.
        more(*line.line, attributes[i]);
    }
}
