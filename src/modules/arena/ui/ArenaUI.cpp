/*
 * Runs the main arena page: the player's standing, the rivals to challenge, and the buttons to get
 * other rivals, buy challenges, end the cooldown and take the daily honour. build wires the
 * buttons once; onShow subscribes to the updates, asks for fresh info and meanwhile draws what
 * arenaInfo holds. Actions send a message to the server, and the page redraws from that shared
 * info when an update event arrives. Changing rivals also starts a cooldown kept by the page and a
 * short animation driven by onFrame.
 */
#include "modules/arena/ui/ArenaUI.h"

#include "core/Config.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/TipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/arena/ArenaDefine.h"
#include "modules/arena/ArenaInfo.h"
#include "modules/arena/ui/ArenaWindowUI.h"
#include "modules/guide/Guide.h"
#include "modules/guide/GuideInfo.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerChecks.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/shop/Shop.h"
#include "platform/formats/Paths.h"

static constexpr int textArena = 70523, textOwnRank = 13079, textOwnFight = 130006, textChallenges = 130007;
static constexpr int textCooldown = 70143, textHonorPerDay = 13069, textDoubled = 71664;
static constexpr int textPlace = 13700, textOtherRivals = 100065, textTake = 12385, textAwards = 56146;
static constexpr int textGained = 100064, textBuy = 70219, textEndCooldown = 70220;
static constexpr int textNoCooldown = 12425;
// Rivals are numbered from 1, so this is the second slot.
static constexpr int guidedRival = 2;
static constexpr float fadeInSeconds = 3;
static constexpr int reflectionFrames = 60, framesPerMask = 4, maskCount = 5;

static const ArenaMainInfo& mainInfo() { return arenaInfo().getMainInfo(); }

void ArenaWindowUI::build() {
    WindowUI::build();
    anchored = true;
}

WindowData ArenaWindowUI::getWindowData() {
    return {.page = pageKind<ArenaUI>("arena/ArenaUISkin"),
            .name = lang(textArena),
            .coinList = {"gold", "honor"},
            .bg = paths::mapView(ArenaDefine::ARENA_MAP_ID, "rivals")};
}

void ArenaUI::build() {
    rankingtiteltxt->setString(lang(textOwnRank));
    fighttitletxt->setString(lang(textOwnFight));
    rankinghonortiteltxt->setString(lang(textHonorPerDay));
    timestiteltxt->setString(lang(textChallenges));
    cdtiteltxt->setString(lang(textCooldown));
    for (int number = 1; number <= RIVAL_NUM; ++number) buildRival(number);

    times->adjustTouchBox(100, 8, 20);
    times->onClick = [this] { onTimes(); };
    cd->adjustTouchBox(100, 8, 20);
    cd->onClick = [this] { onCd(); };
    refreshButton->onClick = [this] { onRefresh(); };
    award->onClick = [this] { onAward(); };
    shop->onClick = [] { Shop::onbuy(ShopTab::honor); };
    ranking->onClick = [] { uiManager().openUI(Screen::ArenaRankingUI); };
    ranking->setVisible(!config().IsBanshu);
    log->onClick = [] { uiManager().openUI(Screen::ArenaLogUI); };
}

// Prepares what stays the same in a slot; updateRival fills in the rival himself. Button and
// figure lead to the same challenge and capture only the number, so onChallenge reads whoever is
// listed at the click.
void ArenaUI::buildRival(int number) {
    Rival& rival = this->rival(number);
    rival.portrait = rival.figure->add(createFigurePortrait());
    rival.portrait->setScale(0.8f);  // keeps it off the currency bar
    rival.portrait->moveToCenter(0, -24);
    rival.fight = createFightEffect(*rival.fighttxt, {.scale = 0.9f, .center = true});
    rival.reflection->setVisible(false);
    addBtnEffect(*rival.challeng, effects::challengeLight);
    rival.challeng->onClick = [this, number] { onChallenge(number); };
    onTap(*rival.figure, [this, number] { onChallenge(number); });
}

void ArenaUI::onShow() {
    listen<Event::ArenaPanelUpdate>(&ArenaUI::refresh);
    listen<Event::ArenaAwardUpdate>(&ArenaUI::updateAwardButton);
    listen<Event::OperateActivityDoubleUpdate>(&ArenaUI::updateRankingHonor);
    listen<Event::UIGuideMsg>(&ArenaUI::pointForGuide);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::fight)) updateFight();
    });
    // The answer comes later as an event. The calls below draw the data already held, so the page
    // isn't blank until then.
    Arena::requestInfo();
    showReflection(false);
    updateFight();
    updateAwardButton();
    updateRefreshCd();
    refresh();
    for (int number = 1; number <= RIVAL_NUM; ++number) {
        rival(number).figure->setOpacity(0);
        rival(number).figure->runAction(engine::fadeIn(fadeInSeconds));
    }
    pointForGuide();
}

// Redraws what depends on the main info. The player's fight and the award button have events of
// their own and are left out.
void ArenaUI::refresh() {
    updateRanking();
    updateRankingHonor();
    updateTimes();
    updateCd();
    updateRival();
}

void ArenaUI::pointForGuide() { guide::showStep(GUIDE_ID::PLAYHALL_GUIDE, 3, *rival(guidedRival).challeng); }

// ---- the player

void ArenaUI::updateFight() { fighttxt->setString(master().attributes().fight); }

// While isFirst is set, the text for unranked stands in place of the number.
void ArenaUI::updateRanking() {
    rankingtxt->setString(mainInfo().isFirst ? lang(texts::unranked) : std::to_string(mainInfo().ranking));
}

// During a double event only a remark is appended; the number stays the one from the main info.
void ArenaUI::updateRankingHonor() {
    bool doubled = OperateActivity::bHadDoubleInfo(AreaDefine::RANK_1V1);
    rankinghonortxt->setString(std::to_string(mainInfo().honorAward) + (doubled ? lang(textDoubled) : ""));
}

void ArenaUI::updateTimes() {
    timestxt->setString(std::to_string(mainInfo().usedTimes()) + "/" + std::to_string(mainInfo().totalTimes()));
    timestxt->setFontColor(mainInfo().leftTimes > 0 ? Color::GREEN : Color::RED);
}

void ArenaUI::updateCd() {
    cdtxt->setFontColor(mainInfo().mustWait() ? Color::RED : Color::GREEN);
    bool isRunning = mainInfo().secondsOfCooldown() > 0;
    // The button works while the cooldown runs. Once it has ended, onEnd turns it off and a click
    // only explains that there is nothing to clear.
    enable(*cd);
    countdown(*this, *cdtxt, ServerTime{mainInfo().cd}, {.onEnd = [this, isRunning] {
        cdtxt->setFontColor(Color::GREEN);
        disable(*cd, [] { refuse(textNoCooldown); });
        // Info is requested only if the cooldown was still running when this was drawn. Without
        // the test, a cooldown already over would send a request whose update leads back here and
        // sends the next one.
        if (isRunning) Arena::requestInfo();
    }});
}

// ---- the rivals

void ArenaUI::updateRival() {
    for (int number = 1; number <= RIVAL_NUM; ++number) {
        Rival& shown = rival(number);
        // The list may be shorter than the number of slots. With three rivals, a fourth slot gets
        // a default row and its portrait is hidden, so no former rival stays in view.
        bool isThere = number <= int(mainInfo().rivalList.size());
        ArenaRival row = isThere ? mainInfo().rivalList[std::size_t(number - 1)] : ArenaRival();
        // An entry without a player id is a robot, drawn in the default dress for its sex.
        bool isRobot = row.id == PlayerId::None;
        setTapTarget(*shown.figure, row.ranking);  // a tap meant for the former rival mustn't challenge a new one
        setTapTarget(*shown.challeng, row.ranking);
        shown.portrait->setVisible(isThere);
        if (isThere) {
            shown.portrait->updateFigure(isRobot ? PlayerChecks::getDefaultDressId(row.sex) : row.dressId,
                                         row.armsFigure);
        }
        shown.rankingtxt->setString(lang(textPlace, row.ranking));
        shown.nametxt->setString(Common::stripServerName(row.name));
        shown.nametxt->setFontColor(row.fight > master().attributes().fight ? Color::RED : Color::WHITE);
        // Set only when the value differs, so an update with the same rivals leaves the number
        // effect untouched.
        if (shown.fight.getCurValue() != row.fight) shown.fight.setString(row.fight);
    }
}

void ArenaUI::onChallenge(int number) {
    // A slot without a rival can still be tapped, hence the check before indexing.
    if (number > int(mainInfo().rivalList.size())) return;
    const ArenaRival& row = mainInfo().rivalList[std::size_t(number - 1)];
    // The last value is true only when a player who is still unranked picks the guided rival.
    ArenaLogic::challenge({row.ranking, row.id, row.fight, mainInfo().isFirst && number == guidedRival});
    GuideInfo& guide = guideInfo();
    // In the guide's step 2 a challenge to any of the rivals counts: the arrow leaves the guided
    // rival and the guide moves on to step 3.
    if (!guide.checkInGuide(GUIDE_ID::PLAYHALL_GUIDE, 2)) return;
    GuideInterface::removeGuideArrow(rival(guidedRival).challeng.get());
    guide.setCurGuideStep(GUIDE_ID::PLAYHALL_GUIDE, 3);
}

// If the message can't be sent, neither cooldown nor animation starts. The time must be stored
// before updateRefreshCd, which works out the rest from it.
void ArenaUI::onRefresh() {
    if (!network().sendMsg(CS_ARENA_REFRESH{})) return;
    refreshTime_ = milliseconds();
    updateRefreshCd();
    reflectionEffect();
}

void ArenaUI::updateRefreshCd() {
    // A refreshTime_ of 0 means that no refresh has been made, so the button is free at once. If
    // REFRESH_CD were 10 and 2500 milliseconds had passed, 7.5 seconds would be left.
    double left = refreshTime_ ? ArenaDefine::REFRESH_CD - double(milliseconds() - refreshTime_) / 1000 : 0;
    auto enableRefresh = [this] {
        refreshtxt->setString(lang(textOtherRivals));
        enable(*refreshButton);
    };
    if (left <= 0) return enableRefresh();
    disable(*refreshButton);
    auto seconds = [](double time) { return std::to_string(int(time)); };
    // The rest is measured in milliseconds, but the countdown ends at a server time in whole
    // seconds. Rounding up, 7.5 to 8, keeps the button from coming back too early.
    ServerTime end = gameClock().getServerTime() + std::int64_t(std::ceil(left));
    countdown(*this, *refreshtxt, end, {.text = seconds, .onEnd = enableRefresh});
}

// The counters are set before the frame events start, because onFrame reads them from its first
// call.
void ArenaUI::reflectionEffect() {
    framesLeft_ = reflectionFrames;
    iconIndex_ = 0;
    showReflection(true);
    openFrameEvent(reflectionFrames);
}

void ArenaUI::onFrame(double) {
    if (--framesLeft_ <= 0) return showReflection(false);
    // Of the 60 frames, those with 56, 52 and so on down to 4 left change a mask, 14 in all. If
    // RIVAL_NUM were 5, 56 would put icon 2 on rival 2, and 52 icon 3 on rival 3.
    if (framesLeft_ % framesPerMask != 0) return;
    iconIndex_ = (iconIndex_ + 1) % maskCount;
    showMask(framesLeft_ % RIVAL_NUM + 1, iconIndex_ + 1);
}

// Both numbers count from 1. Exactly one icon of the slot stays visible as long as mask lies
// within 1 to maskCount.
void ArenaUI::showMask(int number, int mask) {
    for (int icon = 1; icon <= maskCount; ++icon)
        rival(number).reflection->getChild("icon" + std::to_string(icon))->setVisible(icon == mask);
}

// Figures and buttons give way to the masks, so no rival can be picked during the animation. Each
// slot begins with the icon of its own number, which needs RIVAL_NUM to be no larger than
// maskCount.
void ArenaUI::showReflection(bool on) {
    for (int number = 1; number <= RIVAL_NUM; ++number) {
        rival(number).figure->setVisible(!on);
        rival(number).challeng->setVisible(!on);
        rival(number).reflection->setVisible(on);
        showMask(number, number);
    }
}

// ---- purchases, and the daily honour

void ArenaUI::onTimes() {
    // The price belongs to the next purchase: after two bought challenges it is that of the third.
    // Once the maximum is reached the click is refused.
    if (ArenaLogic::getMaxBuyTimes() <= mainInfo().boughtTimes) return refuse(ArenaDefine::textNoneToBuy);
    int cost = ArenaLogic::getBuyTimesCost(mainInfo().boughtTimes + 1);
    // The offer is tied to the number of bought challenges, because the price was worked out for
    // that number.
    showTips(scope(),
             {.text = lang(textBuy, cost), .validWhileSame = [] { return mainInfo().boughtTimes; }, .confirm = [cost] {
        if (master().checkGold(cost)) network().sendMsg(CS_ARENA_BUY_TIMES{});
    }});
}

// The price follows from the seconds left at the click and stays as quoted while the dialog is
// open. The offer is tied to whether the cooldown still runs, not to the seconds, which change all
// the time.
void ArenaUI::onCd() {
    int cost = ArenaDefine::getCleanCdCost(mainInfo().secondsOfCooldown());
    showTips(scope(), {.text = lang(textEndCooldown, cost), .validWhileSame = [] {
        return mainInfo().secondsOfCooldown() > 0;
    }, .confirm = [cost] {
        if (master().checkGold(cost)) network().sendMsg(CS_ARENA_CLEAR_CD{});
    }});
}

// Once today's honour is taken, the button opens the table of awards. Before that it notes the
// present honour and then sends the request, so updateAwardButton can tell the gain.
void ArenaUI::onAward() {
    if (arenaInfo().isGetAward()) {
        uiManager().openUI(Screen::ArenaAwardUI);
        return;
    }
    justClickAward_ = true;
    oldHonorNum_ = master().attributes().honor;
    network().sendMsg(CS_ARENA_GET_AWARD{});
}

void ArenaUI::updateAwardButton() {
    bool isTaken = arenaInfo().isGetAward();
    // The gain is the difference to the honour noted at the click: 500 before and 620 now give
    // 120. The flag is cleared on each call, so the message appears once per click and not when
    // the page opens.
    if (isTaken && justClickAward_) say(textGained, master().attributes().honor - oldHonorNum_);
    justClickAward_ = false;
    awardtxt->setString(lang(isTaken ? textAwards : textTake));
    commonUI().setRedDot(*award, !isTaken, 10, 10);
}
