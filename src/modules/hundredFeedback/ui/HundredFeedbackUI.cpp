/*
 * Fills and drives two panels for a title pack sold for gold: a buying window with reward cells,
 * price and countdown, and a small pointer that hangs under a button of the main screen. In both,
 * build() wires effects and click handlers, while onShow() fills in what depends on current data.
 * The title's fight power comes from one helper and is written again when TitlePowerInit arrives.
 * Confirming a purchase just sends a request; showState() is what switches the window between
 * buyable, bought and over.
 */
#include "modules/hundredFeedback/ui/HundredFeedbackUI.h"

#include "core/dialogs/TipsUI.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Motions.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/funcOpen/FuncButtons.h"
#include "modules/item/Tips.h"
#include "modules/master/Master.h"
#include "modules/title/Title.h"
#include "modules/title/TitleInfo.h"
#include "protocol/HundredFeedbackProtocol.h"
#include "protocol/PlayerProtocol.h"

static constexpr float HUNDRED_FEEDBACK_ACTION_TIME_DELAY = 0.07f, HUNDRED_FEEDBACK_ACTION_TIME_FADE_TO = 0.25f;
static constexpr int placeOfTitle = 9;  // the cells appear one by one, the title ninth
static constexpr int titleEffect = 34090;
static constexpr int textAskToBuy = 89100;
static constexpr int secondsOfPointer = 15;

static std::int64_t powerOfTitle() { return titleInfo().getPowerInfo(HundredFeedbackInfo::titleId()); }

void HundredFeedbackUI::build() {
    constexpr int textSlogan = 130380, textBuyNow = 130381;
    createEffect(*titleBox, titleEffect, "light", Loop::yes)->setZOrder(-1);
    power_ = createFightEffectWithAdjustCenter(*fight);
    lblTitle->setString(lang(textSlogan));
    btnBuy->setString(lang(textBuyNow));
    btnBuy->onClick = [this] { buy(); };
    onTap(*titleBox, [] {
        // The pack is read at the tap and not when the window is built, so the tip follows the
        // current data. An empty pack opens no tip.
        Awards pack = HundredFeedbackInfo::pack();
        if (!pack.empty()) Item::showItemTipUI(pack.front().itemTId);
    });
}

static void appear(DisplayObject& node, int place) {
    // A fade left over from an earlier show would run against the new one.
    node.stopAllActions();
    actItemShowWithDelay_FadeTo(node, place, HUNDRED_FEEDBACK_ACTION_TIME_DELAY, HUNDRED_FEEDBACK_ACTION_TIME_FADE_TO);
}

void HundredFeedbackUI::onShow() {
    commonUI().refreshCoinBarUI(*this, {"gold", "bindGold"});
    listen<Event::TitlePowerInit>(&HundredFeedbackUI::showPower);
    Awards pack = HundredFeedbackInfo::pack();
    // The layout fixes the number of cells, so those beyond the pack are hidden. The index rises
    // only in the last statement: the first cell takes pack[0] but appears at place 1.
    for (std::size_t i = 0; ItemGrid * cell : cells()) {
        cell->setVisible(i < pack.size());
        if (i < pack.size()) cell->show(pack[i]);
        appear(*cell, int(++i));
    }
    Title::showPicture(*title, HundredFeedbackInfo::titleId());
    appear(*titleBox, placeOfTitle);
    price->setString(std::to_string(HundredFeedbackInfo::price()));
    showPower();
    showState();
}

void HundredFeedbackUI::onHide() { commonUI().removeCoinBarUI(*this); }

void HundredFeedbackUI::showPower() { power_.setString(powerOfTitle()); }

static bool isOver() { return rebate().end() <= gameClock().getServerTime(); }

void HundredFeedbackUI::showState() {
    constexpr int textOver = 71409;
    // The :: is needed because the new variable hides the function of the same name, even in its
    // own initializer.
    bool isBought = HundredFeedback::isBought(), isOver = ::isOver();
    btnBuy->setVisible(!isBought);
    bought->setVisible(isBought);
    time->setVisible(!isOver);
    // An offer that has ended unbought keeps its button, which then answers with the reason. No
    // countdown is started on this path, so the call from onEnd doesn't begin another one.
    if (isOver) return disable(*btnBuy, [] { refuse(textOver); });
    // Also undoes the disabling in buy(), for example when the window is shown again without a
    // purchase.
    enable(*btnBuy);
    countdown(*this, *time, rebate().end(), {.text = timeLeft, .onEnd = [this] { showState(); }});
}

void HundredFeedbackUI::buy() {
    showTopTips(scope(), {.text = lang(textAskToBuy, HundredFeedbackInfo::price()), .validWhileSame = [] {
        return HundredFeedback::isBought() || isOver();
    }, .title = lang(texts::hint), .confirm = [this] {
        // Gold is checked at the confirmation, since the amount can change while the tip is open.
        // Without enough of it nothing is sent and the button stays usable.
        if (!master().checkGold(HundredFeedbackInfo::price())) return;
        network().sendMsg(CS_GET_HUNDRED_FEEDBACK_AWARD{});
        // Keeps a second tap from sending another request before the answer to the first.
        disable(*btnBuy);
    }});
}

// The title is presented automatically, like every new title.
void HundredFeedbackUI::celebrate() {
    flyToBag(cells());
    showState();
}

void HundredFeedbackEnterUI::build() {
    createEffect(*award, titleEffect, "light", Loop::yes)->setZOrder(-1);
    power_ = createFightEffectWithAdjustCenter(*fight, 0.8f);
    close->adjustTouchBox(20);
    close->onClick = [this] { closeUI(); };
    onTap(*award, [this] {
        HundredFeedback::openHundredFeedbackUI();
        closeUI();
    });
}

void HundredFeedbackEnterUI::onShow() {
    Title::showPicture(*title, HundredFeedbackInfo::titleId());
    listen<Event::TitlePowerInit>(&HundredFeedbackEnterUI::showPower);
    showPower();
    // Placed at once, so that the pointer doesn't wait for the first tick of the timer at a wrong
    // position.
    place();
    every(0.1, [this] { place(); });  // the button can move with its row
    setCountdown(*this, secondsOfPointer, [this](int left) {
        if (left == 0) closeUI();
    });
}

void HundredFeedbackEnterUI::showPower() { power_.setString(powerOfTitle()); }

// Places the pointer below the offer's button, or below the button PAY if that is lower.
void HundredFeedbackEnterUI::place() {
    // Gives the button's lower right corner in the coordinates of the award's parent, which
    // setPosition() expects. Empty if the button is absent or hidden.
    auto cornerOf = [this](FUNCBTNDEFINE name) -> std::optional<Vec2> {
        Control* button = BattleUIInterface::getButton(name);
        if (!button || !button->isShown()) return {};
        return award->getParent()->convertToNodeSpace(button->convertToWorldSpace(button->rightBottomInner()));
    };
    std::optional<Vec2> corner = cornerOf(FUNCBTNDEFINE::HUNDREDFEEDBACK);
    // Without the offer's button the pointer stays where it was.
    if (!corner) return;
    // The smaller y is the lower one. Corners at 500 and 460 give 460, and an award 120 high is
    // then set at y 340. If PAY isn't shown, the offer's own corner is used twice.
    float top = std::min(corner->y, cornerOf(FUNCBTNDEFINE::PAY).value_or(*corner).y);
    award->setPosition(corner->x - award->getContentSize().width / 2, top - award->getContentSize().height);
}
