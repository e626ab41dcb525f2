/*
 * Opens the boss hall on a chosen page, works out its red dot, and registers the hall with the
 * rest of the client. The HUD button and the ways to gain items all lead to openBossHallUI(),
 * which checks the gates before it shows anything. The Feature object at the end makes these
 * connections.
 */
#include "modules/boss/BossHallInterface.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "modules/battleScene/Hud.h"
#include "modules/boss/ui/BossHallUI.h"
#include "modules/boss/world/WorldBoss.h"
#include "modules/dup/Dup.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guide/GuideInterface.h"
#include "modules/item/GainWays.h"
#include "modules/playHall/PlayHall.h"

// The names are those of the hall's tabs. Null means that the function has no page there.
static const char* pageNameOf(SYSFUNCDEFINE function) {
    switch (function) {
    case PLAYHALL_ELITE_BOSS: return "eliteBoss";
    case PLAYHALL_BOSS: return "worldboss";
    case CROSS_BOSS: return "crossServerBoss";
    case DUP_VIP: return "dupVipUI";
    default: return nullptr;
    }
}

bool BossHallInterface::openBossHallUI(SYSFUNCDEFINE page) {
    // The hall's own gate comes before the page's, so if both are closed, the player hears about
    // the hall.
    if (!Gate().func(BOSS_HALL).entry(ENTRY_BOSS).checkOrSay()) return false;
    const char* pageName = pageNameOf(page);
    if (!pageName || !Gate().func(page).checkOrSay()) return false;
    // If the hall is already in front, it just changes its tab.
    if (auto* hall = dynamic_cast<BossHallUI*>(uiManager().getFrontUI())) hall->choosePage(hall->tabIndex(pageName));
    else uiManager().openUI(Screen::BossHallUI, pageName);
    return true;
}

// With 3 boxes per day, this holds while getBossNum() is 2 or less.
bool BossHallInterface::checkBossRedDot() { return WorldBoss::getBoxesPerDay() > WorldBoss::getBossNum(); }
bool BossHallInterface::checkWorldBossRedDot() { return !WorldBoss::isAllBossKilled(); }

bool BossHallInterface::getBossHallRedState() {
    return DupDefine::getDupVipRed() || checkBossRedDot() || checkWorldBossRedDot();
}

static bool followWorldBossWay(int) {
    constexpr int rounds[] = {ACTIVITY_ID::WORLD_BOSS1, ACTIVITY_ID::WORLD_BOSS2, ACTIVITY_ID::WORLD_BOSS3};
    // One listed round of the three is enough. If none is, the gate answers with
    // LANG_FUNC_NOT_OPEN and the hall stays shut.
    auto isAnyListed = [&] { return std::ranges::any_of(rounds, PlayHall::checkActivityOpenShow); };
    return Gate().func(PLAYHALL_BOSS).when(isAnyListed, LANG_FUNC_NOT_OPEN).checkOrSay() &&
           BossHallInterface::openBossHallUI(PLAYHALL_BOSS);
}

static const Feature boss("boss", [](Client& client) {
    using namespace BossHallInterface;
    client.uiManager.add<BossHallUI>(Screen::BossHallUI, {.layout = BossHallUI::layout, .isFullScreen = true},
                                     "eliteBoss");
    GuideInterface::addIntroducedWindow(GUIDE_ID::BOSS_HALL, Screen::BossHallUI);
    hud().addButton(FUNCBTNDEFINE::BOSS, {.open = [] { openBossHallUI(); }});
    badges().add<Event::WorldBossStateRefres, Event::DupRedDotUpdate, Event::VipDupRefresh>("boss",
                                                                                            getBossHallRedState);
    gainWays().add(77, followWorldBossWay);
    // The first pair is spelled out to give the list its type; the braces after it rely on that.
    // The page is captured by value, as the callback runs long after the loop.
    for (auto [way, page] : {std::pair(85, DUP_VIP), {128, CROSS_BOSS}, {1000, PLAYHALL_ELITE_BOSS}}) {
        gainWays().add(way, [page](int) { return openBossHallUI(page); });
    }
});
