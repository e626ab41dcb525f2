/*
 * Lists a growth line's attributes with the gains a target would bring, and slides off the screen
 * when dismissed. Base attributes come first, followed by at most one special attribute in gold.
 * An empty target list becomes a null pointer on the way, which means that no gains are compared.
 */
#include "modules/mount/popups/MountPropertyUI.h"

#include "core/ui/Helpers.h"
#include "modules/mount/MountAttributes.h"

#include <fmt/format.h>

struct MountPropertyUI::Row : Bound {
    Child<Label> text{this, "propertytxt"}, add{this, "gain/addtxt"};
    Child<Control> gain{this, "gain"};
};

void MountPropertyUI::build() {
    property->setCascadeOpacityEnabled(true);
    hide->onClick = [this] { slideAway(); };
}

void MountPropertyUI::onShow(const PropertyList& list) {
    updateAttr(list.current, list.target.empty() ? nullptr : &list.target, list.tempAttack);
}

// All special attributes are percentages here. Only three of them have a name.
static AttributeLine specialLine(const LineAttribute& special, const LineAttributes* target) {
    const std::map<int, int> names = {{28, 309}, {29, 310}, {36, 308}};
    // Values are hundredths of a percent: 1250 becomes 12.5%, and a target of 1500 adds +2.5%. A
    // target that is equal, lower or absent gives an empty gain, which hides that part of the row.
    auto percent = [](std::int64_t value) { return fmt::format("{:.1f}%", double(value) / 100); };
    const LineAttribute* then = target ? MountAttributes::find(*target, special.type) : nullptr;
    return {names.contains(special.type) ? lang(names.at(special.type)) : "", percent(special.value),
            then && then->value > special.value ? "+" + percent(then->value - special.value) : ""};
}

void MountPropertyUI::updateAttr(const LineAttributes& current, const LineAttributes* target, std::int64_t tempAttack) {
    constexpr Color plain{248, 236, 212}, gold{255, 206, 56};
    std::vector<AttributeLine> lines = MountAttributes::baseLines(current, target, tempAttack);
    int baseCount = int(lines.size());
    if (const LineAttribute* special = MountAttributes::lastSpecial(current))
        lines.push_back(specialLine(*special, target));
    fill(*content, lines, [=](Row& row, const AttributeLine& line, int number) {
        row.text->setString(line.name + "  " + line.value);
        // Rows count from 1, so after four base lines the special one is number 5 and turns gold.
        row.text->setFontColor(number > baseCount ? gold : plain);
        row.add->setString(line.add);
        row.gain->setVisible(!line.add.empty());
        // Opacity must be passed on at this level too, or the text inside would not fade with the
        // panel.
        row.gain->setCascadeOpacityEnabled(true);
    });
}

void MountPropertyUI::slideAway() {
    using namespace engine;
    constexpr float seconds = 0.2f;
    // Moves by the panel's own width while fading. closeUI comes last in the sequence, because
    // closing earlier would cut the animation off.
    auto away = together(moveBy(seconds, {property->getContentSize().width, 0}), fadeOut(seconds));
    property->runAction(sequence(away, call([this] { closeUI(); })));
}
