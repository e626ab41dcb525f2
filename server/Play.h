#pragma once
// One run of a dungeon, a battle or a feast. A feature derives from it, overrides the events that it needs, and starts
// it with game.begin<T>(...) or game.schedule<T>(...). It is never saved; its monsters and timers end with it.
//
// Maps of types 0 and 1 are common: all players share them, and several plays may use them at once. Of any other map
// each play has its own copy. After the play's end, players have 60 s to leave that copy; then they are sent home.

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
    // The activity that it was scheduled for, and when that closes. Both are set before onBegin.
    int activity = 0;
    std::int64_t closingTime = 0;
    std::int64_t endTime = 0;  // when this run ends; 0: never. For an activity, it begins as the closing time
    bool fighting = true;      // false: in its places nobody attacks, and bots and monsters stand still
    bool isHunt = false;       // its bots fight monsters, and players only in self-defence

    Spot spot(int mapId, std::string_view name);  // "entry", "relive", or the name of a `spot` in the map's text
    Spot spot(int mapId, Vec2 at);
    Monster& spawn(int tid, Spot, int count = 1, int camp = 0);  // several stand around the spot; returns the first
    std::vector<Monster*> livingMonsters(int tid = 0);           // its own monsters of this row; 0: of all rows
    std::vector<Player*> players();                              // in its own places, also bots

    void after(double seconds, TimerCall), every(double seconds, TimerCall);
    template <Record Packet> void tellAll(const Packet& packet) {
        for (Player* player : players()) player->send(packet);
    }
    // Adds bots of similar power until `upTo` players are in its places. Each bot joins by sending `packet`.
    // Does nothing if `like` is a bot himself.
    template <Record Packet> void fillWithBots(int upTo, Player& like, const Packet& packet) {
        fillWithBots(upTo, like, [&](Player& bot) { bot.ask(packet); });
    }
    void fillWithBots(int upTo, Player& like, const Call<void(Player&)>& bring);

    // Only the first call ends the play.
    void end();  // with a result: by what happened in it, or because its time is over
    // without a result: only bots are left in it, or the server ends
    void breakOff();
    bool isOver() const { return overAt_ != 0; }
    bool isDecided() const { return isDecided_; }

    virtual void onBegin() {}
    virtual void onDecided() {}  // called only if there is a result: for ranks and awards
    virtual void onEnd() {}      // after any end, and after onDecided: for sending bots home and saving results
    // Called when the player's client has built the map, perhaps again after a reconnect. So only send data here.
    virtual void onEnter(Player&) {}
    virtual void onLeave(Player&) {}
    // onHurt and onKill are called for all actors in its own places, and for its own monsters anywhere. Gathering
    // counts as a kill.
    virtual void onHurt(Actor& /*victim*/, Actor& /*by*/, std::int64_t& /*damage*/) {}
    virtual void onKill(Actor& /*dead*/, Actor& /*by*/) {}
    virtual void onExit(Player&, const SceneExit&);  // a map's exit was reached; by default the player goes through it
    virtual bool areEnemies(Actor&, Actor&);  // by camp; else by PK mode, and monsters are enemies of all players
    virtual Spot reliveAt(Player&);           // the map's relive point
    // Minimum seconds until a dead player can come back to life.
    virtual double reliveWait(BattleDefine::ReliveType) const { return 0; }

protected:
    // Divides the damage. Damage that equals the remaining hit points is meant to kill, and isn't reduced.
    static void weaken(const Actor& victim, std::int64_t& damage, double divisor) {
        if (damage != victim.data.hp) damage = std::int64_t(std::ceil(double(damage) / divisor));
    }
    // How many times stronger `one` is than `other`, at least 1. Twice the strength means four times the damage and twice
    // the hit points. So a fight is even if the stronger player's damage is divided by the third power of this ratio.
    static double strengthRatio(const Actor& one, const Actor& other) {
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

void travel(Player&, Spot);  // moves the player; if he leaves a common map, his position there becomes his home
// Heals the player and removes his camp, figure and temporary buffs. `arrived` runs when his client has built the map.
void goHome(Player&, Call<void()> arrived = {});
// Tells a player who was sent home how the battle or dungeon ended, as soon as he is there, even after a restart of the
// server. A later packet replaces an earlier one; an empty one cancels it.
void tellAtHome(Player&, std::string packet);

void hurt(Actor& victim, Actor& by, std::int64_t damage);  // like a hit: with onHurt, death, drops and onKill
void heal(Actor&, std::int64_t hp);                        // not if the actor is dead
void relive(Player&, Spot);
void showTitles(Player&, std::vector<int> titles);  // not saved

// Bots that are in no play and escort nobody, those of the most similar power first.
std::vector<Player*> freeBots(Player& like, int minLevel = 1);

}
