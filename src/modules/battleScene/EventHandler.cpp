#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/Flights.h"
#include "core/ui/PopUps.h"
#include "modules/achieve/Achieve.h"
#include "modules/bag/BagWindow.h"
#include "modules/battleScene/BattleUI.h"
#include "modules/battleScene/Hud.h"
#include "modules/battleScene/controls/StrongerGuideUI.h"
#include "modules/battleScene/controls/WarSkillUI.h"
#include "modules/battleScene/death/BattleDeadUI.h"
#include "modules/battleScene/entries/ButtonFace.h"
#include "modules/battleScene/entries/RightupClassifyActivityUI.h"
#include "modules/battleScene/status/BuffUI.h"
#include "modules/camp/Camp.h"
#include "modules/dup/Dup.h"
#include "modules/festivalActivity/FestivalActivity.h"
#include "modules/funcOpen/FuncOpenInfo.h"
#include "modules/guide/GuideOverlays.h"
#include "modules/login/Login.h"
#include "modules/login/LoginState.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "modules/offlineGuaji/OfflineGuaji.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/sdk/SdkUser.h"
#include "modules/union/Union.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/MonsterVo.h"

static constexpr int adult = 2;  // as the web login tells it
static constexpr int enoughOfflineSeconds = 5 * 3600;

// The pop-out hangs below the button.
static void openFoldedIcons() {
    Control& button = *BattleUIInterface::getButton(FUNCBTNDEFINE::CLASSIFY);
    RightupClassifyActivityUI::showMenu(button.convertToWorldSpace(button.rightBottomInner()), BtnGroup::ACTIVITY);
}

static bool foldedIconWaits() { return std::ranges::any_of(FuncOpenDefine::CLASSIFY(BtnGroup::ACTIVITY), hasBadge); }

// Where gains fly to.
static DisplayObject* counterOf(std::string_view kind) {
    Panel* screen = uiManager().getOpenedUI(Screen::BattleUI);
    if (!screen || !screen->isRunning()) return nullptr;
    if (kind == "dupGold") return Dup::getDuptraceGoldNode();
    if (kind == "gold") return screen->find("topleft/char/gold/gold");
    if (kind == "bindGold") return screen->find("topleft/char/gold/bindgold");
    if (kind == "exp") return screen->find("bottomexp/exp/lblExp");
    if (kind == "atlas")
        return screen->find(BattleUIInterface::isSwitchSkill() ? "bottomright/switch" : "bottomright/entry/photo");
    return kind == "stamina" ? screen->find("topright/activity/multiCopy") : nullptr;
}

static void onBattleuiLoadComp(const Event::BATTLEUI_LOADJ_COMP&) {
    hud().showMessageIcon(MessageIcon::antiaddiction, master().login().fcm != adult);
    Camp::openCampJoinUI();
}

static void offer(auto screen, const auto&... args) {
    if (BattleUIInterface::isBattleUIReady()) uiManager().openUI(screen, args...);
}

namespace {

// What the player has achieved since the last card that told him so.
struct Achieved {
    int newest = 0;  // none: 0
    double nextCard = 0;
};

}

// Not over somebody's words. Those come with a new quest, and so in the same moment as what is achieved by handing the
// last one in; therefore each card waits for a second first. A newcomer achieves something all the time: what comes
// within a minute is one card, about the newest. The others wait behind the red dot of his portrait.
static void offerAchievement() {
    constexpr double secondsBetweenCards = 60;
    timers().addTimer([] {
        popUps().whenFree("achievement", Foreground::world, [] {
            auto& achieved = untilConnect<Achieved>();
            if (!achieved.newest) return;
            bool isPlaceTaken = uiManager().isUIOpened(Screen::AchieveGetUI) || GuideInterface::isSomebodySpeaking() ||
                                BattleUIInterface::isFightingBoss();
            if (isPlaceTaken || timers().now() < achieved.nextCard) return offerAchievement();
            achieved.nextCard = timers().now() + secondsBetweenCards;
            offer(Screen::AchieveGetUI, std::exchange(achieved.newest, 0), FactionAward{});
        });
    }, 1, 1);
}

static void onShowAddAchieveUI(const Event::AddAchieve& gained) {
    if (!std::exchange(untilConnect<Achieved>().newest, gained.achieveId)) offerAchievement();
}

// What he has claimed in the window needs no card.
static void onAchieveAward(const Event::AchieveAward& claimed) {
    auto& achieved = untilConnect<Achieved>();
    if (achieved.newest == claimed.achieveId) achieved.newest = 0;
}

// Who was cut off in a fight has no target when he comes back, but his foe is wounded. One that he has left stays so, and
// may stay his target.
static bool isBossInAFight(const ActorVo* other) {
    constexpr float near = 700;
    auto* boss = dynamic_cast<const MonsterVo*>(other);
    if (!boss || !boss->isBoss() || boss->getHp() <= 0) return false;
    bool isTarget = boss->getMonID() == sceneProxy().getPlayerTargetId();
    if (!isTarget && boss->getHp() >= boss->getMaxHp()) return false;
    std::optional<Vec2> here = sceneProxy().getPlayerPosition();
    return !here || (boss->getPosition() - *here).length() < near;
}

static bool isAtPeace() {
    bool isOpenGround = MapTypeUtil::isInSafeMap() || MapTypeUtil::isInNormalMap() ||
                        MapTypeUtil::isInMapType(BattleDefine::MAP_TYPE_BOSS);
    return isOpenGround && std::ranges::none_of(SceneProxyInterface::getOthers(), isBossInAFight);
}

static void forgetPopUps(const Event::BackLogin&) { popUps().clear(); }

// A card for fighting offline is offered to who has little such time left.
static void onBagAddUnit(const Event::BagAddUnit& added) {
    std::optional<std::int64_t> secondsLeft = OfflineGuaji::getRestGJTime();
    bool isCard = std::ranges::count(added.unitList, OfflineGuaji::OFFLINE_ITEMTID, &BagUnit::itemTId);
    if (isCard && secondsLeft && *secondsLeft < enoughOfflineSeconds) offer(Screen::OfflineItemFastUseUI);
}

static void onSecond() {
    Dup::showEquipMeltingTips();
    Bag::checkLimitTimeItemFastUse();
    FestivalActivity::checkHongbaoOpen();
}

static void on10Second() {
    if (PlayerChecks::checkFuncOpenWithoutClose(UNION, ENTRY_UNION_BATTLE)) Union::requestScoreRanks();
}

static const Feature battleScene("battleScene", [](Client& client) {
    UIManager& screens = client.uiManager;
    ScreenEntry overWorld{.foreground = Foreground::world,
                          .isAnchored = true,
                          .isPlayAudio = false,
                          .zOrder = -1,
                          .canNotCloseByKeyEsc = true};
    screens.add<BattleUI>(Screen::BattleUI, overWorld);
    screens.add<WarSkillUI>(Screen::WarSkillUI, overWorld, BattleDefine::MAP_TYPE_CROSS_MUL_PVP);
    screens.add<BattleDeadUI>(Screen::BattleDeadUI, {.foreground = Foreground::show, .canNotCloseByKeyEsc = true},
                              "赤风狼王", 7, 3600, 0);
    screens.add<BuffUI>(Screen::BuffUI, {});
    screens.add<StrongerGuideUI>(Screen::StrongerGuideUI, {.foreground = Foreground::show}, {});
    screens.add<RightupClassifyActivityUI>(Screen::RightupClassifyActivityUI,
                                           {.foreground = Foreground::world, .isPlayAudio = false}, BtnGroup::ACTIVITY,
                                           {1060, 540});

    client.hear(onBattleuiLoadComp);
    client.hear(onShowAddAchieveUI);
    client.hear(onAchieveAward);
    client.hear(forgetPopUps);
    popUps().isAtPeace = isAtPeace;
    client.hear(onBagAddUnit);
    flightLooks().counter = counterOf;
    hud().addButton(FUNCBTNDEFINE::CLASSIFY, {.open = openFoldedIcons});
    badges().add("classify", foldedIconWaits);
    hud().addMessageIcon(MessageIcon::antiaddiction, SdkUser::showFCM);
    hud().every(1, onSecond);
    hud().every(10, on10Second);
});
