// Shows friend or enemy: the badge beside a name, and the colours of players who have killed others.

#include "core/Platform.h"
#include "core/ui/Label.h"
#include "core/utils/Clock.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/render/EffectAnimationRo.h"
#include "qkgame/view/render/PictureNode.h"
#include "qkgame/view/render/parts/HeadLabels.h"
#include "qkgame/view/render/parts/HpBarRo.h"
#include "qkgame/view/render/parts/TitleRo.h"

namespace Sides {

constexpr int campChangeEffect = 34091, changeUnionEffect = 71026;

// null: the side has no badge
static const char* badge(BattleDefine::MapType map, int side) {
    // The map is asked first, as it decides which sides are told apart. In a guild war and in the
    // cross-server fight, each side that isn't the first one gets the second badge, so these maps
    // never give null.
    if (map == BattleDefine::MAP_TYPE_GUILD_WAR)
        return side == BattleDefine::CAMP_ATTACK ? "qk.img.attack.png" : "qk.img.defend.png";
    if (map == BattleDefine::MAP_TYPE_CROSS_MUL_PVP)
        return side == BattleDefine::CAMP_ZHENG ? "qk.img.justice2.png" : "qk.img.evil2.png";
    if (map == BattleDefine::MAP_TYPE_BUEL_HUASHAN) return nullptr;
    // On the remaining maps, the union values count everywhere, but the camp values only in union
    // battles.
    if (side == BattleDefine::UNION_EVIL || (side == BattleDefine::CAMP_EVIL && MapTypeUtil::isUnionBattle(map)))
        return "qk.img.evil3.png";
    if (side == BattleDefine::UNION_JUSTICE || (side == BattleDefine::CAMP_JUSTIC && MapTypeUtil::isUnionBattle(map)))
        return "qk.img.justice3.png";
    return nullptr;
}

}

void TitleRo::updateCampColor(Color color) {
    // A pink name's timer would otherwise put the usual colour over this one later.
    clearPkNameAction();
    name_->setFontColor(color);
}

void TitleRo::updatePlayerPKColor(std::int64_t evil, std::int64_t pinkTime) {
    using namespace BattleDefine;
    if (!getOwner().isPlayerType()) return;
    clearPkNameAction();
    Color usual = getOwner().isMainPlayerType() ? PLAYER_NAME_COLOR : HERO_NAME_COLOR;
    // The seconds that are left: a `pinkTime` of 1003 at server time 1000 gives 3. Zero or less
    // means that the time is over.
    std::int64_t pinkFor = pinkTime - gameClock().getServerTime().seconds;
    // Red comes before pink and starts no timer, so it stays until the next update.
    if (evil > HERO_RED_NAME_EVIL) return name_->setFontColor(HERO_NAME_RED_COLOR);
    if (pinkFor <= 0) return name_->setFontColor(usual);
    name_->setFontColor(HERO_NAME_PINK_COLOR);
    // The colour is captured now, so the timer doesn't ask the owner again. clearPkNameAction()
    // and onClear() stop it.
    timers().after(pink_, double(pinkFor), [this, usual] { name_->setFontColor(usual); });
}

void TitleRo::updateCampIcon(int side, bool changed) {
    BattleDefine::MapType map = MapTypeUtil::typeByRecord();
    bool inGuildWar = map == BattleDefine::MAP_TYPE_GUILD_WAR;
    const char* picture = Sides::badge(map, side);
    // A side without a badge on this map also loses the one it had.
    if (!picture) return removeCampIcon();
    if (!campIcon_) {
        campIcon_ = addPicture("campIcon", picture, {0.5f, 0.5f});
        campIcon_->setScale(inGuildWar ? 1 : 0.7f);
    } else {
        campIcon_->show(picture);
        Size size = campIcon_->getContentSize();
        // Only a badge that was already there can flash; a first appearance doesn't count as a
        // change.
        if (changed && inGuildWar) {
            // The effect is placed in the badge's own space, so half its size is the centre: {10,
            // 15} for 20 by 30.
            EffectAnimationRo::playOnce(Sides::campChangeEffect, *campIcon_, {size.width / 2, size.height / 2});
        }
    }
    updatePosition();
}

// A flash over the player's head, from which the faction's sign sinks into him.
void TitleRo::playChangeUnionEffect(int newUnion) {
    // Starts 50 above the topmost row. The end is inside the figure: with a bar 8 high, 136 + 8 -
    // 100 = 44 above the feet.
    float from = layOutPlayer() + 50;
    float to = HeadLabels::HERO_HP_OFFSET_Y + (hpBar_ ? hpBar_->getContentHeight() : 0) - 100;
    auto flash = make<EffectAnimationRo>(Sides::changeUnionEffect);
    flash->getNode()->setName("changeUnionEffect");
    flash->setParent(getNode());
    flash->setPosition({0, from});
    // The heights are captured by value, as the icon drops only after the flash has ended. A flash
    // that found no parent isn't played, and no icon follows.
    if (flash->getParent()) flash->playOnceAndGo(1, [=, this] { dropUnionIcon(newUnion, from, to); });
}

void TitleRo::dropUnionIcon(int newUnion, float from, float to) {
    using namespace engine;
    constexpr float seconds = 0.5f;
    const char* picture = newUnion == BattleDefine::UNION_JUSTICE ? "ui/camp/zheng.png" : "ui/camp/mo.png";
    // No member keeps this icon, so layouts and row fades leave it alone. It removes itself when
    // the half second of sinking, fading and shrinking is over.
    Ref<PictureNode> icon = addPicture("unionMoveIcon", picture, {0.5f, 0.5f});
    icon->setPosition(0, from);
    icon->runAction(
        sequence(together(moveTo(seconds, {0, to}), fadeOut(seconds), scaleTo(seconds, 0.01f)), removeSelf()));
}
