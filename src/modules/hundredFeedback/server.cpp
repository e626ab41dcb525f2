/*
 * Decides on the server when the rebate starts, whether it can be bought and when it ends. The
 * Rebate record of a player holds the start and the purchase, and the end is computed from the
 * start. The offer starts in sendRebate, when the function opens or the player enters with it
 * open, and ends by closing the function. Buying checks all conditions before it takes the price.
 */
#include "config/ItemRow.h"
#include "config/SystemParamRow.h"
#include "modules/bag/BagServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/title/TitleServer.h"
#include "protocol/HundredFeedbackProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"

namespace server {

using namespace HundredFeedback;

struct Rebate {
    std::int64_t start = 0;  // 0: not offered yet
    bool bought = false;
    RECORD(start, bought)
};

// Only meaningful once start is set: with 0 the end would be counted from time 0. The last moment
// is exclusive, so at exactly start + secondsOpen it is over.
static bool isOver(Player& player) { return player.game.now() >= player.get<Rebate>().start + secondsOpen; }

static void sendRebate(Player& player) {
    Rebate& rebate = player.get<Rebate>();
    // An offer that has started is still reported after its function closed, so the client learns
    // at login that it was bought or is over.
    if (rebate.start == 0 && !isOpen(player, HUNDREDFEEDBACK)) return;
    if (rebate.start == 0) rebate.start = player.game.now();
    player.send(
        SC_HUNDRED_FEEDBACK_INFO{rebate.start, rebate.bought ? SC_HUNDRED_FEEDBACK_INFO::bought : 0, isOver(player)});
    if (isOver(player)) closeFunction(player, HUNDREDFEEDBACK);  // the offer's icon disappears
}

static void endRebates(Game& game, double) {
    for (Player* player : game.online()) {
        // sendRebate closes the function when the time is up, so the next pass skips this player
        // and the end is sent once.
        bool isOffered = player->get<Rebate>().start > 0 && !player->isTestPlayer() && isOpen(*player, HUNDREDFEEDBACK);
        if (isOffered && isOver(*player)) sendRebate(*player);
    }
}

// Gives the title itself, not its item, because the client shows the title at once.
static void givePack(Player& player) {
    Awards things = awardsOf(player.game, int(conf::systemParam(paramPack)));
    // The lambda also gives the title while it filters, so grant() gets only the other things.
    std::erase_if(things, [&](const Award& award) {
        const ItemRow& item = conf::item_data().at(award.itemTId);
        bool isTitle = ItemEffect(item.effect) == ItemEffect::title;
        if (isTitle) giveTitle(player, item.effect_param1);
        return isTitle;
    });
    grant(player, things, BagSource::OTHER);
}

static void onCSGetHundredFeedbackAward(Player& player, const CS_GET_HUNDRED_FEEDBACK_AWARD&) {
    // A reference into the record: setting it below is what rules out a second purchase.
    bool& bought = player.get<Rebate>().bought;
    bool mayBuy = isOpen(player, HUNDREDFEEDBACK) && !bought && !isOver(player);
    if (!mayBuy) return player.send(SC_GET_HUNDRED_FEEDBACK_AWARD{Granted::no});
    // Paying comes last, because it takes the gold as soon as it succeeds.
    if (!player.pay(UPDATE_GOLD, conf::systemParam(paramPrice)))
        return player.send(SC_GET_HUNDRED_FEEDBACK_AWARD{Granted::no});
    bought = true;
    givePack(player);
    player.send(SC_GET_HUNDRED_FEEDBACK_AWARD{Granted::yes});
}

static const Feature hundredFeedback("hundredFeedback", [](Game& game) {
    game.onEnter(sendRebate);
    game.onPass(endRebates);
    game.onDeed([](Player& player, const Deed& deed) {
        if (deed.what != Did::open || deed.target != HUNDREDFEEDBACK) return;
        // Goes out before the info, so that the client makes the full announcement and then treats
        // the info as an update.
        player.send(SC_HUNDRED_FEEDBACK_OPEN{});
        sendRebate(player);
    });
    game.on(onCSGetHundredFeedbackAward);
});

}
