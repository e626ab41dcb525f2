#pragma once
// The stand-in's dungeons. Entering, leaving and claiming are answered once for all kinds (server.cpp). A kind derives
// its run from DupRun and adds itself:
//     struct StoryRun : DupRun {
//         using DupRun::DupRun;
//         void tellTrace(Player& one) override { one.send(SC_DUP_STORY_TRACE{{endTime}, goals()}); }
//     };
//     addDupKind<StoryRun>(game, {DupType::STORY}, refuseStory);

#include "config/DupRow.h"
#include "protocol/DupTeamProtocol.h"
#include "server/Awards.h"
#include "server/Play.h"

namespace server {

struct Attempts;

// One run of a dungeon. The missions of its row come one after the other; it is won when the last one is cleared, and
// lost when the time is up or the hero has fallen. Whatever happens at once, there is one result; who leaves gets none.
class DupRun : public Play {
public:
    DupRun(Game&, Player& hero, const DupRow& row);

    Player& hero;  // who has asked to come in
    const DupRow& row;

    void win(), lose();  // both end it; after the end neither does anything

protected:
    // ---- what a kind fills in
    virtual void tellTrace(Player&) = 0;  // when he has arrived, and after each kill
    virtual void onStart();               // he is on his way in: the first mission comes, and the time runs
    virtual void onMissionCleared();      // the next one comes; after the last, win()
    virtual void onFall(Player&);         // he has died; if it is the hero, lose()
    virtual void onWin(Player&);          // for each one inside: settle(one, passAwards(one))
    virtual void onLose(Player&);         // the advice after a defeat

    // ---- and what it may use
    Spot at(std::string_view name) { return spot(row.scrnes.at(0), name); }
    // From 1; its monsters come. Several stand at "wave", a single one at "boss".
    void callMission(int number);
    int missionNumber() const { return mission_; }
    const DupMission& mission() const { return row.mission_list.at(std::size_t(mission_ - 1)); }
    DupGoal goalOf(int number) const;
    std::vector<DupGoal> goals() const;  // of all missions
    void tellTraces();                   // to all inside

    // One of those that its row names, rolled; twice as much if the server doubled them when he came in, or does now.
    Awards prizes(int awardId);
    DupAwardGroups passAwards(Player&);  // first_award the first time, else pass_award; and drop_award, rolled
    bool isOfToday() const { return day_ == game.dayStart(); }  // what it brings after midnight isn't the new day's
    // Takes one of the day on which the run has begun: a win after midnight costs nothing of the new day.
    void use(const Attempts&, Player&);
    // Tells him that he has won and what, counts the deed, and keeps the awards until he claims them.
    void settle(Player&, const DupAwardGroups& awards);

    // Who overrides one of these calls it, too.
    void onBegin() override;
    void onEnter(Player&) override;
    void onKill(Actor& dead, Actor& by) override;
    void onDecided() override;
    void onLeave(Player&) override;

private:
    int mission_ = 0, killed_ = 0;
    bool isWon_ = false;
    const bool beganDoubled_;
    const std::int64_t day_ = game.dayStart();
};

struct DupKind {
    // Asked after the level, the VIP level and whether he is free to go. It changes nothing. None: he may always.
    DupApplyResult (*refusal)(Player&, const DupRow&) = nullptr;
    void (*begin)(Player&, const DupRow&) = nullptr;  // after SC_DUP_APPLY has gone out
};
void addDupKind(Game&, const std::vector<DupType>& types, DupKind kind);

template <class Run>
void addDupKind(Game& game, const std::vector<DupType>& types,
                DupApplyResult (*refusal)(Player&, const DupRow&) = nullptr) {
    addDupKind(game, types, {refusal, [](Player& hero, const DupRow& row) { hero.game.begin<Run>(hero, row); }});
}

// As if he had applied. From a run that has ended he goes straight on, as from one floor of the tower to the next.
void enterDup(Player&, int dupId);
bool isFreeForDup(Player&);  // he is in no play and alive, or in such a run that is over

// One of those that its row names, rolled; twice as much while the server doubles that kind's.
Awards awardsOf(Game&, const DupRow&, int awardId);

bool hasPassed(Player&, int dupId);    // ever
void markPassed(Player&, int dupId);   // without a deed: for onStartAtLevel
void didPass(Player&, const DupRow&);  // the deeds of a won run; settle tells them itself

// What a result shows is paid once: when he claims it, leaves the dungeon, earns the next or comes again.
void owe(Player&, const DupAwardGroups& awards);
void payWhatIsOwed(Player&);
bool maySweepOrSay(Player&);  // not while he is in a play
// Owes the results, shows them (SC_DUP_SWEEP_RESULT), and counts one deed of the kind for each.
void settleSweep(Player&, DupType kind, const DupAwardGroups& results, int number = 0);

}
