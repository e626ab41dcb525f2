/*
 * Runs the page on which a guild's beast is fed and called, with one side for the normal beast and
 * one for the super beast. Side buttons, far drags and data events lead to showSide(), which
 * redraws the chosen side from guildInfo().boss.panel and then lets showCalled() adjust buttons
 * and stamps. Drawing the normal side also stores in mayFeed_ and mayCallNormal_ what its tap
 * handlers rely on later. Calls go through a confirmation to call(), which records the kind and
 * closes the guild UI.
 */
#include "modules/guild/ui/GuildBossUI.h"

#include "config/ActivityRow.h"
#include "config/AwardRow.h"
#include "config/MonsterRow.h"
#include "core/Client.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/boss/BossCards.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildActions.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/mount/MountDefine.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "protocol/PlayerProtocol.h"

// ---- choosing the beast

static const GuildBossPanel& beastPanel() { return guildInfo().boss.panel; }
static const GuildBossRow* normalBeast() { return conf::guild_boss_config().find(beastPanel().curBossTid); }

// The super beast as the server has sent it, or else the table's first one.
static const GuildBossRow* superBeast() {
    if (const GuildBossRow* told = conf::guild_boss_config().find(beastPanel().nextBossTid)) return told;
    // Rows with lv 0 are super beasts, so the search returns the first such row.
    return findIn(conf::guild_boss_config().rows(), 0, &GuildBossRow::lv);
}

void GuildBossUI::build() {
    constexpr int textRules = 70710;
    hours->setString(conf::activity_all().at(ACTIVITY_ID::GUILD_BOSS).open_notetime);
    bossBox->on<Event::TouchEvent>([this](const Event::TouchEvent& event) { onTouch(event.touch); });
    pre->onClick = [this] { showSide(GuildBossKind::normal); };
    next->onClick = [this] { showSide(GuildBossKind::super); };
    feedBoss->onClick = [this] { feed(); };
    callNormal->onClick = [this] { callNormalBeast(); };
    callSuperBoss->onClick = [this] { callSuperBeast(); };
    enterstation->onClick = [] { GuildActions::goHome(); };
    btnHelp->onClick = [this] { showHelp(lang(texts::rules), lang(textRules), btnHelp.get()); };
}

static void requestCallStates() {
    for (GuildBossKind kind : {GuildBossKind::normal, GuildBossKind::super}) {
        network().sendMsg(CS_GUILD_BOSS_CALL_INFO{kind});
    }
}

void GuildBossUI::onShow() {
    drag_.end();
    chooseSide();
    // Forgets the beast last drawn, so that showBeast() builds the model and fades it in again at
    // each opening.
    shownBeast_ = 0;
    requestCallStates();
    listen<Event::RefreshGuildBossUI, Event::UpdateCallNormalGary, Event::UpdateCallSuperGary, Event::BagRefresh,
           Event::GuildPositionChange>(&GuildBossUI::refresh);
    listen<Event::ActivityDataRefresh>([](auto&) { requestCallStates(); });
    refresh();
}

// Keeps the side the player is browsing; chooseSide() runs only on opening.
void GuildBossUI::refresh() { showSide(side_); }

void GuildBossUI::chooseSide() {
    // With the normal beast called and gone and the super one still to call, the page opens on the
    // super side.
    bool onlySuperIsLeft = beastPanel().bossNotEmpty == 0 && beastPanel().curBossState && !beastPanel().nextBossState;
    side_ = onlySuperIsLeft ? GuildBossKind::super : GuildBossKind::normal;
}

void GuildBossUI::showSide(GuildBossKind side) {
    constexpr int textNormal = 15830, textSuper = 15831;
    side_ = side;
    bool isNormal = side == GuildBossKind::normal;
    const GuildBossRow* beast = isNormal ? normalBeast() : superBeast();
    tipsInfo->setString(lang(isNormal ? textNormal : textSuper));
    pre->setVisible(!isNormal);
    next->setVisible(isNormal);
    feeding->setVisible(isNormal);
    supperSummon->setVisible(!isNormal);
    maxTip->setVisible(false);
    if (!beast) return;
    showBeast(*beast);
    if (isNormal) showNormal(*beast);
    else showSuper(*beast);
    // Must come after showNormal(), because it overrides the visibility of callNormal and reads
    // that of feedBoss.
    showCalled();
}

// ---- the normal beast

static std::string beastLevelPicture(int level) { return "qk.type.advanced" + std::to_string(level); }

void GuildBossUI::showNormal(const GuildBossRow& beast) {
    constexpr int textPills = 70701;
    std::int64_t pills = Bag::getCntByItemTId(GuildDefine::GUILD_FEED_ID);
    // Stages have consecutive ids, and a following row with lv 0 is a super beast, not a further
    // stage. So the last stage gets no nextStage and shows maxTip.
    const GuildBossRow* nextStage = conf::guild_boss_config().find(beast.id + 1);
    if (nextStage && nextStage->lv == 0) nextStage = nullptr;
    feedPillIcon->setIcon(beastPanel().itemTid);
    feedPillIcon->setCnt(pills);
    bossExpPillNum->setString(lang(textPills, pills));
    showGrowth(beast, nextStage);

    mayFeed_ = nextStage && pills > 0 && !beastPanel().curBossState;
    // The disabled button still leads to feed(), which then tells the player why feeding is
    // refused.
    if (mayFeed_) enable(*feedBoss);
    else disable(*feedBoss, [this] { feed(); });

    bool isItsTime = GuildInterface::checkInOpenTime();
    std::int64_t position = master().attributes().guildPosition;
    mayCallNormal_ = isItsTime && (position == GUILD_POSITION_MAST || position == GUILD_POSITION_DEPUTYMAST);
    feedBoss->setVisible(!isItsTime);
    callNormal->setVisible(isItsTime);
    if (isItsTime && !beastPanel().curBossState) enable(*callNormal);  // a plain member's tap reminds the master
    else disable(*callNormal, [this] { callNormalBeast(); });
}

void GuildBossUI::showGrowth(const GuildBossRow& beast, const GuildBossRow* nextStage) {
    constexpr int textFull = 18097;
    growth->setVisible(nextStage);
    maxTip->setVisible(!nextStage);
    grownName->setString(beast.name);
    if (!nextStage) return;
    curLevel->setSpriteFrameByName(beastLevelPicture(beast.lv) + ".paper");
    nextLevel->setSpriteFrameByName(beastLevelPicture(nextStage->lv) + ".paper");
    lblCurName->setString(beast.name);
    lblNextName->setString(nextStage->name);
    // A maxExp of 0 or less counts as full and avoids the division; otherwise 30 of 120 gives 25.
    bool isFull = beastPanel().maxExp <= 0;
    progressFront->setPercent(isFull ? 100 : 100.0 * double(beastPanel().curExp) / double(beastPanel().maxExp));
    expText->setString(isFull ? lang(textFull)
                              : std::to_string(beastPanel().curExp) + "/" + std::to_string(beastPanel().maxExp));
}

void GuildBossUI::feed() {
    constexpr int textNoPill = 15866, textHasFought = 15867, textIsGrown = 50132038;
    if (beastPanel().curBossState) return refuse(textHasFought);
    // Pills are counted anew, while mayFeed_ dates from the last redraw. With pills in the bag the
    // refusal says that the beast is fully grown; without them it names the missing pill, even for
    // a grown beast.
    bool hasPill = Bag::getCntByItemTId(GuildDefine::GUILD_FEED_ID) > 0;
    if (!mayFeed_) return refuse(lang(hasPill ? textIsGrown : textNoPill), Color::RED);
    network().sendMsg(CS_GUILD_BOSSFEED{});
}

// The message and the award are shown with the server's answer.
static void call(GuildBossKind kind) {
    auto forget = [] { guildInfo().boss.called.reset(); };
    // If the message can't be sent, no kind is recorded and the page stays open.
    if (!network().sendMsg(CS_GUILD_BOSSSUMMON{kind}, {}, forget)) return;
    guildInfo().boss.called = kind;
    GuildInterface::closeGuildUI();
}

static bool isNormalCalled() { return beastPanel().curBossState; }

void GuildBossUI::callNormalBeast() {
    constexpr int textAskMaster = 47012, textCall = 70715, textIsCalled = 15808;
    // A stored reason against calling comes first. Players who may not call are then offered a
    // reminder to the master, and only the others get to the confirmation.
    if (int reason = guildInfo().boss.callNormalState) return refuse(reason);
    if (!mayCallNormal_) {
        return TipsUI2::showTopTips(scope(), {.text = lang(textAskMaster),
                                              .validWhileSame = isNormalCalled,
                                              .title = lang(texts::notice),
                                              .key = "callBossNoti",
                                              .confirm = [] { network().sendMsg(CS_GUILD_CALL_BOSS{}); }});
    }
    if (beastPanel().curBossState) return refuse(textIsCalled);
    TipsUI2::showTopTips(scope(), {.text = lang(textCall),
                                   .validWhileSame = isNormalCalled,
                                   .title = lang(texts::notice),
                                   .key = "callNormal",
                                   .confirm = [] { call(GuildBossKind::normal); }});
}

// ---- the super beast

void GuildBossUI::showSuper(const GuildBossRow& beast) {
    constexpr int textLastCaller = 70703;
    showIn(cellsOf(*callAward, "award"), beast.summon_award);
    costNum->setString(beast.gold);
    const std::string& caller = beastPanel().preCallName;
    lastCallPlayer->setString(lang(textLastCaller, caller.empty() ? lang(texts::none) : caller));
    if (beastPanel().nextBossState) disable(*callSuperBoss, [this] { callSuperBeast(); });
    else enable(*callSuperBoss);
}

void GuildBossUI::callSuperBeast() {
    constexpr int textCall = 70716, textIsCalled = 15808, textLeavesIn = 50132044, minutesToBeatIt = 10;
    if (int reason = guildInfo().boss.callSuperState) return refuse(reason);
    const GuildBossRow* beast = superBeast();
    if (!beast || !master().checkGold(beast->gold)) return;
    if (beastPanel().nextBossState) return refuse(textIsCalled);
    std::string text = lang(textCall, beast->gold), wait = GuildInterface::whyNoHomeYet();
    std::optional<ServerTime> end = playHallInfo().getTime(ACTIVITY_ID::GUILD_BOSS);
    // With 725 seconds left this gives 12 minutes, and a time already past gives 0. An unknown end
    // counts as 10 minutes, just enough for isWorthIt, and adds no time to the text.
    std::int64_t minutes = end ? std::max<std::int64_t>(0, *end - gameClock().getServerTime()) / 60 : minutesToBeatIt;
    if (end) text += rt::br + lang(textLeavesIn, minutes);
    // the player can't enter the guild home yet, and would pay without fighting
    if (!wait.empty()) text += rt::br + wait;
    bool isWorthIt = wait.empty() && minutes >= minutesToBeatIt;  // false: asks even after "don't ask again"
    TipsUI2::showTopTips(scope(), {.text = text, .validWhileSame = [] {
        return beastPanel().nextBossState;
    }, .title = lang(texts::notice), .key = isWorthIt ? "callSuperBoss" : "", .price = beast->gold, .confirm = [] {
        call(GuildBossKind::super);
    }});
}

// ---- for both

// A beast that was called today and is gone gets a stamp.
void GuildBossUI::showCalled() {
    bool isHome = beastPanel().bossNotEmpty;
    bool normalCalled = beastPanel().curBossState, superCalled = beastPanel().nextBossState;
    // A beast at home with the super one not yet called is the normal beast itself, so it gets no
    // stamp. Once the super beast is called too, the normal one counts as gone.
    calledNormal->setVisible(normalCalled && (!isHome || superCalled));
    if (isHome && superCalled) callNormal->setVisible(false);
    if (!isHome && !normalCalled) callNormal->setVisible(true);
    calledSuper->setVisible(superCalled && !isHome);

    float middle = feeding->getContentSize().width / 2;
    // Centres callNormal when feedBoss is hidden. With feeding 400 wide and the button 100 wide at
    // home x 250, the shift is 200 - 250 - 50 = -100, so it spans 150 to 250. Starting from home()
    // keeps repeated calls from adding up.
    float shift = feedBoss->isVisible() ? 0 : middle - callNormal->home().x - callNormal->getContentSize().width / 2;
    callNormal->setPositionX(callNormal->home().x + shift);
    calledNormal->setPositionX(calledNormal->home().x + shift);
}

void GuildBossUI::showBeast(const GuildBossRow& beast) {
    constexpr int levelWithoutNormal = 6;
    constexpr float usualScale = 1.7f;
    const GuildBossRow* normal = normalBeast();
    // Super beasts have lv 0 and are pictured one level above the normal one: normal 4 gives 5.
    // Without a normal row it is 6.
    int level = beast.lv > 0 ? beast.lv : normal ? normal->lv + 1 : levelWithoutNormal;
    bossLevel->setSpriteFrameByName(beastLevelPicture(level));
    bossName->setTexture("ui/icon/guildBossName/" + std::to_string(beast.id) + ".png");

    Awards awards;
    for (int id : {beast.drop_show, beast.scene_show}) {
        std::ranges::copy(conf::awardsOf(id), std::back_inserter(awards));
    }
    showIn(cellsOf(*bottom, "award"), awards);

    // Refreshes come with bag and guild events too; without this return they would restart the
    // fade and put a dragged model back in place.
    if (shownBeast_ == beast.id) return;
    shownBeast_ = beast.id;
    const MonsterRow* monster = conf::monster().find(beast.id);
    // Ends a running slide or fade, which would work against the position and opacity set below.
    holder->stopAllActions();
    // body_scale is a percentage: 120 gives 1.7 * 1.2 = 2.04.
    if (monster) showBossModel(*holder, monster->cid, usualScale * float(monster->body_scale) / 100);
    holder->setCascadeOpacityEnabled(true);
    holder->setOpacity(0);
    holder->setPosition(holder->home());
    holder->runAction(engine::fadeIn(1.2f));
}

// ---- browsing

void GuildBossUI::slideBack() {
    slidingBack_ = holder->runAction(engine::moveTo(MountDefine::FIGURE_SLIDE_TIME, holder->home()));
}

void GuildBossUI::onTouch(const TouchRecord& touch) {
    if (touch.etype == TouchPhase::began)
        drag_.begin(*bossBox, touch.id, touch.p, [this](Vec2 at) { follow(at.x - drag_.start().x); });
    bool hasEnded = touch.etype == TouchPhase::ended || touch.etype == TouchPhase::out;
    // If follow() has already ended the drag after a far pull, the release does nothing more.
    if (!hasEnded || !drag_.active()) return;
    drag_.end();
    slideBack();
}

void GuildBossUI::follow(float pulled) {
    constexpr float farEnough = 80;
    // A slide still running would pull the model away from the finger.
    if (slidingBack_) std::exchange(slidingBack_, nullptr)->clear();
    holder->setPosition(holder->home() + Vec2{pulled, 0});
    if (std::abs(pulled) <= farEnough) return;
    // Ending the drag first means that one touch changes the side at most once.
    drag_.end();
    // A pull of 81 to the right asks for the normal side and 81 to the left for the super side,
    // while exactly 80 does nothing yet. If that side is already shown, the model slides back.
    GuildBossKind wanted = pulled > 0 ? GuildBossKind::normal : GuildBossKind::super;
    if (wanted == side_) slideBack();
    else showSide(wanted);
}
