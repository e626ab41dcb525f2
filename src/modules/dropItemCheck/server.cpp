// Counts what monsters drop in a day, except bosses that don't respawn. Some items have a daily limit.

#include "config/ItemRow.h"
#include "protocol/HookProtocol.h"
#include "server/Awards.h"

namespace server {

// The counts of one player, saved with his data and emptied by newDay().
struct DropsOfToday {
    int day = 0;
    std::map<int, std::int64_t> counts;  // by item
    void newDay() { counts.clear(); }
    RECORD(day, counts)
};

static std::int64_t countDrop(Player& player, const Award& drop) {
    // The first drop of an item creates its entry with 0.
    std::int64_t& had = player.get<DropsOfToday>().counts[drop.itemTId];
    const DropLimitRow* row = conf::drop_limit_cfg().find(drop.itemTId);
    // With a limit of 100 and 60 already counted, a drop of 60 is cut to 40. The next one gives 0
    // and is neither counted nor sent.
    std::int64_t count = row ? std::min(drop.cnt, row->limit - had) : drop.cnt;
    if (count <= 0) return 0;
    had += count;
    player.send(SC_UPDATE_HOOK_STAT{{{drop.itemTId, had}}});
    return count;
}

static void tellDrops(Player& player) {
    SC_HOOK_STAT all;
    for (auto [itemTId, count] : player.get<DropsOfToday>().counts) all.list.push_back({itemTId, count});
    player.send(all);
}

static const Feature dropItemCheck("dropItemCheck", [](Game& game) {
    game.onEnter(tellDrops);
    game.onNewDay(tellDrops);
    onDrop(game, countDrop);
});

}
