#include "modules/boss/ui/BossHallUI.h"

#include "core/utils/Lang.h"
#include "modules/boss/BossHallInterface.h"
#include "modules/boss/crossServer/ui/CrossServerBossUI.h"
#include "modules/boss/ui/DupVipUI.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/boss/world/ui/WorldBossUI.h"
#include "modules/dup/Dup.h"
#include "modules/playHall/PlayHall.h"

static constexpr int textBossHall = 101001, textElite = 46045, textWorld = 70522, textCross = 100901, textVip = 101004;

std::string BossHallUI::getUITitle() { return lang(textBossHall); }

std::vector<TabCnf> BossHallUI::getTabList() {
    return {{.pageName = "eliteBoss",
             .tabName = lang(textElite),
             .page = pageKind<WorldBossUI>("worldBoss/WorldBossUISkin"),
             .argument = BossType::ELITE,
             .bg = "ui/qk/qkjpg/qk.jpg.boss01.jpg",
             .showRedDot = BossHallInterface::checkBossRedDot},
            {.pageName = "worldboss",
             .tabName = lang(textWorld),
             .page = pageKind<WorldBossUI>("worldBoss/WorldBossUISkin"),
             .argument = BossType::WORLD,
             .bg = "ui/qk/qkjpg/qk.jpg.boss01.jpg",
             .showRedDot = BossHallInterface::checkWorldBossRedDot},
            {.pageName = "crossServerBoss",
             .tabName = lang(textCross),
             .page = pageKind<CrossServerBossUI>("crossServerBoss/CrossServerBossUISkin"),
             .bg = "ui/qk/qkjpg/qk.jpg.boss02.jpg",
             .openFunc = PlayHallDefine::crossServerBossOpen},
            {.pageName = "dupVipUI",
             .tabName = lang(textVip),
             .page = pageKind<DupVipUI>("dup/DupVipUISkin"),
             .showRedDot = DupDefine::getDupVipRed}};
}

void BossHallUI::addEvents() {
    listen<Event::WorldBossStateRefres, Event::DupRedDotUpdate, Event::VipDupRefresh>(&BossHallUI::showRedDot);
}
