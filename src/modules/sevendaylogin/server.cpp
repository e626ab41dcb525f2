/*
 * Keeps the login gifts on the server. A player's record holds only the days he has claimed; the
 * other states are worked out from his count of login days whenever the list is sent. That happens
 * on entry, on a new day, on a login, when the function opens and after a claim.
 */
#include "config/AwardRow.h"
#include "config/DressRow.h"
#include "config/SevenDaysRow.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "protocol/SevendayLoginProtocol.h"
#include "protocol/WelfareHallProtocol.h"
#include "server/Awards.h"
#include "server/Calendar.h"
#include "server/Deeds.h"

namespace server {

struct LoginGifts {
    std::vector<int> taken;
    RECORD(taken)
};

static void sendLoginGifts(Player& player) {
    if (!isOpen(player, SEVENDAYLOGIN)) return;
    SC_7DAYS_INFO info;
    const std::vector<int>& taken = player.get<LoginGifts>().taken;
    std::int64_t days = tally(player, Did::login).ever;
    // With three login days and day 1 claimed, the list reads taken, ready, ready and four times
    // toCome.
    for (int day = 1; day <= TOTAL_DAYS; ++day) {
        bool wasTaken = contains(taken, day);
        info.list.push_back({day, wasTaken      ? LoginDayState::taken
                                  : day <= days ? LoginDayState::ready
                                                : LoginDayState::toCome});
    }
    player.send(info);
}

static bool isForHim(Player& player, const Award& award) {
    return std::ranges::none_of(conf::dress_suit().rows(), [&](const DressSuitRow& suit) {
        return suit.sex != player.data.sex && contains(suit.dress_id_list, award.itemTId);
    });
}

static void onCS7daysGetaward(Player& player, const CS_7DAYS_GETAWARD& request) {
    std::vector<int>& taken = player.get<LoginGifts>().taken;
    // The row depends on whether the server was merged, as on the client. A day without a row is
    // refused below.
    const SevenDaysRow* row = sevenDaysRow(mergeDay(player.game) > 0, request.day);
    bool isDue = row && request.day <= tally(player, Did::login).ever && isOpen(player, SEVENDAYLOGIN);
    if (!isDue || contains(taken, request.day)) {
        // The refusal comes with the current list, so that a client with old states catches up.
        sendLoginGifts(player);
        return player.send(SC_ACTIVITY_ERROR{texts::cannotClaimYet});
    }
    // This changes the player's own record, so a repeated claim is refused and the list sent below
    // shows the day as taken.
    taken.push_back(request.day);
    Awards awards = awardsOf(player.game, row->award);
    std::erase_if(awards, [&](const Award& award) { return !isForHim(player, award); });
    grant(player, awards, BagSource::OTHER);
    sendLoginGifts(player);
}

static const Feature sevendaylogin("sevendaylogin", [](Game& game) {
    game.onEnter(sendLoginGifts);
    game.onNewDay(sendLoginGifts);
    game.onDeed([](Player& player, const Deed& deed) {
        bool isNewDay = deed.what == Did::login;
        if (isNewDay || (deed.what == Did::open && deed.target == SEVENDAYLOGIN)) sendLoginGifts(player);
    });
    game.on(onCS7daysGetaward);
});

}
