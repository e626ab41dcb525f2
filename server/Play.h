#pragma once
// One run of something: a dungeon, a battle, a feast. A feature derives from it, fills in what it wants to hear of, and
// starts it with game.begin<T>(...) or game.schedule<T>(...). It is never saved; its monsters and timers end with it.
//
// Maps of types 0 and 1 are common: all players share them, and plays lie over them side by side. Of any other map a
// play has its own copy. After the end players have 60 s to leave its own places; then they are sent home.

#include "config/SceneRow.h"
#include "core/game/BattleCodes.h"
#include "server/Game.h"
#include "server/Monster.h"

namespace server {

class Play {
public:
    explicit Play(Game&);
    virtual ~Play();

    Game& game;
    int activity = 0;          // that it was scheduled for; set before onBegin
    std::int64_t endTime = 0;  // it ends then; 0: never. An activity's is set before onBegin
    bool fighting = true;      // false: nobody strikes in its places, as during a countdown
    bool isHunt = false;       // its bots have come for the monsters, and fight only a player who means them

    Spot spot(int mapId, std::string_view name);  // "entry", "relive", or the name of a `spot` in the map's text
    Spot spot(int mapId, Vec2 at);
    Monster& spawn(int tid, Spot, int count = 1, int camp = 0);  // several stand around the spot; gives the first
    std::vector<Monster*> alive(int tid = 0);                    // of those that it has spawned; 0: of all rows
    std::vector<Player*> players();                              // in its own places, bots too

    void after(double seconds, TimerCall), every(double seconds, TimerCall);
    template <Record Packet> void tellAll(const Packet& packet) {
        for (Player* player : players()) player->send(packet);
    }
    // Free bots whose power is nearest to his ask what he has asked, until so many are in its places. Nothing
    // happens when he is a bot himself.
    template <Record Packet> void fill(int upTo, Player& like, const Packet& wish) {
        fillBy(upTo, like, [&](Player& bot) { bot.ask(wish); });
    }
    void fillBy(int upTo, Player& like, const Call<void(Player&)>& bring);

    // It ends once: later calls do nothing.
    void end();       // decided, by what has happened in it or because its time is over
    void breakOff();  // undecided: nobody with a client is left in it, or the server ends
    bool isOver() const { return overAt_ != 0; }
    bool isDecided() const { return isDecided_; }

    virtual void onBegin() {}
    virtual void onDecided() {}  // places, prizes and results
    virtual void onEnd() {}      // however it has ended, and after onDecided: helpers go home, what stands is noted
    virtual void onEnter(Player&) {}  // his client has built the map, perhaps for the second time: only tell
    virtual void onLeave(Player&) {}  // he has left its places
    // These two hear of all in its own places, and of its own monsters anywhere. To gather is to kill.
    virtual void onHurt(Actor& /*victim*/, Actor& /*by*/, std::int64_t& /*damage*/) {}
    virtual void onKill(Actor& /*dead*/, Actor& /*by*/) {}
    virtual void onExit(Player&, const SceneExit&);  // he goes where it leads
    virtual bool areEnemies(Actor&, Actor&);         // by camp, else by PK mode; monsters without a camp always
    virtual Spot reliveAt(Player&);                  // the map's relive point
    virtual double reliveWait(BattleDefine::ReliveType) const { return 0; }  // seconds that he lies there at least

protected:
    // A fight between players is to last longer than a few hits, so only one part in so many reaches them. Whoever is
    // meant to lose just what is left of his life does so.
    static void weaken(const Actor& victim, std::int64_t& damage, double parts) {
        if (damage != victim.data.hp) damage = std::int64_t(std::ceil(double(damage) / parts));
    }
    // How many times as strong as the other he is, at least 1. Where that weakens his hits, too, the other lasts as long.
    static double leadOf(const Actor& one, const Actor& other) {
        return std::max(1.0, double(one.data.fight) / double(std::max<std::int64_t>(1, other.data.fight)));
    }

private:
    friend class World;
    Scope scope_;
    void close(bool isDecided);
    std::int64_t overAt_ = 0;
    bool isDecided_ = false;
};

Spot commonSpot(Game&, int mapId, std::string_view name = "entry");
Spot commonSpot(Game&, int mapId, Vec2 at);

void travel(Player&, Spot);  // a common map that he leaves is his home from then on
// Heals him and takes off camp, figure and buffs. `arrived` runs when his client has built the map.
void goHome(Player&, Call<void()> arrived = {});
// How something went from whose map he hasn't gone by himself: he hears it once he is at home, though the server ends
// before. A later packet takes the place of an earlier one; none at all means that he knows it.
void tellAtHome(Player&, std::string packet);

void hurt(Actor& victim, Actor& by, std::int64_t damage);  // as a hit would: with onHurt, death, drops and onKill
void heal(Actor&, std::int64_t hp);                        // not the dead
void relive(Player&, Spot);
void showTitles(Player&, std::vector<int> titles);  // over his head; not saved

// Bots who are in no play and escort nobody, those whose power is nearest to his first.
std::vector<Player*> freeBots(Player& like, int minLevel = 1);

}
