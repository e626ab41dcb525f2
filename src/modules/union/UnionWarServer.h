#pragma once
// The war of the factions: one battle over thirteen maps. Fights are simulated only on maps with real players.
// Elsewhere cities change hands at random.
//
// A free city has a boss, and falls to the faction with more damage to the boss. Then three banners of that faction
// stand there. A player who destroys a banner replaces it by one of his own faction. The city belongs to the faction
// that gets all three.
//     war_server.cpp           joining and leaving, the battle's course, and what players earn
//     war_cities_server.cpp    bosses and banners
//     war_company_server.cpp   the bots that fight along, and calls to arms

#include "modules/chat/ChatServer.h"
#include "modules/union/UnionServer.h"
#include "server/Battle.h"
#include "server/Place.h"

namespace server {

struct UnionWar : Battle {
    explicit UnionWar(Game& game);

    void admit(Player&);
    void release(Player&);

    // ---- events of the battle

    void onEnter(Player&) override;
    void onExit(Player&, const SceneExit&) override;
    void onLeave(Player&) override;
    void onDecided() override;
    void onEnd() override;
    void onHurt(Actor& victim, Actor& by, std::int64_t& damage) override;
    void onKill(Actor& dead, Actor& by) override;
    Spot reliveAt(Player&) override;

    // ---- calls to arms

    void answer(Player&, std::int64_t callId);
    void call(Player& caller);
    void letBotCall(Player& hero);
    std::vector<Player*> reserves(int faction);

private:
    struct Warrior {
        int kills = 0, deaths = 0, cities = 0;
        int diedIn = 0;  // the city where the player died, until he is back there; 0: none
        std::int64_t score = 0;
    };
    struct Banner {
        const char* spot;
        int owner = Union::UNION_NONE;
        ActorId standing{};
    };
    struct City {  // exists while isSeen()
        ActorId boss{};
        std::vector<Banner> banners;
    };
    struct Attack {
        GvgBossAttack data;
        ActorId boss{};
    };

    static constexpr const char* bannerSpots[] = {"flag1", "flag2", "flag3"};
    static constexpr int pointsOfCity = 40;

    static int mapOf(const Actor& actor) { return actor.where().place->row.id; }
    static int homeOf(const Player&);
    Spot atHome(Player&);

    std::vector<Player*> realPlayers();
    bool isSeen(int mapId);  // by a real player, or by one who died there and is coming back
    template <Record Packet> void tellRealPlayers(const Packet& packet) {
        for (Player* hero : realPlayers()) hero->send(packet);
    }
    template <Record Packet> void tellFaction(int faction, const Packet& packet) {
        for (Player* hero : realPlayers()) {
            if (hero->data.unionId == faction) hero->send(packet);
        }
    }
    void announceToAll(const Announcement&);

    // ---- the battle's course

    void begin(const Player& first);
    void eachSecond();
    int cityToCapture(int faction);
    void captureRandomCity();
    void changeOwner(int mapId, int faction);

    // ---- cities with real players

    Monster* find(int mapId, ActorId);
    void loadCity(int mapId);
    std::map<int, City>::iterator unloadCity(int mapId);
    void placeBanners(int mapId, int owner);
    void raise(int mapId, Banner&);
    void replaceBanner(int mapId, Banner&, Actor& by);
    void capture(int mapId, int faction);
    std::vector<GvgBossShare> sharesOf(const Monster& boss) const;
    void captureFromBoss(Monster& boss, City&);
    void tellBoss(Player& hero, const Monster& boss) const;
    void tellCity(Player& hero);

    // ---- a boss that attacks a city

    void startAttack();
    void placeAttacker();
    SC_GVG_ATK_BOSS_INFO attackInfo() const;
    void endAttack();
    void endBeatenAttack(Monster& boss);

    // ---- bots beside the players

    Player& join(Player& bot);
    int countPlayers(int faction, int mapId);
    void accompany(Player& hero);
    void bringEnemies(int map, int enemy);
    Spot goalOf(int map, int faction);
    void directBots(Player& hero);
    std::vector<GvgCall> callsFor(const Player&);

    // ---- what a player has done

    void countDeath(Player& fallen, Actor& by);
    int nearestCityToCapture(Player&);
    void sendToFight(Player&);
    void reward(Player&, int points);
    void tellOwn(Player&);

    int level_ = 0;           // level of the monsters; 0: nobody has come yet
    std::int64_t power_ = 0;  // the first player's; bots of similar power are chosen
    std::map<Player*, Warrior> warriors_;
    std::map<int, City> cities_;
    std::vector<GvgCall> calls_;
    std::int64_t lastCall_ = game.now();  // so that links to calls of earlier battles lead nowhere
    Attack attack_;
};

}
