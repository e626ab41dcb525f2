/*
 * Fills the signs over a hero's head from his record. initTitle() creates the title and runs each
 * update once; later the record's events repeat them singly. Some signs also depend on the map,
 * the settings or whom the main player may attack, and need a fresh call when those change.
 */
#include "core/utils/Common.h"
#include "core/utils/Lang.h"
#include "modules/settings/Settings.h"
#include "qkgame/define/StateConsts.h"
#include "qkgame/earlier/actors/Hero.h"
#include "qkgame/earlier/actors/StageScene.h"
#include "qkgame/model/Attackers.h"
#include "qkgame/model/Sides.h"
#include "qkgame/model/util/MapTypeUtil.h"

namespace earlier {

static constexpr int textMaskedDuellist = 56530, titleOfTheBestThree = 3400;

void Hero::initTitle() {
    title_.create(*this, *this, int(getObjType()), {.signAtRight = true});
    updateNameLabel();
    updateNameColor();
    updateHpBar();
    updateVip();
    updateGuildLabel();
    updateTitle();
    updateCampIcon();
    updateBeautyIcon();
}

void Hero::updateNameLabel() {
    bool isNameless = MapTypeUtil::isInHuaShan();
    title_->updateName(isNameless ? lang(textMaskedDuellist) : Common::stripServerName(getVo().getPlayerName()));
}

void Hero::updateNameColor() {
    // The colour of a side wins; evil and pink time count only for a hero without one.
    if (std::optional<Color> side = Sides::nameColor(getVo())) title_->updateCampColor(*side);
    else title_->updatePlayerPKColor(getVo().getEvil(), getVo().getPinkTime());
}

void Hero::updateHpBar() {
    // Without a scene only the list of attackers decides. The main player's own bar ignores the
    // result.
    bool isEnemy = Attackers::isAttacker(getObjId()) || (getScene() && getScene()->checkIsTargetCanAttack(*this));
    const char* picture = isMainPlayerType() ? BattleDefine::HP_BAR_IMG_GREED
                          : isEnemy          ? BattleDefine::HP_BAR_IMG_RED
                                             : BattleDefine::HP_BAR_IMG_BLUE;
    title_->updateHpBar(getVo().getHp(), getVo().getMaxHp(), picture);
}

// Once shown, the VIP sign stays.
void Hero::updateVip() {
    if (getVo().getVip() > 0) title_->updateVipIcon();
}

void Hero::updateGuildLabel() {
    const PlayerVo& record = getVo();
    bool isMember = !record.getGuildName().empty() && record.getGuildPosition() > 0;
    if (isMember) title_->updateGuildName(record.getGuildName(), record.getGuildPosition());
    else title_->removeGuildName();
}

void Hero::updateTitle() {
    const PlayerVo& record = getVo();
    // The last title in the list is shown, but on a cross-server map of this kind a triple chop
    // above 0 replaces it. The setting that masks titles spares the main player; a map that hides
    // a title hides it for him too.
    int shown = record.getTitleList().empty() ? 0 : record.getTitleList().back();
    if (MapTypeUtil::isInCrossMulPvp() && record.getTripleChop() > 0) shown = titleOfTheBestThree;
    bool isMasked = !isMainPlayerType() && Settings::isOn(SETTINGS_ID_MASK_TITEL);
    if (shown && !isMasked && !MapTypeUtil::isTitleHidden(shown)) title_->updateTitle(shown);
    else title_->removeTitle();
}

// A camp takes precedence over a union. The name's colour is renewed here because no listener of
// its own follows these two changes.
void Hero::updateCampIcon() {
    const PlayerVo& record = getVo();
    if (record.getCamp() > BattleDefine::CAMP_NIL) title_->updateCampIcon(record.getCamp());
    else if (record.getUnion() > BattleDefine::UNION_NIL) title_->updateCampIcon(record.getUnion());
    else title_->removeCampIcon();
    updateNameColor();
}

void Hero::updateBeautyIcon() { title_->updateBeautyIcon(getVo().getConvoyLevel()); }

void Hero::heightChanged() {
    Role::heightChanged();
    float seat = getIsRideUp() ? StateConsts::TitleOffsetY_RideUp : 0;
    float height = figure().height() + seat;
    // A hero standing on his mount is clear of the water, so his title isn't shifted. The height
    // can change while there is no title.
    bool isHalfUnderWater = getIsSwimState() && figure().ride != BattleDefine::ROLE_RIDE_STATE_STAND;
    if (title_) title_->setHeight(isHalfUnderWater ? height + StateConsts::TitleOffsetY_InSwim : height);
}

}
