/*
 * Lists the filled slots of RuneInfo with icon, name and attribute lines, and fills the list anew
 * at each RefreshRuneSlot. Closing it dispatches RuneOverViewAni, which RuneUI answers by turning
 * its overview button back.
 */
#include "modules/rune/ui/RuneOverView.h"

#include "modules/item/Item.h"
#include "modules/public/Public.h"
#include "modules/public/PublicDefine.h"
#include "modules/rune/RuneInfo.h"
#include "modules/rune/ui/RuneLooks.h"

static constexpr int textNoneWorn = 111247, textMaximum = 93001;

struct WornRuneGroup : Bound {
    Child<Control> attlist{this, "attlist"};
    Child<ItemGrid> icon{this, "icon"};
    Child<Label> name{this, "Name"};
};

static void showMax(Control& line, const RuneAttribute& attribute) {
    // An attribute for which attCnf gives nothing gets an empty text instead of a maximum.
    std::string max =
        attCnf(attribute.key) ? lang(textMaximum, Public::getAttVal(attribute.key, attribute.maxvalue)) : "";
    line.getChild<Label>("Perfect")->setString(max);
}

void RuneOverView::onShow() {
    listen<Event::RefreshRuneSlot>(&RuneOverView::refresh);
    refresh();
}

void RuneOverView::refresh() {
    std::vector<RuneSlot> worn;
    // The id itself is the test: a slot whose id is 0 holds no rune and is left out.
    std::ranges::copy_if(kept<RuneInfo>().runeData, std::back_inserter(worn), &RuneSlot::id);
    tipslabel->setString(lang(textNoneWorn));
    tipslabel->setVisible(worn.empty());
    fill(*pglist, worn, [](WornRuneGroup& group, const RuneSlot& slot, int) {
        showRune(*group.icon, slot.id, slot.att);
        group.icon->setTouchable(false);
        Item::showName(*group.name, slot.id);
        showRuneLines(*group.attlist, slot.att, showMax);
    });
}

void RuneOverView::onHide() { eventBus().dispatch(Event::RuneOverViewAni{}); }
