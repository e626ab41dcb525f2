// On a lively server, a bot answers a player's first gift since the server's start with a rose.

#include "config/ItemRow.h"
#include "config/SocialRows.h"
#include "core/utils/Lang.h"
#include "modules/bag/BagServer.h"
#include "modules/chat/ChatServer.h"
#include "modules/friend/FriendServer.h"
#include "modules/presentFlower/PresentFlowerDefine.h"
#include "protocol/FriendProtocol.h"
#include "server/Deeds.h"

#include <set>

namespace server {

constexpr int textOnlyForFriends = 50150001, textTooFewFlowers = 50150002, textFlowersAnnounced = 50150003,
              textFlowersReceived = 50150004, textMailTitle = 50150005, textMailBody = 50150006;

// Carries out a gift without checking anything or taking the flowers from a bag. onCSFlowerWoo()
// does both beforehand, while the bots and the command give flowers that nobody owned.
static void deliver(Player& giver, Player& receiver, const FlowerRow& flower, int count) {
    using namespace PresentFlowerDefine;
    // The cast comes before the product, so that it's calculated in 64 bits. With a
    // friend_intimacy of 100, three flowers give 300, and the receiver's charm rises by the same
    // number.
    std::int64_t intimacy = std::int64_t(flower.friend_intimacy) * count;
    addIntimacy(giver, receiver, intimacy);
    receiver.add(UPDATE_CHARM, intimacy);
    did(giver, {Did::flower, 0, count});

    // The mail comes in addition: the gift message below is sent in either case.
    if (!isOnline(receiver)) {
        std::string name = conf::item_data().at(itemOf(flower.id)).name;
        sendMail(receiver, lang(textMailTitle), lang(textMailBody, giver.data.playerName, count, name, intimacy));
    }
    SC_FLOWER_ACCEPT gift{
        .SendplayerId = giver.id, .playerName = giver.data.playerName, .itemId = itemOf(flower.id), .itemNum = count};
    giver.sendOnce(gift);  // petals rain for the giver, too
    receiver.send(gift);
    ChatParam flowers = param::item({gift.itemId}), sendSome = param::of(ChatParamType::sendFlower);
    // a rose is announced only to the receiver; the message stays when the gift's window has closed
    if (gift.itemId == Flower1ID) {
        return announce(
            receiver,
            {textFlowersReceived, {param::player(giver), param::text(count), flowers, sendSome}, SHOW_IN_SYSTEM});
    }
    announce(giver.game, {textFlowersAnnounced,
                          {param::player(giver), param::player(receiver), param::text(count), flowers, sendSome}});
}

// The text tells the player the reason, and the Granted::no lets the client reset its count.
static void refuseFlowers(Player& player, int text) {
    player.sayError(text);
    player.send(SC_FLOWER_WOO{Granted::no});
}

// The checks run before anything changes: friendship, then kind and count, then the stock.
// takeItem() is the first step that touches the bag, so a refused request costs no flowers.
static void onCSFlowerWoo(Player& player, const CS_FLOWER_WOO& request) {
    using namespace PresentFlowerDefine;
    Player* receiver = player.game.find(request.receiverName);
    if (!receiver || !areFriends(player, *receiver)) return refuseFlowers(player, textOnlyForFriends);

    const FlowerRow* flower = conf::flowers().find(request.flower);
    // The count comes from the client and has to be in range before takeItem() and deliver()
    // calculate with it. The upper limit is the same maxAtOnce that the screen uses.
    bool isValid = flower && request.count >= 1 && request.count <= maxAtOnce;
    if (!isValid) return refuseFlowers(player, textTooFewFlowers);
    if (!takeItem(player, itemOf(flower->id), request.count)) return refuseFlowers(player, textTooFewFlowers);

    player.send(SC_FLOWER_WOO{Granted::yes});
    deliver(player, *receiver, *flower, request.count);
}

// ---- bots

struct Thanked {
    // Each bot has its own set, so a player can get a rose from several bots, but one from each.
    std::set<PlayerId> givers;
};

static void thankForFlowers(Player& bot, const SC_FLOWER_ACCEPT& gift) {
    using namespace PresentFlowerDefine;
    constexpr double secondsToFindARose = 8;
    Game& game = bot.game;
    Player* giver = game.find(gift.SendplayerId);
    // deliver() sends the gift to its giver, too. The check of isBot() keeps a bot from thanking
    // itself or another bot.
    if (!game.lively || !giver || giver->isBot()) return;
    // The giver is noted before the timer starts, so a second gift within the 8 seconds doesn't
    // bring a second rose.
    if (!bot.unsaved<Thanked>().givers.insert(giver->id).second) return;
    game.timers.addTimer([&bot, giver] {
        // The friendship may have ended during the 8 seconds, so it's checked again.
        if (areFriends(bot, *giver)) deliver(bot, *giver, conf::flowers().at(numberOf(Flower1ID)), 1);
    }, secondsToFindARose, 1);
}

// Command "flowers 2": the player's first friend gives him a flower of kind 2.
static void receiveFlowers(Player& player, const CommandArgs& kind) {
    // Without friends the command does nothing.
    std::vector<Player*> friends = friendsOf(player);
    if (!friends.empty()) deliver(*friends.front(), player, conf::flowers().at(kind.whole()), 1);
}

static const Feature presentFlower("presentFlower", [](Game& game) {
    game.on(onCSFlowerWoo);
    game.botsHear(thankForFlowers);
    game.addCommand("flowers", receiveFlowers);
});

}
