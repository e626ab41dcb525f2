/*
 * Drives three convoy windows: the choice of a lady, the prompt that leads to the start, and the
 * result. The first draws itself from convoyInfo(), the bag and the activity data; its buttons
 * only send messages, and the events it listens to redraw it when that data changes. The result
 * window counts down and then either closes or goes on to the next escort. Going on is queued as a
 * pop-up and may wait for the player's revival, so that part runs outside the window.
 */
#include "modules/convoy/ui/ConvoyUI.h"

#include "config/ActivityRow.h"
#include "config/TitleRow.h"
#include "config/VipRow.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/dialogs/TipsUI.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/ui/PopUps.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/boss/BossCards.h"
#include "modules/item/Tips.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/shop/Shop.h"
#include "modules/title/Title.h"
#include "modules/title/TitleInfo.h"
#include "modules/vip/Vip.h"
#include "protocol/PlayerProtocol.h"

#include <fmt/format.h>

static constexpr float ladyScale = 1.75f, offeredLadyScale = 2.2f;

WindowData ConvoyWindowUI::getWindowData() {
    constexpr int textTitle = 70524;
    return {.page = pageKind<ConvoyUI>("convoy/ConvoySkin"), .name = lang(textTitle), .bg = "map/104/ferry.jpg"};
}

// The result of find is dereferenced unchecked, so colour must be one the skin has a child for,
// such as "show1" for 1. Callers loop from 1 to CONVOY_BEST_COLOUR or make sure first that the
// colour has a row.
Control& ConvoyUI::lady(int colour) const { return *showcon->find<Control>("show" + std::to_string(colour)); }

void ConvoyUI::build() {
    constexpr int textRulesTitle = 13067, textRules = 44027;
    for (int colour = 1; colour <= CONVOY_BEST_COLOUR; ++colour) {
        const BeautyRow* row = ConvoyInfo::getRandConfig(colour);
        if (row) showBossModel(*lady(colour).find<Control>("figure"), row->model, offeredLadyScale);
        // Without this the fade in onShow would change only the parent's opacity, and the figure
        // inside would appear at once.
        lady(colour).setCascadeOpacityEnabled(true);
    }
    upstep->onClick = [this] { offerNobler(); };
    convoy->onClick = [this] { start(); };
    tips->onClick = [this] { showHelp(lang(textRulesTitle), lang(textRules), tips.get()); };
}

void ConvoyUI::onShow() {
    for (int colour = 1; colour <= CONVOY_BEST_COLOUR; ++colour) {
        lady(colour).setOpacity(0);
        lady(colour).runAction(engine::fadeIn(ConvoyDefine::FIGURE_SHOW_TIME));
    }
    // Forgets the last offer, so the refresh below treats a colour other than 0 as new, and the
    // light and the voice come again at each opening.
    offered_ = 0;
    listen<Event::ConvoyNews, Event::BagRefresh, Event::OperateActivityDoubleUpdate, Event::ActivityDataRefresh,
           Event::VipStateChange>(&ConvoyUI::refresh);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::level)) refresh();
    });
    refresh();
    // The window is already drawn from what is known, and the listeners are in place before this
    // asks for newer data.
    network().sendMsg(CS_CONVOY_PANEL{});
}

void ConvoyUI::refresh() {
    constexpr int textTimes = 44030, textTime = 44031, textExtra = 44028;
    int colour = convoyInfo().curConvoyLevel;
    bool isDouble = OperateActivity::bHadDoubleInfo(AreaDefine::CONVOY);
    convoytimes->setString(lang(textTimes, convoyInfo().leftTimes));
    convoytime->setString(lang(textTime, ConvoyDefine::ConvoyTimeMin));
    doubletip2->setString(lang(textExtra, isDouble ? 120 : 60));
    showReward(colour);
    showUpStep(colour);
    // Refresh also runs for changes in the bag, level or VIP state. The comparison keeps such
    // events from playing the lady's voice again.
    if (offered_ != colour) {
        offered_ = colour;
        showOffer(colour);
    }
}

void ConvoyUI::showOffer(int colour) {
    constexpr int voiceBeforeFirst = 35;
    for (int each = 1; each <= CONVOY_BEST_COLOUR; ++each) lady(each).need("name").setVisible(each == colour);
    // A colour without a row gets no light, and the return below then keeps lady() from looking
    // for a child that may not exist.
    light->setVisible(ConvoyInfo::getRandConfig(colour));
    if (!light->isVisible()) return;
    light->setPositionX(lady(colour).getPositionX());
    // Upgrades can follow each other quickly; stopping the last voice keeps two from sounding
    // together. Colour 1 plays "npc_36".
    audioEngineManager().stopEffect(voice_);
    voice_ = audioEngineManager().playEffect("npc_" + std::to_string(voiceBeforeFirst + colour));
}

// 230, or 230.5
static std::string convoyExpText(double exp) { return fmt::format("{:.14g}", exp); }

void ConvoyUI::showReward(int colour) {
    constexpr int textReward = 44033;
    const ConvoyAwardRow* row = ConvoyInfo::getRewardConfig();
    double exp = row ? double(row->expOf(colour)) : 0;
    const VipRow* vip = conf::vip_data().find(int(master().attributes().vip));
    // The VIP bonus counts in ten-thousandths. With 200 exp and a cover_add of 1525 it adds 30.5,
    // which gives 230.5; exp is a double so that this half isn't lost.
    if (vip) exp += exp * vip->cover_add / 10000;
    int multiple = Convoy::getAwardMultiple();
    // The multiple is written behind the amount and not multiplied into it, so 230.5 at double
    // reward reads "230.5 ×2".
    convoyreward->setString(
        lang(textReward, convoyExpText(exp) + (multiple > 1 ? " ×" + std::to_string(multiple) : "")));
}

void ConvoyUI::showUpStep(int colour) {
    constexpr int textEnough = 44035, textTooFew = 44036;
    // The noblest lady has no successor, so row stays null and both the button and its text are
    // hidden. This also keeps colour + 1 below within the range.
    const BeautyRow* row = colour < CONVOY_BEST_COLOUR ? ConvoyInfo::getRandConfig(colour) : nullptr;
    upstep->setVisible(row);
    upsteptxt1->setVisible(row);
    if (!row) return;
    setTapTarget(*upstep, colour);  // an accidental second tap mustn't pay for the next lady, who costs more cards
    std::int64_t held = Bag::getCntByItemTId(ConvoyDefine::TokenItemID);
    upsteptxt1->setString(
        lang(held >= row->num ? textEnough : textTooFew, held, row->num, ConvoyInfo::getLevelColorStr(colour + 1)));
}

void ConvoyUI::offerNobler() {
    constexpr int textTooFew = 44034;
    int colour = convoyInfo().curConvoyLevel;
    const BeautyRow* row = ConvoyInfo::getRandConfig(colour);
    if (!row) return;
    // Counted afresh at the tap, since the number in the text may be older than the bag.
    std::int64_t held = Bag::getCntByItemTId(ConvoyDefine::TokenItemID);
    if (held >= row->num) return void(network().sendMsg(CS_CONVOY_REFRESH{}));
    refuse(lang(textTooFew), Color::RED);
    std::int64_t cardsToNoblest = 0;
    for (int each = colour; each <= CONVOY_BEST_COLOUR; ++each) {
        if (const BeautyRow* next = ConvoyInfo::getRandConfig(each)) cardsToNoblest += next->num;
    }
    // The sum begins with this lady's own price, which is more than held once this point is
    // reached, so the amount is positive. If she costs 3 and the player holds 1, at least 2 are
    // bought.
    Shop::quickBuy(ConvoyDefine::TokenItemID, int(cardsToNoblest - held));
}

// Also serves as the dialog's confirm, so the escorts left are checked when the player agrees, not
// when the question appears.
static void startConvoy() {
    if (Convoy::hasOneLeftOrSay()) network().sendMsg(CS_CONVOY_START{});
}

void ConvoyUI::start() {
    constexpr int textNotItsHour = 44046, textYes = 44042, textNo = 44043;
    if (Convoy::isInOpenTime2()) return startConvoy();
    showTopTips(scope(), {.text = lang(textNotItsHour),
                          .validWhileSame = Convoy::isInOpenTime2,
                          .title = lang(texts::hint),
                          .confirm = startConvoy,
                          .yes = lang(textYes),
                          .no = lang(textNo)});
}

void ConvoyEnterPromptUI::build() {
    if (const BeautyRow* noblest = ConvoyInfo::getRandConfig(CONVOY_BEST_COLOUR)) {
        showBossModel(*portrait, noblest->model, ladyScale);
    }
    power_ = createFightEffect(*fight);
    Title::showPicture(*icon, ConvoyDefine::ConvoyTitle);
    showUpAndDownAct(*icon);
    onTap(*playertitle, [] {
        const TitleRow* title = conf::title().find(ConvoyDefine::ConvoyTitle);
        if (title && title->firstItem()) Item::showItemTipUI(title->firstItem());
    });
    startescort->onClick = [] {
        // Checked before anything closes, so a player without an escort left keeps his windows
        // open.
        if (!Convoy::hasOneLeftOrSay()) return;
        uiManager().closeWindows();
        Convoy::goToAcceptDistination();
    };
}

void ConvoyEnterPromptUI::onShow() {
    bool hasBeenOften = convoyInfo().convoyBestTimes >= ConvoyDefine::escortsToTitle;
    withtitile->setVisible(hasBeenOften);
    withouttitle->setVisible(!hasBeenOften);
    power_.setString(titleInfo().getPowerInfo(ConvoyDefine::ConvoyTitle));
    escorttimes->setString(fmt::format("{}/{}", convoyInfo().convoyBestTimes, ConvoyDefine::escortsToTitle));
    listen<Event::ActivityDataRefresh>([this](auto&) { showHours(); });
    showHours();
}

void ConvoyEnterPromptUI::showHours() {
    constexpr Color open{0x3f, 0xff, 0x7e};
    // The first entry names std::pair and so fixes the element type; the second can then be
    // written in bare braces.
    for (auto [text, activity] :
         {std::pair(doubletime1.get(), ACTIVITY_ID::CONVOY1), {doubletime2.get(), ACTIVITY_ID::CONVOY2}}) {
        const ActivityRow* row = conf::activity_all().find(activity);
        std::string hours = row ? row->open_week : "";
        // The table separates the hours with '#', so "12#14" is shown as "12-14". A missing row
        // gives an empty text.
        std::ranges::replace(hours, '#', '-');
        bool isOpen = playHallInfo().hasBegun(activity);
        text->setString(getColorTxt(isOpen ? open : Color::WHITE, hours));
    }
    int multiple = Convoy::getAwardMultiple();
    // Each label stands for one exact multiple, so a value other than 1, 2 or 4 shows none of
    // them.
    single->setVisible(multiple == 1);
    twice->setVisible(multiple == 2);
    quadruple->setVisible(multiple == 4);
}

void ConvoyResultUI::build() {
    goOn_->onClick = [this] {
        goOn();
        uiManager().closeWindows();  // the walk begins when no window is open
    };
    cancel->onClick = [this] { closeUI(); };
    sure->onClick = [this] { closeUI(); };
}

static std::string convoyEndingText(const SC_CONVOY_RESULT& result) {
    constexpr int ownEnd = 44020, guardArrived = 44013, guardFailed = 44012, ownRobbed = 44021, guardRobbed = 44022;
    // The two doublings are independent and multiply. With both, an arrival gives 100 * 4 = "400%"
    // and another ending 70 * 4 = "280%".
    int multiple = (OperateActivity::bHadDoubleInfo(AreaDefine::CONVOY) ? 2 : 1) * (result.activityFlag == 1 ? 2 : 1);
    bool isOwner = result.who == ConvoyRole::owner;
    std::string share = std::to_string((result.result == ConvoyEnding::arrived ? 100 : 70) * multiple) + "%";
    switch (result.result) {
    case ConvoyEnding::arrived: return isOwner ? lang(ownEnd, share) : lang(guardArrived, result.ownerName, share);
    case ConvoyEnding::failed: return isOwner ? lang(ownEnd, share) : lang(guardFailed, result.ownerName);
    case ConvoyEnding::robbed:
        return isOwner ? lang(ownRobbed, result.robberName, share)
                       : lang(guardRobbed, result.ownerName, result.robberName, share);
    // A guard who left gets no sentence, only the empty string below.
    case ConvoyEnding::guardLeft: break;
    }
    return "";
}

void ConvoyResultUI::onShow(const SC_CONVOY_RESULT& result) {
    constexpr int textGoOn = 44025, secondsToRead = 10;
    const BeautyRow* lady = ConvoyInfo::getRandConfig(result.level);
    show->setVisible(lady);
    name->setVisible(lady);
    if (lady) {
        showBossModel(*show, lady->model, ladyScale);
        name->setSpriteFrameByName(lady->name_img);
    }
    bool isArrived = result.result == ConvoyEnding::arrived;
    convoySuccess->setVisible(isArrived);
    thanks->setVisible(isArrived);
    convoyFailed->setVisible(!isArrived);
    constexpr int clocksDiffer = 1;  // maximum difference between the clocks, in seconds
    // The message about a failure may come while this clock still shows a second. A failed escort
    // with 1 second left therefore counts as late, one with 2 left doesn't.
    late->setVisible(result.result == ConvoyEnding::failed && convoyInfo().secondsLeft() <= clocksDiffer);
    succresulttxt->setString(convoyEndingText(result));
    content2->setString(std::to_string(result.exp) +
                        (result.extraExp > 0 ? "+" + std::to_string(result.extraExp) : ""));
    goldIcon->setVisible(result.gold > 0);
    goldNum->setString(result.gold > 0 ? std::to_string(result.gold) : "");

    mayGoOn_ = result.times > 0 && result.who == ConvoyRole::owner;
    // Decided once, on showing: if the player has a window open, the countdown only closes this
    // one and doesn't send him off in the middle of something.
    goesOnByItself_ = mayGoOn_ && !uiManager().isInAWindow();
    content1->setVisible(mayGoOn_);
    content1->setString(lang(textGoOn, result.times));
    goOn_->setVisible(mayGoOn_);
    cancel->setVisible(mayGoOn_);
    sure->setVisible(!mayGoOn_);
    // Comes last because countDown reads goesOnByItself_, which must already belong to this
    // result.
    setCountdown(*this, secondsToRead, [this](int left) { countDown(left); });
}

void ConvoyResultUI::countDown(int left) {
    constexpr int textGoesOn = 44026, textLeavesIn = 70212;
    txtCountDown->setString(lang(goesOnByItself_ ? textGoesOn : textLeavesIn, left));
    if (left > 0) return;
    // Unlike the button, this closes no other windows, as goesOnByItself_ was set only with none
    // open.
    if (goesOnByItself_) goOn();
    else closeUI();
}

namespace {

// Holds the timer of goToTheNext. The result window can't own it, since goOn closes that window
// before the wait begins.
struct NextConvoy : NewAtLogin {
    Scope waiting;
};

}

// A dead player must be revived first.
static void goToTheNext() {
    constexpr double betweenLooks = 0.5;
    if (EscortState::inConvoyOrGuard()) return;  // the window came late: he has set out again
    // Looks again every half second until he is alive. Each look starts with the check above, so
    // an escort begun in the meantime ends the waiting.
    if (sceneProxy().getPlayerIsDead()) timers().after(kept<NextConvoy>().waiting, betweenLooks, goToTheNext);
    else Convoy::goToAcceptDistination();
}

void ConvoyResultUI::goOn() {
    closeUI();
    // Takes a free function and not a lambda with this, because the window is already closed when
    // its turn comes.
    popUps().add({.kind = "convoy", .turn = Turn::pursuit, .show = goToTheNext});
}
