#include "config/ItemDefine.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/Badges.h"
#include "core/ui/Flights.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleUI.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/controls/StrongerGuideUI.h"
#include "modules/battleScene/controls/WarSkillUI.h"
#include "modules/battleScene/entries/ButtonFace.h"
#include "modules/battleScene/entries/RightupClassifyActivityUI.h"
#include "modules/battleScene/side/ItemGainShowUI.h"
#include "modules/battleScene/status/BuffUI.h"
#include "modules/item/AwardPopups.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/sdk/SdkUser.h"
#include "modules/settings/Settings.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

static constexpr int adult = 2;  // the value of `fcm` in the web login of an adult

static void openFoldedIcons() {
    Control& button = *BattleUIInterface::getButton(FUNCBTNDEFINE::CLASSIFY);
    RightupClassifyActivityUI::showMenu(button.convertToWorldSpace(button.rightBottomInner()), BtnGroup::ACTIVITY);
}

static bool foldedIconWaits() { return std::ranges::any_of(FuncOpenDefine::CLASSIFY(BtnGroup::ACTIVITY), hasRedDot); }

// Gained items and gold fly to these parts of the main screen.
static void addCounters() {
    auto addCounter = [](const char* kind, auto path) {
        flightLooks().counters[kind] = [path]() -> DisplayObject* {
            Panel* screen = uiManager().getOpenedUI(Screen::BattleUI);
            return screen && screen->isRunning() ? screen->find(path()) : nullptr;
        };
    };
    addCounter("gold", [] { return "topleft/char/gold/gold"; });
    addCounter("bindGold", [] { return "topleft/char/gold/bindgold"; });
    addCounter("exp", [] { return "bottomexp/exp/lblExp"; });
    addCounter("atlas",
               [] { return BattleUIInterface::isSwitchSkill() ? "bottomright/switch" : "bottomright/entry/photo"; });
    addCounter("stamina", [] { return "topright/activity/multiCopy"; });
}

static void onBattleuiLoadComp(const Event::BATTLEUI_LOADJ_COMP&) {
    hud().showMessageIcon(MessageIcon::antiaddiction, master().login().fcm != adult);
}

// After reconnecting, the player has no target any more.
struct TargetAtDisconnect {
    ActorId target{};
};

static void onDisconnect(const Event::Disconnect&) {
    if (ActorId target = sceneProxy().getPlayerTargetId(); target != ActorId{})
        kept<TargetAtDisconnect>().target = target;
}

// ---- whether the player fights

static bool isLair(BattleDefine::MapType map) {
    return map == BattleDefine::MAP_TYPE_BOSS || map == BattleDefine::MAP_TYPE_CROSS_BOSS;
}

struct FightTimes {  // by timers().now()
    double arrival = -1000, lastHit = -1000;
    double lastAttack = -1000;  // when another player has hit him
};

// In its lair the boss always counts. On open maps it counts only near the player, if it is his target, or was when
// the connection was lost: then he may go on at once.
static bool isBossInAFight(const MonsterVo& boss) {
    constexpr float near = 700;
    if (!boss.isBoss() || boss.getHp() <= 0) return false;
    if (isLair(MapTypeUtil::getCurMapType())) return true;
    bool isTarget = boss.getMonID() == sceneProxy().getPlayerTargetId();
    constexpr double secondsToGoOn = 30;
    bool hasJustReturned = timers().now() < kept<FightTimes>().arrival + secondsToGoOn;
    bool wasTarget =
        hasJustReturned && boss.getMonID() == kept<TargetAtDisconnect>().target && boss.getHp() < boss.getMaxHp();
    if (!isTarget && !wasTarget) return false;
    std::optional<Vec2> here = sceneProxy().getPlayerPosition();
    return !here || (boss.getPosition() - *here).length() < near;
}

// A lost connection, a new map or a revival ends the last fight. The windows that follow a battle may open before the
// player is seen on the next map.
template <class Change> static void beginAnew(const Change&) { kept<FightTimes>() = {.arrival = timers().now()}; }
static void noteSkill(const Event::PlayerSkillUse&) { kept<FightTimes>().lastHit = timers().now(); }
static void noteAttack(const Event::MainPlayerIsHit&) { kept<FightTimes>().lastAttack = timers().now(); }
static void noteRevival(const Event::HeroRelive&) { kept<FightTimes>() = {.arrival = kept<FightTimes>().arrival}; }
static void noteHit(const Event::PlayerDataUpdate& update) {
    bool isHit = master().attributes().hp < update.before.hp && !update.changed(&PlayerData::maxHp);
    if (isHit) kept<FightTimes>().lastHit = timers().now();
}

// The boss appears a moment after the player. Until then, its lair counts as a fight.
static bool hasJustEnteredLair() {
    constexpr double secondsUntilTheBossIsSeen = 3;
    return isLair(MapTypeUtil::getCurMapType()) &&
           timers().now() < kept<FightTimes>().arrival + secondsUntilTheBossIsSeen;
}

static bool isAttackedByPlayers() {
    constexpr double secondsToNextAttack = 10;
    return timers().now() < kept<FightTimes>().lastAttack + secondsToNextAttack;
}

static bool isForBattles(BattleDefine::MapType map) {
    using namespace BattleDefine;
    return !isOpenWorld(map) && !isLair(map) && map != MAP_TYPE_GUILD_HOME && map != MAP_TYPE_MARRY;
}

static bool isGuildsBeastHere() { return MapTypeUtil::isInGuildHome() && !MapTypeUtil::isWithoutEnemies(); }

// While the map changes, the next one counts as well.
static Fight currentFight() {
    constexpr double secondsToNextEnemy = 5;
    if (isForBattles(MapTypeUtil::getCurMapType()) || isForBattles(MapTypeUtil::typeByRecord())) return Fight::battle;
    auto isInAFight = [](const auto& monster) { return isBossInAFight(*monster.second); };
    if (isGuildsBeastHere() || hasJustEnteredLair() || isAttackedByPlayers()) return Fight::battle;
    if (std::ranges::any_of(sceneModel().getAllMonsters(), isInAFight)) return Fight::battle;
    bool isHunting = timers().now() < kept<FightTimes>().lastHit + secondsToNextEnemy ||
                     sceneProxy().isCanAttack(sceneProxy().getPlayerTargetId());
    return isHunting ? Fight::hunt : Fight::none;
}

static void forgetPopUps(const Event::BackLogin&) { popUps().clear(); }

// On the title, timers and delayed calls of the last player's features may still add pop-ups.
static void forgetLastPlayersPopUps() {
    if (!master().login().isReconnecting()) popUps().clear();
}

// Tests and screenshots open the screen with `many` items, because it closes after the last one.
static void addGainStrip(UIManager& screens) {
    Awards many;
    for (int line = 0; line < 12; ++line) {
        many.insert(many.end(), {{GOLD_CARD_TID, 2}, {BINDGOLD_CARD_TID, 30}, {ITEM_EXPLORATION, 5}});
    }
    screens.add<ItemGainShowUI>(Screen::ItemGainShowUI, {.foreground = Foreground::world, .isPlayAudio = false}, many);
}

static const Feature battleScene("battleScene", [](Client& client) {
    UIManager& screens = client.uiManager;
    ScreenEntry overWorld{.foreground = Foreground::world,
                          .isAnchored = true,
                          .adjustIX = false,  // the screen's groups avoid the phone's notch
                          .isPlayAudio = false,
                          .zOrder = -1,
                          .canNotCloseByKeyEsc = true};
    screens.add<BattleUI>(Screen::BattleUI, overWorld);
    screens.add<WarSkillUI>(Screen::WarSkillUI, overWorld, BattleDefine::MAP_TYPE_CROSS_MUL_PVP);
    screens.add<BuffUI>(Screen::BuffUI, {});
    screens.add<StrongerGuideUI>(Screen::StrongerGuideUI, {.foreground = Foreground::presentation}, {});
    screens.add<RightupClassifyActivityUI>(Screen::RightupClassifyActivityUI,
                                           {.foreground = Foreground::world, .isPlayAudio = false}, BtnGroup::ACTIVITY,
                                           {1060, 540});

    addGainStrip(screens);

    client.hear(onBattleuiLoadComp);
    client.hear(forgetPopUps);
    client.kept.onConnect(forgetLastPlayersPopUps);
    client.hear(onDisconnect);
    client.hear(beginAnew<Event::Disconnect>);
    client.hear(beginAnew<Event::MapChangeBegin>);
    client.hear(beginAnew<Event::MapChangeEnd>);
    client.hear(beginAnew<Event::EnterGameEnd>);
    client.hear(noteSkill);
    client.hear(noteHit);
    client.hear(noteAttack);
    client.hear(noteRevival);
    popUps().fight = currentFight;
    popUps().addToFights(Screen::BattleUI, Screen::WarSkillUI, Screen::RightupClassifyActivityUI);
    addCounters();
    hud().addButton(FUNCBTNDEFINE::FEEDBACK, {.open = Settings::openFeedBackUI});
    hud().addButton(FUNCBTNDEFINE::CLASSIFY, {.open = openFoldedIcons});
    badges().add("classify", foldedIconWaits);
    hud().addMessageIcon(MessageIcon::antiaddiction, SdkUser::showFCM);
});
