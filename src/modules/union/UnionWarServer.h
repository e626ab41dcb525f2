#pragma once
// The war of the factions: one battle over thirteen maps. Only those that a client shows are alive, so the fight goes
// where the players go. On all others cities fall by the dice, and everybody hears of it.
//
// A free city has a boss: the faction that hurts it more takes the city. Then three of its banners stand there. Who
// fells a banner raises his own in its place, and who has all three holds the city.
//     war_server.cpp           who comes and goes, the battle's course, and what a warrior earns
//     war_cities_server.cpp    bosses and banners
//     war_company_server.cpp   the bots who fight along, and calls to arms

#include "modules/chat/ChatServer.h"
#include "modules/union/UnionServer.h"
#include "server/Battle.h"
#include "server/Place.h"

namespace server {

struct UnionWar : Battle {
    explicit UnionWar(Game& game);

    void admit(Player&);
    void release(Player&);

    // ---- what the battle tells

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
    void callFromAfar(Player& hero);

private:
    struct Warrior {
        int kills = 0, deaths = 0, cities = 0;
        int fellIn = 0;  // the city to which he is on his way back
        std::int64_t score = 0;
    };
    struct Banner {
        const char* spot;
        int owner = Union::UNION_NONE;
        ActorId standing{};
    };
    struct City {  // while a client shows it
        ActorId boss{};
        std::vector<Banner> banners;
    };
    struct Attack {
        GvgBossAttack told;
        ActorId boss{};
    };

    static constexpr const char* bannerSpots[] = {"flag1", "flag2", "flag3"};
    static constexpr int pointsOfCity = 40;

    static int mapOf(const Actor& actor) { return actor.where().place->row.id; }
    static int homeOf(const Player&);
    Spot atHome(Player&);

    std::vector<Player*> heroes();  // those with a client
    bool isSeen(int mapId);         // by one of them, or he has fallen there: its boss waits for him as it is
    template <Record Packet> void tellHeroes(const Packet& packet) {
        for (Player* hero : heroes()) hero->send(packet);
    }
    template <Record Packet> void tellFaction(int faction, const Packet& packet) {
        for (Player* hero : heroes()) {
            if (hero->data.unionId == faction) hero->send(packet);
        }
    }
    void announceToAll(const Announcement&);

    // ---- its course

    void begin(const Player& first);
    void eachSecond();
    int chooseFront(int faction);
    void letACityFall();
    void passTo(int mapId, int faction);

    // ---- the cities that are seen

    Monster* find(int mapId, ActorId);
    void build(int mapId);
    std::map<int, City>::iterator leaveAlone(int mapId);
    void raiseBanners(int mapId, int owner);
    void raise(int mapId, Banner&);
    void fellBanner(int mapId, Banner&, Actor& by);
    void take(int mapId, int faction);
    std::vector<GvgBossShare> sharesOf(const Monster& boss) const;
    void takeFromBoss(Monster& boss, City&);
    void tellBoss(Player& hero, const Monster& boss) const;
    void tellCity(Player& hero);

    // ---- a boss that attacks a city

    void attack();
    void placeAttacker();
    SC_GVG_ATK_BOSS_INFO attackInfo() const;
    void endAttack();
    void beatAttack(Monster& boss);

    // ---- company

    std::vector<Player*> reserves(int faction);
    Player& join(Player& bot);
    int countOf(int faction, int mapId);
    void accompany(Player& hero);
    void bringEnemies(int map, int enemy);
    Spot goalOf(int map, int faction);
    void lead(Player& hero);
    std::vector<GvgCall> callsFor(const Player&);

    // ---- what a warrior has done

    void countDeath(Player& fallen, Actor& by);
    int nearestFront(Player&);
    void leadToTheFight(Player&);
    void reward(Player&, int points);
    void tellOwn(Player&);

    int level_ = 0;           // of its monsters; 0: nobody has come yet
    std::int64_t power_ = 0;  // of the first player: others of his kind come
    std::map<Player*, Warrior> warriors_;
    std::map<int, City> cities_;
    std::vector<GvgCall> calls_;
    std::int64_t lastCall_ = 0;
    Attack attack_;
};

}
