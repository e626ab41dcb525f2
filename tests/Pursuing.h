/*
 * Brings the player into a pursuit through server commands and the client's own functions.
 * enterWithQuest() logs him in, so it comes before the others. closeAll() uncovers the world,
 * while huntBandits() and digForTreasure() take him to the right map before they set him going.
 */
#pragma once
// Functions for tests that interrupt what the player is doing: a quest, a hunt or digging.

#include "config/SceneRow.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/TestHud.h"
#include "modules/guide/GuideInterface.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/task/Task.h"
#include "modules/treasure/Treasure.h"
#include "protocol/CampProtocol.h"
#include "protocol/PlayerProtocol.h"

constexpr int mountain = 102, capital = 103, lake = 104, nightAtTheWell = 30004, bandit = 1005;

// 0 means that there is no main quest.
inline int mainQuest() { return taskInfo().getMainTaskId().value_or(0); }

// Logs the player in with a faction, without flights, and with this main quest. 0: he keeps his quest.
inline void enterWithQuest(TestHud& game, int quest) {
    game.logIn();
    network().sendMsg(CS_SELECT_CAMP{CampChoice::justice});
    game.player.set(UPDATE_VIP, 0);
    game.player.set(UPDATE_FLY_LEFT_COUNT, 0);
    // Ends only when the main quest has this number, so `quest` must be one that the command
    // reaches from the present quest.
    while (quest && mainQuest() != quest) {
        game.server.command("task");
        game.run(0.1);
    }
    game.run(3);
}

inline void closeAll(TestHud& game) {
    popUps().clear();
    // Each round gives the client a second to finish closing before the foreground is checked.
    do {
        uiManager().closeUnanchoredUI(UIManager::FullScreens::close);
        uiManager().closeWindows();
        game.run(1);
    } while (uiManager().foreground() != Foreground::world);
    guideInfo().setGuide(false);
    taskInfo().setAutoNext(false);
}

inline void huntBandits(TestHud& game) {
    // The mountain's monster points must include the bandit, as the result of the search is used
    // directly.
    const ScenePoint& den = *std::ranges::find(conf::scene().at(mountain).monsterpoint, bandit, &ScenePoint::monster);
    // Stops 400 short of the den, so the hunt starts at a distance.
    game.goTo(mountain, Vec2{den.posx, den.posy} - Vec2{400, 0});
    TaskLogic::hunt(bandit, mountain, {den.posx, den.posy});
}

inline void digForTreasure(TestHud& game) {
    game.begin(ACTIVITY_ID::TREASURE);
    game.server.command("give 17050009 1");
    uiManager().openUI(Screen::TreasureUI);
    game.run(0.5);
    const TreasureInfo& spot = kept<TreasureInfo>();
    game.goTo(spot.mapId, {float(spot.posx), float(spot.posy)});
    Treasure::goDigging();
}
