/*
 * Runs the falls of boxes for both activity ids and counts what each player opens. When a run
 * begins, fall() fills both places and plans the next announcement and the next fall, while bots
 * go for the boxes too. A hit on a box passes through onHurt, which cancels the damage of a player
 * who may not take part or has reached the limit. onKill then counts the box and hands out its
 * contents and, with the last one, the gift.
 */
#include "config/ChestRow.h"
#include "modules/heavenBox/HeavenBox.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/HeavenBoxProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/TownPlay.h"

namespace server {

constexpr int box = HeavenBoxDefine::HEAVEN_BOX_TID, boxesPerPlayer = 10, boxesPerPlace = 8;
constexpr int secondsBetweenFalls = 90, announcedBefore = 10, secondsPerBot = 9;

struct OpenedBoxes {
    std::int64_t until = 0;  // the end of the activity that the count belongs to
    int count = 0;
    RECORD(until, count)
};

struct HeavenBoxes : TownPlay {
    using TownPlay::TownPlay;

    OpenedBoxes& opened(Player& player) {
        OpenedBoxes& record = player.get<OpenedBoxes>();
        // The count carries the end of its run, so a different end marks it as old and it starts
        // again at 0. Read the record through this method, or a player enters the second run with
        // the 10 boxes of the first.
        if (record.until != endTime) {
            record.until = endTime;
            record.count = 0;
        }
        return record;
    }
    void tell(Player& player) { player.send(SC_DROP_BOX_INFO{opened(player).count, boxesPerPlayer}); }

    void onBegin() override {
        TownPlay::onBegin();
        fall();
        every(secondsPerBot, [this] {
            std::vector<Monster*> left = livingMonsters(box);
            if (!left.empty()) sendBotTo(*game.dice.pick(left));
        });
        for (Player* player : game.online()) tell(*player);  // a client that slept still has the last run's count
    }

    // Fills both places with new boxes.
    void fall() {
        const ChestRow& row = conf::chest_config().at(1);
        // Boxes left from the last fall go first, so that they don't pile up beside the new ones.
        for (Monster* old : livingMonsters(box)) old->remove();
        for (Vec2 place : {Vec2{row.xpos, row.ypos}, {row.xpos_b, row.ypos_b}})
            spawn(box, townSpot(place), boxesPerPlace);
        // The announcement comes 80 seconds after this fall, the new boxes 10 seconds later.
        after(secondsBetweenFalls - announcedBefore, [this] { announceFall(); });
        after(secondsBetweenFalls, [this] { fall(); });
    }

    void announceFall() {
        if (game.now() + announcedBefore >= endTime) return;  // the activity ends before the next boxes fall
        for (Player* player : townVisitors()) {
            if (opened(*player).count < boxesPerPlayer) player->send(SC_CHEST_REFRESH{game.now() + announcedBefore});
        }
    }

    void onHurt(Actor&, Actor& by, std::int64_t& damage) override {
        Player* player = by.player();
        if (!player || player->isBot()) return;
        if (!mayTakePartOrSay(*player)) return void(damage = 0);
        if (opened(*player).count < boxesPerPlayer) return;
        damage = 0;
        player->sayError(HeavenBoxDefine::textEnough);
        player->send(SC_CHEST_ERROR{CHEST_ERROR_ENOUGH});
    }

    void onKill(Actor&, Actor& by) override {
        Player* player = by.player();
        if (!player || player->isBot()) return;
        // Counting comes first, so 1 means that he has joined and 10 that the gift is due. The
        // tests for equality give each once a run, even if the count should pass 10.
        int count = ++opened(*player).count;
        if (count == 1) did(*player, {Did::join, activity});
        grant(*player, {{HeavenBoxDefine::HEAVEN_BOX_ITEM_TID}}, BagSource::OTHER);
        if (count == boxesPerPlayer) {
            grant(*player, awardsOf(game, conf::chest_config().at(1).extra_award), BagSource::CHEST);
            player->send(SC_CHEST_ERROR{CHEST_ERROR_ENOUGH});
        }
        tell(*player);
    }
};

static void onCSDropBoxInfo(Player& player, const CS_DROP_BOX_INFO&) {
    if (auto* boxes = player.game.running<HeavenBoxes>()) boxes->tell(player);
}

static const Feature heavenBox("heavenBox", [](Game& game) {
    game.on(onCSDropBoxInfo);
    game.schedule<HeavenBoxes>({ACTIVITY_ID::HEAVENBOX, ACTIVITY_ID::HEAVENBOX2});
});

}
