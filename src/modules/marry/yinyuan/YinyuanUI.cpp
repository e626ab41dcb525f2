/*
 * Draws the ring, the bond and the dungeon as cards with the same parts, and sends the player's
 * wish to buy, upgrade or enter. A refresh reads YinyuanInfo and the player's attributes anew and
 * gives the ring's and the bond's buttons the action that fits their state. A tap on upgrade
 * changes nothing here: the server's answer updates YinyuanInfo, and the event that follows it
 * causes the next refresh.
 */
#include "modules/marry/yinyuan/YinyuanUI.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/ui/RichText.h"
#include "core/ui/Rt.h"
#include "modules/dup/Dup.h"
#include "modules/dup/DupDefine.h"
#include "modules/friend/FriendInterface.h"
#include "modules/funcOpen/Gate.h"
#include "modules/marry/Marry.h"
#include "modules/marry/yinyuan/YinyuanInterface.h"
#include "modules/master/Master.h"
#include "modules/presentFlower/PresentFlowerInterface.h"
#include "modules/shop/Shop.h"

static constexpr int textAtLevel = 50141004, textPowerNow = 50141005, textPowerNext = 50141006, textAtTop = 50141007;
static constexpr int textRaise = 50141008, textBuyOne = 50141009, textSendFlowers = 50141010, textCloseness = 50141011;
static constexpr int textRunsLeft = 50141012, textMateIs = 50141013, textNoRingYet = 50141014;
static constexpr int textNoMateYet = 50141015;

// A card for the ring, the bond or the dungeon.
struct YinyuanCard : Bound {
    Child<Label> level{this, "level"}, now{this, "now"}, next{this, "next"};
    Child<RichText> need{this, "need"};
    Child<Button> button{this, "button"};

    // Shows what ring and bond have in common. Below the top, the caller still has to set the text
    // of the need and the button's action, because a card is reused from one refresh to the next.
    void showGrowth(int reached, std::int64_t fight, std::int64_t nextFight, bool isAtTop) {
        level->setString(lang(textAtLevel, reached));
        now->setString(lang(textPowerNow, fight));
        next->setString(isAtTop ? lang(textAtTop) : lang(textPowerNext, nextFight));
        need->setVisible(!isAtTop);
        button->setVisible(!isAtTop);
    }
    void offer(int caption, Call<void()> run) {
        // Needed because showGrowth() may just have hidden the button, as it does for a cost of 0.
        button->setVisible(true);
        button->setString(lang(caption));
        button->onClick = std::move(run);
    }
};

static void showRingCard(YinyuanCard& card) {
    RingData ring = yinyuanInfo().getRingData();
    // By the server's formula the cost is 0 at the top level, but also 200 * 0 = 0 at level 0. The
    // branch for level 0 therefore replaces the text for the top, and offer() brings the button
    // back.
    card.showGrowth(ring._lv, ring.fight, ring.nextFight, ring.cost == 0);
    setTapTarget(*card.button, ring._lv);  // a second tap mustn't buy the next level, which costs more
    if (ring._lv == 0) {
        card.next->setString(lang(textNoRingYet));
        card.offer(textBuyOne, [] { Shop::quickBuy(MarryDefine::MARRY_NO_WEDDING_RING_ID); });
    } else if (ring.cost > 0) {
        card.need->setString(rt::price("bindGold", ring.cost));
        // The purse is checked against the price that the card showed. The message carries no
        // price, since the server works it out from its own level.
        card.offer(textRaise, [cost = ring.cost] {
            if (pay::checkOrSay("bindGold", cost)) network().sendMsg(CS_RING_LVUP{});
        });
    }
}

static void showKnotCard(YinyuanCard& card) {
    const KnotData& knot = yinyuanInfo().knot;
    card.showGrowth(knot.level, knot.fight, knot.nextFight, knot.neededIntimacy == 0);
    setTapTarget(*card.button, knot.level);
    // At the top, showGrowth() has already hidden the need and the button.
    if (knot.neededIntimacy == 0) return;

    card.need->setString(richLang(textCloseness, rt::need(YinyuanInterface::intimacyWithMate(), knot.neededIntimacy)));
    // One button serves two purposes. If the next level needs 400, it opens the flowers at an
    // intimacy of 399 and raises the bond at 400.
    if (YinyuanInterface::canUpgradeKnot()) {
        card.offer(textRaise, [] { network().sendMsg(CS_YINYUAN_UPGRADE{}); });
    } else {
        card.offer(textSendFlowers,
                   [] { PresentFlowerInterface::openPresentFlowerUI(master().attributes().mateRoleId); });
    }
}

void YinyuanRingUI::onShow() {
    // The first drawing has to be asked for, since the listeners below run only at later changes.
    refresh();
    listen<Event::YinyuanRedRefresh, Event::PurseRefresh>(&YinyuanRingUI::refresh);
}

void YinyuanRingUI::refresh() { showRingCard(rowOf<YinyuanCard>(*getChild("ring"))); }

static void enterDungeon() { Dup::RequsetJoinDup(DupDefine::MARRY_DUP_ID); }

void YinyuanUI::build() {
    couple->onClick = [] { Marry::openMarryMainUI("result"); };
    rowOf<YinyuanCard>(*getChild("dup")).button->onClick = enterDungeon;
}

void YinyuanUI::onShow() {
    refresh();
    // The friend events matter because the bond's card shows the intimacy, which comes from the
    // friend's entry and not from YinyuanInfo.
    listen<Event::YinyuanRedRefresh, Event::PurseRefresh, Event::FriendListInit, Event::FriendDataChange>(
        &YinyuanUI::refresh);
    listen<Event::MateChange>([this](const Event::MateChange&) {
        // Only a MateChange that leaves the player without a mate closes the panel.
        if (!Marry::hasMate()) closeUI();
    });
}

void YinyuanUI::refresh() {
    const std::string& mateName = master().attributes().mateName;
    mate->setString(mateName.empty() ? lang(textNoMateYet) : lang(textMateIs, mateName));
    showRingCard(rowOf<YinyuanCard>(*getChild("ring")));
    showKnotCard(rowOf<YinyuanCard>(*getChild("knot")));
    YinyuanCard& dungeon = rowOf<YinyuanCard>(*getChild("dup"));
    dungeon.need->setString(richLang(textRunsLeft, yinyuanInfo().dupLeftTimes));
    // Runs alone aren't enough: a player with 2 runs left but no mate gets the disabled button.
    if (Marry::hasMate() && yinyuanInfo().dupLeftTimes > 0) enable(*dungeon.button);
    else disable(*dungeon.button, enterDungeon);  // tells the player why he can't enter
}
