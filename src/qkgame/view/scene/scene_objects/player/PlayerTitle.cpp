/*
 * Fills the plate above a player with his name, guild, mate, title, side icon and health, and
 * chooses the colours. updateTitleRenderObject() renews the whole plate, while the handlers renew
 * a single line. Camp and union changes run on through updateHpBar() to updateNameColor(), because
 * both colours depend on how the main player stands to this one. The plate exists only while the
 * player is drawn, so most handlers first ask getTitleRo().
 */
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/Attackers.h"
#include "qkgame/model/Sides.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "qkgame/view/scene/scene_objects/ActorEvents.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"

using BattleConsts::CAMP_NIL;
using BattleConsts::UNION_NIL;

TitleRo* PlayerSo::getTitleRo() const {
    return ro_ ? ro_->getParts<TitleRo>(RenderObjectConsts::Parts::Title) : nullptr;
}

void PlayerSo::updateTitleRenderObject() {
    TitleRo* title = getTitleRo();
    if (!title) return;
    const PlayerVo& record = getVo();
    onNameChange();
    if (record.getVip() > 0) title->updateVipIcon();
    onGuildInfoChange();
    onMateNameChange();
    onTitleChange();
    // Camp and union share one icon, so the order matters. Off the battlefield the union is
    // written last and wins; on it showUnion() returns at once and the camp's icon stays.
    onCampChange();
    onUnionChange();
}

void PlayerSo::onNameChange() {
    if (TitleRo* title = getTitleRo()) title->updateName(getVo().getPlayerName());
}

void PlayerSo::onGuildInfoChange() {
    TitleRo* title = getTitleRo();
    if (!title) return;
    if (getVo().getGuildId() == GuildId::None) title->removeGuildName();
    else title->updateGuildName(getVo().getGuildName(), getVo().getGuildPosition());
}

void PlayerSo::onMateNameChange() {
    TitleRo* title = getTitleRo();
    if (!title) return;
    if (getVo().getMateName().empty()) title->removeMateName();
    else title->updateMateName(getVo().getMateSex(), getVo().getMateName());
}

void PlayerSo::onTitleChange() {
    TitleRo* title = getTitleRo();
    if (!title) return;
    // The setting masks other players' titles only; the main player still sees his own.
    bool isMasked = !isMainPlayerType() && Settings::isOn(SETTINGS_ID_MASK_TITEL);
    // The last title in the list is shown: {3, 8} shows 8. An empty list gives 0, which stands for
    // no title.
    int shown = getVo().getTitleList().empty() ? 0 : getVo().getTitleList().back();
    if (shown == 0 || isMasked || MapTypeUtil::isTitleHidden(shown)) title->removeTitle();
    else title->updateTitle(shown);
}

void PlayerSo::onCampChange() { showCamp(false); }

void PlayerSo::onUnionChange() { showUnion({}); }

void PlayerSo::showCamp(bool changed) {
    TitleRo* title = getTitleRo();
    if (!title) return;
    if (getVo().getCamp() > CAMP_NIL) title->updateCampIcon(getVo().getCamp(), changed);
    else title->removeCampIcon();
    updateHpBar();
}

void PlayerSo::showUnion(std::optional<int> oldUnion) {
    TitleRo* title = getTitleRo();
    if (!title || MapTypeUtil::isOnBattlefield()) return;
    // Only the presence of oldUnion matters, not its value: it marks a real change, while
    // onUnionChange() passes none for a plain redraw.
    if (getVo().getUnion() > UNION_NIL) title->updateCampIcon(getVo().getUnion(), oldUnion.has_value());
    else title->removeCampIcon();
    updateHpBar();
}

void PlayerSo::onPkModelChangeHandler() { updateTitleRenderObject(); }

// Safe areas decide whom the main player may attack, so the colours change.
void PlayerSo::onSafeRegion() {
    onCampChange();
    onUnionChange();
}

// Where camps matter they alone decide: with own camp 2, a player of camp 3 is an enemy and one of
// camp 2 is not. A player without a camp counts as an enemy there. Elsewhere the attack rules
// decide, or his being listed as an attacker.
bool PlayerSo::isEnemy() const {
    bool campsMatter = MapTypeUtil::isOnBattlefield() || MapTypeUtil::isInHuaShan();
    if (!campsMatter) return AttackRules::isEnemy(getVo()) || Attackers::isAttacker(getObjId());
    return getVo().getCamp() == CAMP_NIL || getVo().getCamp() != master().attributes().camp;
}

// For maps without sides. Players who can't be attacked have the colour of friends.
static Color colorInPeace(int faction, bool isEnemy) {
    int own = int(master().attributes().unionId);
    // The test against UNION_NIL is needed because two players who both have no union would
    // otherwise pass as members of the same one.
    if (!isEnemy || (faction > UNION_NIL && faction == own)) return BattleConsts::CAMP_COLOR1;
    return faction > UNION_NIL ? BattleConsts::CAMP_COLOR2 : BattleConsts::HERO_NAME_COLOR;
}

void PlayerSo::updateNameColor() {
    TitleRo* title = getTitleRo();
    if (!title) return;
    const PlayerVo& record = getVo();
    // The first match wins, so a side's colour hides all others. The evil value and pink time
    // colour the name only for the main player when he has no union.
    if (std::optional<Color> side = Sides::nameColor(record)) title->updateCampColor(*side);
    else if (Attackers::isAttacker(getObjId())) title->updateCampColor(BattleConsts::CAMP_COLOR2);
    else if (!isMainPlayerType()) title->updateCampColor(colorInPeace(record.getUnion(), isEnemy()));
    else if (record.getUnion() > UNION_NIL) title->updateCampColor(BattleConsts::PLAYER_NAME_COLOR);
    else title->updatePlayerPKColor(record.getEvil(), record.getPinkTime());
}

// Needs a title, which showCamp() and showUnion() check beforehand. The name's colour is renewed
// too, as it may depend on the same isEnemy().
void PlayerSo::updateHpBar() {
    const PlayerVo& record = getVo();
    const char* picture = isMainPlayerType() ? BattleConsts::HP_BAR_IMG_GREED
                          : isEnemy()        ? BattleConsts::HP_BAR_IMG_RED
                                             : BattleConsts::HP_BAR_IMG_BLUE;
    getTitleRo()->updateHpBar(record.getHp(), record.getMaxHp(), picture);
    updateNameColor();
}

void PlayerSo::onEnterSwim() {
    // While this is set, updateRenderPartPositionByMount() leaves the title's position alone.
    isEnterSwim_ = true;
    getTitleRo()->setPosition({0, StateConsts::TitleOffsetY_InSwim});
}

void PlayerSo::onLeaveSwim() {
    // Leaving without having entered does nothing, so a title raised by a mount keeps its place.
    if (std::exchange(isEnterSwim_, false)) getTitleRo()->setPosition({});
}
