#pragma once
// The hero's current task, for example a journey, a hunt, a quest or an activity.
//
// Both worlds report each order to walk, hunt or gather here first. An order from a tap, or while the hero isn't busy,
// starts a new pursuit. Any other order is the next step of the current pursuit. What an order was to lead to is dropped
// with its pursuit.
//
// The button for auto-fight starts and ends only fights. While the hero is busy with something else, it says what he does
// when nothing else is left to do.
//
// Interruptions are a lost connection, the hero's death or stun, an open dialog or presentation, a dungeon or battle,
// and what features add. Once all of them are over and the hero stands idle, he resumes. After a dungeon or dialog he
// may first wait until all windows are closed.
// A hero who stands idle without an interruption ends his pursuit. But a hunt ends only when auto-fight is told to
// stop, and an activity when its `lasts` returns false.
// If the player has left the game, open windows no longer delay the hero. After ten minutes he hunts instead of standing
// idle on an open map.
// A lost connection may be noticed late. So the hero sets out again unless the server has handled his arrival.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"

#include <optional>
#include <vector>

class Client;
namespace Event {
struct MapChangeBegin;
struct MapChangeEnd;
}

struct Pursuit {
    int questId = 0;  // 0: the pursuit belongs to no quest
    // Sends the hero to his work, at the start and after each interruption. None: his last order is repeated.
    Call<void()> goOn = {};
    Call<bool()> lasts = {};  // there is still something to do. None: the pursuit ends once the hero isn't busy with it
    bool isShort = false;     // afterwards the hero resumes what he did before
    // Any quest or dungeon may replace this pursuit: it began by itself, or allowQuests() was called.
    bool isReplaceable = false;
};

class Pursuits {
public:
    // Replaces the current pursuit, or interrupts it for a short one. Does nothing if the hero can't start `next` now.
    void begin(Pursuit next);
    // Call this after sending the request that completes `done`. If the request is lost, the hero repeats the pursuit.
    void report(Pursuit done);
    const Pursuit* current();  // null: none
    void endQuest(int questId);
    void fightOn(int questId);  // the quest is done: after an interruption the hero hunts on, and doesn't hand it in
    bool blocksQuests();        // the player chose what the hero does, or that he rests: no quest may start by itself
    void allowQuests();         // from now on quests may replace the pursuit, even one that the player chose
    bool isResting();           // the player has stopped auto-fight on this map
    static bool isDisconnected();  // the connection is lost, or has only just come back
    static bool hasPlayerLeft();   // nobody has touched the screen for ten minutes
    // Delays the hero while `lasts` returns true.
    void addInterruption(Call<bool()> lasts) { interruptions_.push_back(std::move(lasts)); }

    // ---- for the worlds
    struct Hero {
        Call<bool()> isOnHisWay;       // the hero is walking, or will set out once he is free
        Call<bool()> hasFurtherRoute;  // the route continues on the map that the hero has just entered
        Call<bool()> isHeldUp, isBetweenMaps, isGathering, stands;  // held up by a jump or a stun
        Call<void(int mapId, Vec2 place, Call<void()> onArrive)> walkTo;
        Call<void()> endRoute;  // the hero doesn't wait for the next map any more
    };
    void init(Client& client, Hero hero);
    // Returns what the world calls at the goal: `onArrive`, unless the hero's pursuit has ended on the way.
    Call<void()> walk(std::optional<int> mapId, Call<void()> onArrive, Call<void()> again);
    // Also to gather, then `fights` is false. Returns true if this resumes an earlier hunt.
    bool hunt(Call<void()> again, bool fights);
    void dig(Call<void()> again);
    // The player has tapped auto-fight, but the hero is on his way or gathers: he finishes what he is doing first.
    bool comesBeforeAutoFight();
    void fightAfterwards();
    // For a refused flight: shows the reason, unless the order only repeats an earlier one.
    bool isAllowedOrSay(std::optional<int> whyNot) const;
    void onManualControl();  // the player moves or attacks by hand: ends his current order, except auto-fight
    bool gathersOrDigs();    // the first tap on the ground only warns then
    void onLeaving();        // the hero has asked the server for the next map
    void endHunt();

private:
    // `reporting`: the hero has finished or arrived, but the server may not have handled that yet.
    enum class Doing { nothing, walking, hunting, digging, reporting };
    enum class Suspension { no, briefly, untilWindowsClose };
    struct Entry : Pursuit {
        int number = 0;
        Doing doing = Doing::nothing;  // the kind of the hero's last order; `nothing`: none, or done
        Call<void()> again = {};       // repeats that order
        Suspension suspension = Suspension::no;
        bool hasHunted = false;
    };
    // The hero fights or rests when no pursuit is left, if the player has started or stopped auto-fight meanwhile.
    enum class Afterwards { nothing, fight, rest };
    struct Place {
        std::vector<Entry> pursuits;  // the last one is the current one
        Afterwards afterwards = Afterwards::nothing;
    };
    Place& here();
    Entry* currentEntry();
    void replace(Pursuit next);
    Entry& order(Doing what, Call<void()> again);
    void end() { here().pursuits.pop_back(); }
    void forgetAutoFight();
    bool waitsForDialog(const Entry& one) const;
    bool isInterrupted(const Entry& one) const;
    static void suspend(Entry& one, Suspension how);
    bool isBusyWith(const Entry& one) const;
    bool isOver(const Entry& one) const;
    bool isUnderWay();
    bool isInExit() const { return hero_.stands() && hero_.isOnHisWay(); }  // waits for the next map
    void arrive(int pursuit, const Call<void()>& onArrive);
    void setAside();
    void huntForAbsentPlayer();
    void update();
    void updateAfterJump();
    void goOn();
    void runSteps(Call<void()> steps);
    void onSetOut(const Event::MapChangeBegin& change);
    void onNextMap(const Event::MapChangeEnd& change);
    void awaitConfirmation(Entry& one);
    void returnAfterwards(Entry& hunt);

    Place outside_, inside_;       // on open maps; in a dungeon or battle, until the hero leaves it
    bool isRunningSteps_ = false,  // new orders are steps of the current pursuit
        isResuming_ = false,       // the same, after an interruption
        hasOrder_ = false,         // set by each order; tells begin() whether the hero could start the new pursuit
        wasHeldUp_ = false,        // in update()
        isLeaving_ = false;        // the server was asked for the next map, and hasn't refused
    int latestNumber_ = 0;
    double idleSince_ = 0;  // only counts after the player has left
    std::vector<Call<bool()>> interruptions_;
    Hero hero_;
};

Pursuits& pursuits();
