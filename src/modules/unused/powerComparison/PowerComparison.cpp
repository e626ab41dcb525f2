/*
 * Keeps the server's two answers about power and joins them into rows for the comparison window.
 * Each handler stores its message and then sends an event, and the window reads the joined rows
 * from getPowerComparisonData(). The answers may come in either order.
 */
#include "modules/unused/powerComparison/PowerComparison.h"

#include "config/StrongRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/Master.h"
#include "modules/unused/powerComparison/PowerComparisonUI.h"

#include <algorithm>

// Adds up every matching entry, so duplicates are summed and a missing part gives 0. Negative
// values count as 0.
static std::int64_t powerIn(const std::vector<FightItem>& items, int category, int part) {
    // Over nine million entries at this limit still fit into 64 bits.
    constexpr std::int64_t max = 1'000'000'000'000;  // so that sums don't overflow
    std::int64_t power = 0;
    for (const FightItem& item : items) {
        for (const FightSubItem& sub : item.subItems) {
            if (item.itemType == category && sub.itemType == part)
                power += std::clamp<std::int64_t>(sub.curPower, 0, max);
        }
    }
    return power;
}

std::vector<PowerComparison::Category> PowerComparison::getPowerComparisonData() const {
    if (!own || !other) return {};
    std::vector<FightCompareRow> rows = conf::fight_compare().rows();
    // Rows with an equal order keep their sequence from the table.
    std::ranges::stable_sort(rows, {}, &FightCompareRow::order);
    std::vector<Category> categories;
    for (const FightCompareRow& row : rows) {
        Category category{{row.name}, row.itemType, {}};
        int part = 0;
        for (const std::string& name : row.subType) {
            // Counted before the check for zeros, because the number is the name's place in
            // subType and must match the server's itemType. If the first part is left out, the
            // second is still 2.
            ++part;
            Compared sub{name, powerIn(own->items, row.itemType, part), powerIn(other->items, row.itemType, part)};
            category.own += sub.own;
            category.other += sub.other;
            if (sub.own != 0 || sub.other != 0) category.subItems.push_back(sub);
        }
        if (!category.subItems.empty()) categories.push_back(category);
    }
    return categories;
}

void Power::openPowerComparisonUI(const std::string& tab, PlayerId otherId) {
    if (!master().isClosedEntry(ENTRY_POWER_COMPARISON)) uiManager().openUI(Screen::PowerComparisonUI, tab, otherId);
}

static void onSCFightEvaluate(const SC_FIGHT_EVALUATE& own) {
    // Stored before the event, as listeners read it from there.
    kept<PowerComparison>().own = own;
    eventBus().dispatch(Event::PowerComparisonRefresh{});
}

static void onSCOtherFightEvaluate(const SC_OTHER_FIGHT_EVALUATE& other) {
    kept<PowerComparison>().other = other;
    eventBus().dispatch(Event::PowerComparisonRefresh{});
}

static const Feature powerComparison("powerComparison", [](Client& client) {
    client.on(onSCFightEvaluate);
    client.on(onSCOtherFightEvaluate);
    client.uiManager.add<PowerComparisonUI>(Screen::PowerComparisonUI, {.layout = "power/PowerComparisonUISkin"},
                                            "fight", FIRST_BOT);
});
