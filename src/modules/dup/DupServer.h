#pragma once
// The stand-in's dungeons. server.cpp handles entering, leaving and claiming for all kinds. A kind derives its run from
// DupRun and adds itself:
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

// One run of a dungeon: the hero must clear the missions of its row in time. A run has exactly one result; a player who
// leaves gets none.
class DupRun : public Play {
public:
    DupRun(Game&, Player& hero, const DupRow& row);

    Player& hero;  // the player who asked to enter
    const DupRow& row;

    void win(), lose();  // both end the run; after its end they do nothing

protected:
    // ---- for the kinds to override
    virtual void tellTrace(Player&) = 0;  // when a player has arrived, and after each kill
    virtual void onStart();               // the hero is entering: starts the first mission and the clock
    virtual void onMissionCleared();      // starts the next mission; after the last, win()
    virtual void onFall(Player&);         // a player has died; if it is the hero, lose()
    virtual void onWin(Player&);          // for each player inside: settle(one, passAwards(one))
    virtual void onLose(Player&);         // suggests ways to grow stronger

    // ---- for the kinds to call
    Spot at(std::string_view name) { return spot(row.scrnes.at(0), name); }
    void startMission(int number);  // from 1. Several monsters appear at the spot "wave", a single one at "boss"
    int missionNumber() const { return mission_; }
    const DupMission& mission() const { return row.mission_list.at(std::size_t(mission_ - 1)); }
    DupGoal goalOf(int number) const;
    std::vector<DupGoal> goals() const;  // of all missions
    void tellTraces();                   // to all players inside

    // Rolls what this award contains. Doubled if double awards were on when the run began, or are on now.
    Awards prizes(int awardId);
    DupAwardGroups passAwards(Player&);  // rolls first_award the first time, later pass_award; and drop_award
    bool isOfToday() const { return day_ == game.dayStart(); }
    // Uses an attempt of the day on which the run began: a win after midnight costs none of the new day.
    void use(const Attempts&, Player&);
    // Sends the result, counts the deed, and keeps the awards until the player claims them.
    void settle(Player&, const DupAwardGroups& awards);

    // An override must call the base version; onKill only for monsters of a mission.
    void onBegin() override;
    void onEnter(Player&) override;
    void onKill(Actor& dead, Actor& by) override;
    void onDecided() override;
    void onLeave(Player&) override;

private:
    int mission_ = 0, killed_ = 0;
    bool isWon_ = false;
    const bool wasDoubledAtStart_;
    const std::int64_t day_ = game.dayStart();
};

struct DupKind {
    // Checked after the level, the VIP level and isFreeForDup. The check must change nothing. None: always allowed.
    DupApplyResult (*refusal)(Player&, const DupRow&) = nullptr;
    void (*begin)(Player&, const DupRow&) = nullptr;  // after SC_DUP_APPLY was sent
};
void addDupKind(Game&, const std::vector<DupType>& types, DupKind kind);

template <class Run>
void addDupKind(Game& game, const std::vector<DupType>& types,
                DupApplyResult (*refusal)(Player&, const DupRow&) = nullptr) {
    addDupKind(game, types, {refusal, [](Player& hero, const DupRow& row) { hero.game.begin<Run>(hero, row); }});
}

// Lets the player enter as if he had applied. From a finished run he goes directly to the next one.
void enterDup(Player&, int dupId);
bool isFreeForDup(Player&);  // in a dungeon run that is over, or alive and in no dungeon or battle

// Rolls what this award contains, doubled while double awards are on for the row's kind of dungeon.
Awards awardsWithBonus(Game&, const DupRow&, int awardId);

bool hasPassed(Player&, int dupId);      // on any day
void markPassed(Player&, int dupId);     // for players who start at a higher level; no quest counts it
void countPass(Player&, const DupRow&);  // counts a won run; settle() calls it

// Awards of a result are paid once: when the player claims them, changes the map, earns the next ones or logs in again.
void owe(Player&, const DupAwardGroups& awards);
void payOwedAwards(Player&);
bool maySweepOrSay(Player&);  // false: a message says that the player is in a dungeon or battle
// Keeps the awards until they are claimed, sends the results, and reports a single deed for all. For `number`, see
// SC_DUP_SWEEP_RESULT.
void settleSweep(Player&, DupType kind, const DupAwardGroups& results, int number = 0);

}
