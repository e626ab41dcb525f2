/*
 * Draws the boss hall's page of cross-server bosses: a card and the hit award for each boss, the
 * activity's awards and a line of refresh times. Opening the page asks the server for new state
 * but draws the kept one at once, and each CrossServerBossPanelRefresh draws the cards again. The
 * button flies to the lobby map, or says why not while no boss is worth the trip.
 */
#include "modules/boss/crossServer/ui/CrossServerBossUI.h"

#include "config/ActivityRow.h"
#include "config/AwardRow.h"
#include "config/BossRow.h"
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "modules/boss/BossHallInterface.h"
#include "modules/boss/crossServer/CrossServerBossInterface.h"
#include "modules/boss/crossServer/ui/BossStateText.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/model/util/MapTypeUtil.h"

static constexpr int textLevel = 86031, textOpensAtLevel = 71024, textNotThere = 50109004;
// The page has nodes for this many bosses; further entries of bossState get no card.
static constexpr int cardSlots = 5;
static constexpr float cardFadeSeconds = 0.2f;
static constexpr BossStateColors cardColors{
    .tooHigh = {248, 236, 212}, .notYet = {0x99, 0x98, 0x96}, .there = {0x13, 0xe9, 0x5e}, .dead = {0xe4, 0xe8, 0x20}};

namespace {

struct CrossBossCard : Bound {
    Child<Image> imgModel{this, "imgModel"};
    Child<Label> rtBossName{this, "rtBossName"}, rtTips{this, "rtTips"};
    Child<DisplayObject> imgKilled{this, "imgKilled"};
};

struct DropCell : Bound {
    Child<ItemGrid> cell{this, "."};
};

}

static const SceneRow& lobbyMapRow() { return conf::scene().at(MapTypeUtil::CROSS_BOSS_TEMP_MAP_ID); }

static void flyToLobbyMap() {
    const SceneRow& map = lobbyMapRow();
    // Comes before the flight check, so a player who is already there only closes the windows and
    // isn't moved.
    if (master().getCurMapId() == map.id) return uiManager().closeWindows();
    // On a refusal the windows stay open.
    if (!sceneProxy().mayFlyOrSay(map.id)) return;
    sceneProxy().playerMoveTo(map.id, {map.safeposx, map.safeposy}, {.fly = true});
    uiManager().closeWindows();
}

static void showCard(CrossBossCard& card, const CrossBossState& state) {
    const MonsterRow& monster = conf::monster().at(state.bossTId);
    bool isDead = state.killed == BOSS_STATE_DEAD;
    card.imgModel->setSpriteFrameByName("playhallicon_" + std::to_string(state.bossTId));
    // Sets the shader in both cases, because the same card is drawn again when its boss returns or
    // the player's level rises.
    card.imgModel->shader(isDead || isAbovePlayersLevel(state) ? Shader::SHADER_TYPE_GRAY : "");
    card.imgKilled->setVisible(isDead);
    card.rtBossName->setString(lang(textLevel, monster.lv) + " " + monster.name);
    card.rtTips->setString(stateTextOf(state));
    card.rtTips->setFontColor(cardColors.of(state));
}

// Each player who has hit the boss and is still there gets this award, the first one twice.
static void showHitAward(const Control& drops, int boss) {
    // A boss without a row in the table gets an empty award list.
    const BossRow* row = conf::kuafu_boss_config().find(boss);
    centre(showIn(cellsOf(drops, "award"), row ? conf::awardsOf(row->award) : Awards()), 2);
}

static void sayWhyNot() {
    // The level is the first reason given; a player who is high enough for the lobby hears that no
    // boss is there.
    if (master().attributes().level < lobbyMapRow().lowlevel) refuse(textOpensAtLevel, lobbyMapRow().lowlevel);
    else refuse(textNotThere);
}

void CrossServerBossUI::build() {
    grid->setDirectionHorizontal();
    btnGoto->onClick = flyToLobbyMap;
}

void CrossServerBossUI::onShow() {
    network().sendMsg(CS_CROSS_BOSS_PANEL{});
    listen<Event::CrossServerBossPanelRefresh>(&CrossServerBossUI::refreshMid);
    refreshMid();
    every(1, [this] { showTimes(); });
    fill(*grid, conf::activity_all().at(ACTIVITY_ID::CROSS_SERVER_BOSS_1).award_item,
         [](DropCell& drop, const Award& award, int) { drop.cell->show(award); },
         {.fade = cardFadeSeconds, .step = cardFadeSeconds});
}

void CrossServerBossUI::showTimes() {
    rtTimeTips->setString(refreshTimesLine(kept<CrossServerBossInfo>().refreshTimeList));
}

void CrossServerBossUI::refreshMid() {
    const CrossServerBossInfo& info = kept<CrossServerBossInfo>();
    // Node names count from 1 and bossState from 0, so "boss1" shows entry 0. With three bosses,
    // slots 4 and 5 are hidden together with their drops.
    for (int number = 1; number <= cardSlots; ++number) {
        DisplayObject& slot = *bossPos->find("boss" + std::to_string(number));
        auto& drops = *bossPos->find<Control>("drops" + std::to_string(number));
        // The cast gives both pointers one type, without which the braced list wouldn't compile.
        for (DisplayObject* node : {&slot, static_cast<DisplayObject*>(&drops)})
            node->setVisible(number <= std::ssize(info.bossState));
        // A hidden slot has no entry in bossState, so reading on would run past its end.
        if (!slot.isVisible()) continue;
        showCard(rowOf<CrossBossCard>(slot), info.bossState[std::size_t(number - 1)]);
        onTap(slot, [] { flyToLobbyMap(); });
        showHitAward(drops, info.bossState[std::size_t(number - 1)].bossTId);
        // A refresh may come while the last fade is still running; it is stopped so that two don't
        // work on the same slot.
        slot.stopAllActions();
        actItemShowWithDelay_FadeTo(slot, number, cardFadeSeconds, cardFadeSeconds);
    }
    showTimes();
    // Looks at the whole list, including bosses without a card. An empty list gives false, so the
    // button stays disabled until state has come.
    bool isWorthGoing = std::ranges::any_of(info.bossState, [](const CrossBossState& state) {
        return state.killed == BOSS_STATE_REFRESH && !isAbovePlayersLevel(state);
    });
    if (isWorthGoing) enable(*btnGoto);
    else disable(*btnGoto, sayWhyNot);
}
