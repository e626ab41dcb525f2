// Mice come into the capital in waves. Each player is paid for a limited number of hits and catches. For a paid catch
// the mouse drops a box; boxes that the player leaves unopened come by mail.

#include "config/ItemDefine.h"
#include "modules/chat/ChatServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "protocol/CatchMiceProtocol.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Place.h"
#include "server/TownPlay.h"

namespace server {

constexpr int mouse = 3310601, miceBox = 3310602;
constexpr int coin = BINDGOLD_CARD_TID, prize = 19010050, paidHits = 30, paidCatches = 5;
constexpr int micePerSpawnPoint = 4, secondsBetweenWaves = 60, secondsBetweenRuns = 4, secondsPerBotVisit = 10;
constexpr float runDistance = 260;
// Outside the safe square. One is in sight of where players arrive.
constexpr Vec2 spawnPoints[] = {{620, 1330}, {2980, 1330}, {1540, 970}, {1560, 1960}};

struct CaughtMice {
    std::int64_t until = 0;  // the end of the hunt that the counts belong to
    int hits = 0, catches = 0, unopened = 0;
    RECORD(until, hits, catches, unopened)
};

static void mailUnopened(Player& player) {
    constexpr int textMail = 50113001, textMailBody = 50113002;
    int left = std::exchange(player.get<CaughtMice>().unopened, 0);
    if (left > 0) mailWhatIsLeft(player, textMail, textMailBody, {{.itemTId = prize, .cnt = left}});
}

struct MiceHunt : TownPlay {
    using TownPlay::TownPlay;
    std::int64_t nextWave = 0;

    CaughtMice& caught(Player& player) {
        CaughtMice& record = player.get<CaughtMice>();
        if (record.until != endTime) {
            mailUnopened(player);
            record = {endTime};
        }
        return record;
    }

    void tell(Player& player) {
        const CaughtMice& own = caught(player);
        player.send(SC_MOUSE_INFO{{int(livingMonsters(mouse).size()), coin, own.hits, paidHits, prize, own.catches,
                                   paidCatches, nextWave, endTime}});
    }

    void onBegin() override {
        TownPlay::onBegin();
        spawnWave();
        every(secondsBetweenWaves, [this] { spawnWave(); });
        every(secondsBetweenRuns, [this] {
            for (Monster* one : livingMonsters(mouse)) {
                one->sendTo({one->where().place, one->where().place->freePointNear(one->where().at, runDistance)});
            }
        });
        every(secondsPerBotVisit, [this] {
            std::vector<Monster*> left = livingMonsters(mouse);
            if (!left.empty()) sendBotTo(game.dice.pick(left)->where());
        });
        for (Player* player : game.online()) tell(*player);  // a client that slept still has the last hunt's counts
    }

    void spawnWave() {
        for (Vec2 spawnPoint : spawnPoints) {
            int missing = micePerSpawnPoint * int(std::size(spawnPoints)) - int(livingMonsters(mouse).size());
            if (missing > 0) spawn(mouse, townSpot(spawnPoint), std::min(missing, micePerSpawnPoint));
        }
        nextWave = game.now() + secondsBetweenWaves;
        for (Player* player : townVisitors()) tell(*player);
    }

    void onHurt(Actor& victim, Actor& by, std::int64_t&) override {
        Player* player = by.player();
        if (!player || player->isBot() || !mayTakePart(*player)) return;
        if (victim.monster()->tid == miceBox) {
            CaughtMice& own = caught(*player);
            if (own.unopened == 0) return;  // the box of another player, who gets the prize by mail
            --own.unopened;
            grant(*player, {{prize}}, BagSource::OTHER);
            return player->send(SC_MOUSE_BOX_REWARD{victim.actorId(), prize});
        }
        CaughtMice& own = caught(*player);
        if (own.hits >= paidHits) return;
        if (++own.hits == 1) did(*player, {Did::join, activity});
        grant(*player, {{coin}}, BagSource::OTHER);
        player->send(SC_MOUSE_HURT_REWARD{victim.actorId()});
        player->send(SC_MOUSE_UPDATE{{{MOUSE_ATTACK_COUNT, own.hits}}});
    }

    void onKill(Actor& dead, Actor&) override {
        if (dead.monster()->tid != mouse) return;
        for (Player* player : dead.monster()->hurtBy.ranked()) {
            if (player->isBot() || !mayTakePart(*player) || caught(*player).catches >= paidCatches) continue;
            ++caught(*player).unopened;
            player->send(SC_MOUSE_UPDATE{{{MOUSE_DIE_COUNT, ++caught(*player).catches}}});
            spawn(miceBox, dead.where());
        }
        tellTown(SC_MOUSE_UPDATE{{{MOUSE_LEFT, int(livingMonsters(mouse).size())}}});
    }

    void onEnd() override {
        TownPlay::onEnd();
        for (Player* player : game.online()) mailUnopened(*player);
    }
};

static void onCSMouseInfo(Player& player, const CS_MOUSE_INFO&) {
    if (auto* hunt = player.game.running<MiceHunt>()) hunt->tell(player);
}

// The boxes are gone after a restart, or if the hunt ended while the player was offline.
static void mailIfBoxesAreGone(Player& player) {
    auto* hunt = player.game.running<MiceHunt>();
    if (!hunt || hunt->livingMonsters(miceBox).empty()) mailUnopened(player);
}

static const Feature catchMice("catchMice", [](Game& game) {
    game.on(onCSMouseInfo);
    game.onEnter(mailIfBoxesAreGone);
    game.schedule<MiceHunt>({ACTIVITY_ID::CATCH_MICE1, ACTIVITY_ID::CATCH_MICE2});
});

}
