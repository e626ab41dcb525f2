/*
 * Fills the lobby's list of cross-server bosses from the state kept in CrossServerBossInfo.
 * Opening the list draws what is already kept, CrossServerBossPanelRefresh draws it again, and a
 * change of activity data or a delay sends a new request to the server. Tapping a row's "go" walks
 * the player to that boss, and quitting flies him to the capital.
 */
#include "modules/boss/crossServer/ui/CrossServerBossListUI.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/boss/crossServer/CrossServerBossInterface.h"
#include "modules/boss/crossServer/ui/BossStateText.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"

static constexpr int textBossRules = 12515;
static constexpr double askAgainAfter = 60;
static constexpr BossStateColors rowColors{
    .tooHigh = Color::WHITE, .notYet = Color::GRAY, .there = Color::GREEN, .dead = Color::RED};

namespace {

struct CrossBossRow : Bound {
    Child<Control> self{this, "."};
    Child<Label> lblLevel{this, "lblLevel"}, rtName{this, "rtName"};
    Child<Label> lblTips{this, "lblTips"}, lblKiller{this, "lblKiller"};
    Child<Button> btnBox{this, "btnBox"};
};

}

static void askPanel() { network().sendMsg(CS_CROSS_BOSS_PANEL{}); }

// Two lookups: the boss's row names its map, and the map's row gives the safe point where the walk
// ends. The boss therefore needs a row in both tables.
static void gotoTargetBoss(int bossId) {
    const SceneRow& map = conf::scene().at(conf::kuafu_boss_config().at(bossId).map_id);
    sceneProxy().playerMoveTo(map.id, {map.safeposx, map.safeposy}, {.fly = false});
}

static void flyToCapital() {
    const SceneRow& capital = conf::scene().at(MapConsts::MainCityID);
    Vec2 landing{capital.safeposx, capital.safeposy};
    // When flight isn't possible the player stays where he is, with the list still open.
    if (!sceneProxy().isCanFlyTo(landing, capital.id)) return;
    sceneProxy().playerMoveTo(capital.id, landing, {.fly = true});
}

void CrossServerBossListUI::build() {
    TracePanel::build();
    btnHelp->onClick = [this] { showHelp(lang(texts::rules), lang(textBossRules), btnHelp.get()); };
    btnQuit->onClick = [] { flyToCapital(); };
}

void CrossServerBossListUI::onShow() {
    listen<Event::CrossServerBossPanelRefresh>(&CrossServerBossListUI::refreshList);
    listen<Event::ActivityDataRefresh>([](auto&) { askPanel(); });
    after(askAgainAfter, [] { askPanel(); });
    // Draws the kept state at once, so the rows don't wait for an event.
    refreshList();
}

void CrossServerBossListUI::refreshList() {
    // Refreshes come while the player may be scrolling, so the list must not jump back to its top.
    fill(*tbList, kept<CrossServerBossInfo>().getBossListBySort(),
         [](CrossBossRow& row, const CrossBossState& state, int) {
        const MonsterRow& monster = conf::monster().at(state.bossTId);
        row.lblLevel->setString(monster.lv);
        row.rtName->setString(monster.name);
        row.rtName->addUnderline(2);
        row.lblTips->setString(stateTextOf(state));
        row.lblTips->setFontColor(rowColors.of(state));
        row.lblKiller->setString(state.killer.empty() ? lang(texts::nobody) : state.killer);
        // The handler keeps its own copy of the id, because it runs long after the reference to
        // the state was handed in.
        onTap(*row.self->find("go"), [id = state.bossTId] { gotoTargetBoss(id); });
        row.btnBox->onClick = [] { WorldBoss::askAwardPool(); };
    }, {.jumpToTop = false, .fade = 0.2f, .step = 0.05f, .slide = 60});
}
