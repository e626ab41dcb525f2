/*
 * Supplies the boss hall's title, its tabs and the events that renew its red dots. Each tab entry
 * pairs a page class with a skin and, where needed, an argument, a background, a red-dot check and
 * an opening condition. The checks are handed over as functions, not as results, so the frame can
 * ask them again when showRedDot runs.
 */
#include "modules/boss/ui/BossHallUI.h"

#include "core/utils/Lang.h"
#include "modules/boss/BossHallInterface.h"
#include "modules/boss/crossServer/ui/CrossServerBossUI.h"
#include "modules/boss/ui/DupVipUI.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/boss/world/ui/WorldBossUI.h"
#include "modules/dup/Dup.h"
#include "modules/playHall/PlayHall.h"

static constexpr int textBossHall = 101001, textVip = 101004;

std::string BossHallUI::getUITitle() { return lang(textBossHall); }

std::vector<TabCnf> BossHallUI::getTabList() {
    constexpr int textEliteBoss = 46045, textWorldBoss = 70522, textCrossServerBoss = 100901;
    // Elite and world bosses share one page class and skin. Only the argument tells the page which
    // kind it is for, so the two entries must keep different ones.
    return {{.pageName = "eliteBoss",
             .tabName = lang(textEliteBoss),
             .page = pageKind<WorldBossUI>("worldBoss/WorldBossUISkin"),
             .argument = BossType::ELITE,
             .bg = "ui/qk/qkjpg/qk.jpg.boss01.jpg",
             .showRedDot = BossHallInterface::checkBossRedDot},
            {.pageName = "worldboss",
             .tabName = lang(textWorldBoss),
             .page = pageKind<WorldBossUI>("worldBoss/WorldBossUISkin"),
             .argument = BossType::WORLD,
             .bg = "ui/qk/qkjpg/qk.jpg.boss01.jpg",
             .showRedDot = BossHallInterface::checkWorldBossRedDot},
            {.pageName = "crossServerBoss",
             .tabName = lang(textCrossServerBoss),
             .page = pageKind<CrossServerBossUI>("crossServerBoss/CrossServerBossUISkin"),
             .bg = "ui/qk/qkjpg/qk.jpg.boss02.jpg",
             .openFunc = PlayHallDefine::crossServerBossOpen},
            {.pageName = "dupVipUI",
             .tabName = lang(textVip),
             .page = pageKind<DupVipUI>("dup/DupVipUISkin"),
             .showRedDot = DupDefine::getDupVipRed}};
}

void BossHallUI::addEvents() {
    // WorldBossStateRefres also follows a change of the player's level or of today's elite boxes,
    // not just a boss's death or return.
    listen<Event::WorldBossStateRefres, Event::DupRedDotUpdate, Event::VipDupRefresh>(&BossHallUI::showRedDot);
}
