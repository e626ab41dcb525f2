#pragma once
// What the hero is at: on his way, hunting, gathering, at a quest, an activity, a dig. There is one record for both worlds
// and all features, so whatever interrupts him needn't know what that is.
//
// The world tells each order to walk, hunt or gather here before it carries it out. Under the player's finger it begins
// something of his own; any other order, as one on arrival, is the next step of what he is at.
//
// An interruption is a question that is answered with yes for as long as it lasts: the connection is lost, he lies dead, a
// stun holds him, a show is in front, he is in a play (a duel, a dungeon, a battle). Once none of them is, and he stands
// without doing it, he goes on. A window that he has open then holds up his ways, but not his hunt.
// So a hunter who is called to a duel and loses his connection there is a hunter all the while: first "he is in a play" says
// yes, then "the connection is lost", too. Back on his map neither does, he stands, and he hunts on.
// What he doesn't do, though nothing holds him, he has turned away from, and it is over. A hunt is over only when auto-fight is
// told to stop, and an activity when it no longer `lasts`, also while he is held up.
// A line may be dead long before anybody notices. So an arrival counts once the server has dealt with it: who was somewhere
// else for the server sets out again.

#include "platform/base/Call.h"

#include <optional>
#include <vector>

class Client;
namespace Event {
struct MapChangeBegin;
struct MapChangeEnd;
}

struct Pursuit {
    int questId = 0;          // 0: it is for no quest
    Call<void()> goOn = {};   // sends him there, as it begins and after each interruption. None: his last order does
    Call<bool()> lasts = {};  // there is still something to do there. None: until he is there, or is told to stop
    bool isShort = false;     // he then goes back to what he was at before
    bool givesWay = false;    // to any quest and play: it began by itself, as he touched nothing for long
};

class Pursuits {
public:
    void begin(Pursuit next);    // in place of what he was at. Where he can't, nothing changes
    void report(Pursuit done);   // he has just told the server that he has done it; if that is lost, he does it again
    const Pursuit* now();        // null: he is at nothing
    void endQuest(int questId);  // it is done, or given up
    bool keepsFromQuests();      // he has chosen it, be it rest, and no quest leads him away from it
    void giveWayToQuests();      // from now on one does, whatever he has chosen
    bool isResting();            // he has stopped auto-fight here
    static bool isCutOff();      // the connection is lost, or has only just come back
    // For what only holds him up for a while, as a seat at a lute would. What he is to go on with begins, as above.
    void addInterruption(Call<bool()> lasts) { interruptions_.push_back(std::move(lasts)); }

    // ---- for the worlds
    struct Hero {
        Call<bool()> isOnHisWay;     // or will set out once he is free
        Call<bool()> hasFurtherWay;  // which leads over the map that he has come to
        Call<bool()> isLeaping, isBetweenMaps, isGathering, stands;
    };
    void init(Client& client, Hero hero);
    void walk(std::optional<int> mapId, Call<void()> again);
    bool hunt(Call<void()> again);  // or gather. True: he only goes on with it
    void dig(Call<void()> again);
    void steer();  // he takes his own steps or strikes himself: he hunts on, but all else ends
    void endHunt();

private:
    // Reporting: he has done it, but the server may not know yet.
    enum class Doing { nothing, walking, hunting, digging, resting, reporting };
    enum class Held { no, briefly, untilWindowsClose };
    struct Entry : Pursuit {
        bool isInside = false;         // a play, and goes with its map
        Doing doing = Doing::nothing;  // as he was told last. Nothing: he is where he was sent
        Call<void()> again = {};       // that order
        Held held = Held::no;
        bool hasHunted = false;
    };
    Entry* here();
    void replace(Pursuit next);
    Entry& order(Doing what, Call<void()> again);
    void end(const Entry& one);
    bool isWatching(const Entry& one) const;
    bool isInterrupted(const Entry& one) const;
    static void hold(Entry& one, Held how);
    bool isAtIt(const Entry& one) const;
    bool isOver(const Entry& one) const;
    void look();
    void goOn();
    void carryOut(Call<void()> steps);
    void onSetOut(const Event::MapChangeBegin& change);
    void onNextMap(const Event::MapChangeEnd& change);
    void onArrival();
    void awaitWord(Entry& one);

    std::vector<Entry> at_;                         // what he is at is the last of those that belong where he is
    bool isCarriedOut_ = false, hasBegun_ = false;  // orders are its next steps; the first has been given
    std::vector<Call<bool()>> interruptions_;
    Hero hero_;
};

Pursuits& pursuits();
