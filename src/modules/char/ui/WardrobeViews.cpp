/*
 * Draws the parts that wardrobe pages have in common: group rows, attribute lists, the time left,
 * the fade-in of rows and the button towards something not yet owned. The functions keep no state
 * of their own, except that fadeInRow() stores the last id in the row itself. showWayToOwn() and
 * goWayToOwn() belong together and must prefer the same way, so that the button does what its text
 * says.
 */
#include "modules/char/ui/WardrobeViews.h"

#include "config/ItemRow.h"
#include "core/ui/Inks.h"
#include "core/ui/Motions.h"
#include "core/ui/Rt.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"

#include <fmt/format.h>

void GroupRow::show(const std::string& name, int owned, std::size_t all, bool isOpen) {
    constexpr Color openName{255, 255, 255}, closedName{199, 179, 158};
    // For example "Name(2/5)" for two owned out of five.
    groupName->setString(fmt::format("{}({}/{})", name, owned, all));
    groupName->setFontColor(isOpen ? openName : closedName);
    dn->setVisible(isOpen);
    nor->setVisible(!isOpen);
}

namespace {
struct BonusRow : Bound {
    Child<Label> atttype{this, "atttype"}, attvalue{this, "attvalue"}, addvalue{this, "addvalue"};
    Child<DisplayObject> addicon{this, "addicon"};
};
}

void showBonuses(ListView& list, std::vector<Bonus> bonuses) {
    list.setItemInterval(0);
    fill(list, std::move(bonuses), [](BonusRow& row, const Bonus& bonus, int) {
        row.atttype->setString(bonus.name);
        row.attvalue->setString(bonus.value);
        row.addvalue->setString(bonus.next);
        row.addicon->setVisible(!bonus.next.empty());
    });
}

void showLeftTime(RichText& line, std::int64_t endTime) {
    constexpr int textLeft = 15000, textDays = 50616, textHours = 50617, textMinutes = 50618, textSeconds = 50619;
    // Left over in seconds of server time, so a wrong clock on the device doesn't matter. An end
    // time of 0 means none and hides the line.
    std::int64_t left = endTime > 0 ? endTime - gameClock().getServerTime().seconds : 0;
    line.setVisible(left > 0);
    if (left <= 0) return;
    auto [days, hours, minutes, seconds] = Time::getDHMSByTime(double(left));
    std::string time = fmt::format("{}{}{}{}", hours, lang(textHours), minutes, lang(textMinutes));
    // Seconds appear only within the last day. 93784 s are 1 day, 2 h, 3 min and 4 s, and the 4 s
    // are left out; 7384 s show 2 h, 3 min and 4 s.
    if (days > 0) time = std::to_string(days) + lang(textDays) + time;
    else time += numberText(seconds) + lang(textSeconds);
    line.setString(lang(textLeft) + " " + rt::color(ink::jadeOnPaper, time));
}

void fadeInRow(DisplayObject& row, int number, int shownId) {
    struct Shown {
        int id = 0;
    };
    // The id is kept with the row, because lists redraw their rows on each refresh and reuse them
    // for other entries. Without it, every refresh would fade the whole list in again.
    if (row.ext<Shown>().id != shownId) {
        row.ext<Shown>().id = shownId;
        // Rows count from 1 but the delay from 0, so the first row starts at once.
        actItemShowWithDelay_FadeTo(row, number - 1, 0.038f, 0.3f);
    }
}

static std::optional<std::int64_t> itemInBag(int itemTId) {
    for (std::int64_t itemId : Bag::getItemIdByItemTId(itemTId)) {
        // Expired pieces are passed over, so an item of which only expired ones are left counts as
        // missing.
        if (!Bag::isExpired(*Bag::getBagUnitByItemId(itemId))) return itemId;
    }
    return {};
}

void showWayToOwn(Button& button, bool isLacking, int gainWay, int itemTId) {
    constexpr int textUse = 237, textGoThere = 85105;
    bool isPacked = itemInBag(itemTId).has_value();
    // With the item in the bag the button shows even if gainWay is 0.
    button.setVisible(isLacking && (isPacked || gainWay != 0));
    button.setString(lang(isPacked ? textUse : textGoThere));
}

void goWayToOwn(int gainWay, int itemTId) {
    constexpr int textCannotGoThere = 50114001;
    // The bag is searched again at the tap, as it may have changed since the button was drawn.
    if (auto itemId = itemInBag(itemTId)) eventBus().dispatch(Event::UseBagItem{*itemId});
    else if (gainWays().has(gainWay)) gainWays().goFrom(conf::item_data().find(itemTId), gainWay);
    else refuse(textCannotGoThere);  // 条件不足，不可跳转
}
