/*
 * Shows the player's attack mode, opens the menu to change it, and asks the server for another
 * mode when a map demands one. One question, whyModeIsFixed(), decides both whether the menu may
 * open and which hint a player gets when he is hit. A separate one, modeOfMap(), is asked about
 * the new and the old map after each map change. The mode itself is never stored here: the
 * pictures are drawn from master().attributes().
 */
#include "modules/battleScene/status/PkModeButton.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/frame/Groups.h"
#include "modules/master/EscortState.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/settings/Settings.h"
#include "protocol/NoticeProtocol.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/PlayerVo.h"

static constexpr int textModeIsFixed = 716, textInGuildWar = 86668, textOnFactionsMountain = 100706;
static constexpr int textAtEliteBoss = 100775, textInFactionWar = 50108001, textWhileGuarding = 86700;

static bool isEliteBossMap(int mapType) { return mapType == BattleDefine::MAP_TYPE_BOSS && worldNeeds().isEliteBoss(); }

// Why the player can't choose the mode now.
static std::optional<int> whyModeIsFixed() {
    BattleDefine::MapType map = currentMapType();
    if (map == BattleDefine::MAP_TYPE_GUILD_WAR) return textInGuildWar;
    if (master().getCurMapId() == MapConsts::ZhongNanShanID) return textOnFactionsMountain;
    if (isEliteBossMap(map)) return textAtEliteBoss;
    if (MapTypeUtil::isUnionBattle(map)) return textInFactionWar;
    if (EscortState::inGuarding()) return textWhileGuarding;
    return {};
}

static void openPkModeMenu() {
    // The reason is looked up at each tap, because it depends on the present map and on whether
    // the player is guarding.
    if (!isAllowedOrSay(whyModeIsFixed())) return;
    if (!uiManager().isUIOpened(Screen::PkmodeSettingsUI)) uiManager().openUI(Screen::PkmodeSettingsUI);
}

void PkModeButton::build() {
    makeHudButton(*pkmode, openPkModeMenu);
    makeHudButton(*campmode, [] { refuse(textModeIsFixed); });
    pkmode->adjustTouchBox(3, 6);
    campmode->adjustTouchBox(3, 6);
    Placement::of(*pkmode).hide(Hidden::notNeeded, config().IsBanshu);
    // HudGroupsChange is needed for campmode, whose visibility depends on whether the pkMode area
    // is hidden. PlayerDataUpdate brings a new mode.
    listen<Event::PlayerDataUpdate, Event::HudGroupsChange>(&PkModeButton::refresh);
    listen(&PkModeButton::onMapChangeEnd);
    listen(&PkModeButton::onHit);
}

void PkModeButton::refresh() {
    int picture = 0;
    // The order of this list gives the child numbers: peace is pkmode1 and union is pkmode5. A
    // changed order would show the wrong picture.
    for (PkMode mode : {PK_MODE_PEACE, PK_MODE_GUILD, PK_MODE_ALL, PK_MODE_EVIL, PK_MODE_UNION}) {
        pkmode->getChild("pkmode" + std::to_string(++picture))->setVisible(master().attributes().pkMode == mode);
    }
    campmode->setVisible(BattleUIInterface::isHidden(BattleUIInterface::Area::pkMode) && !config().IsBanshu);
}

// Many players travel in peace mode, and don't know why they can't hit back.
void PkModeButton::onHit(const Event::MainPlayerIsHit& hit) {
    constexpr int textCannotHitBack = 50108030;
    const PlayerVo* attacker = sceneModel().getPlayer(hit.by);
    // Only the first hit by a player who doesn't count as an enemy needs a hint. For an attacker
    // without a player record, getPlayer() gives null.
    if (!hit.isFirst || !attacker || AttackRules::isEnemy(*attacker)) return;
    if (std::optional<int> why = whyModeIsFixed()) say(*why);
    else say(textCannotHitBack, Settings::getPkModeName(PkMode(master().attributes().pkMode)));
}

// Empty if the map leaves the mode alone or has no row in the scene table.
static std::optional<PkMode> modeOfMap(int mapId) {
    const SceneRow* scene = conf::scene().find(mapId);
    if (!scene) return {};
    bool factionsMeet =
        mapId == MapConsts::ZhongNanShanID || MapTypeUtil::isUnionBattle(BattleDefine::MapType(scene->maptype));
    if (factionsMeet || isEliteBossMap(scene->maptype)) return PK_MODE_UNION;
    // This map is recognised by its id before its type is looked at, so it means peace even if its
    // row has the cross-boss type.
    if (mapId == MapTypeUtil::CROSS_BOSS_TEMP_MAP_ID) return PK_MODE_PEACE;
    if (scene->maptype == BattleDefine::MAP_TYPE_CROSS_BOSS) return PK_MODE_GUILD;
    return {};
}

// Some maps set the mode. On the next ordinary map, the player is at peace again.
void PkModeButton::onMapChangeEnd(const Event::MapChangeEnd& change) {
    std::optional<PkMode> mode = modeOfMap(change.sceneId);
    // Only a map that set the mode is followed by peace. Between two ordinary maps nothing is
    // sent, and the player keeps his own choice.
    if (!mode && modeOfMap(change.oldMapId)) mode = PK_MODE_PEACE;
    if (mode) network().sendMsg(CS_PLAYER_CHANGE_PK_MODE{*mode});
}
