/*
 * Draws the experience dungeon's blocks and gifts from the shared expInfo(). onShow() asks the
 * server for whatever is absent and draws what is there; later events call refresh() or
 * showGifts() again. A negative wave leaves the cards undrawn, and an empty reward list leaves the
 * gifts as they were. The wave also decides which block can be fought, with 0 standing for all
 * passed. The preview bubble and the rules are separate from the lists they accompany, so scroll
 * events hide them and bring them back.
 */
#include "modules/dupPages/waves/DupExpUI.h"

#include "core/dialogs/InfoTipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/utils/SharedTexts.h"
#include "modules/dup/ui/AwardCells.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/settings/Settings.h"
#include "modules/vip/Vip.h"
#include "platform/base/Change.h"

static constexpr int textBestWave = 105170, textCurrentWave = 105171, textReset = 103171, textAllPassed = 50121001;
static constexpr int textHowToPlay = 70179, textExpRules = 105172;
static constexpr int vipForResets = 5, readyGiftEffect = 34070;

namespace {

struct ExpBlockCard : Bound {
    Child<Control> dupIcon{this, "dupIcon"}, btnChallenge{this, "btnChallenge"};
    Child<Image> picture{this, "dupIcon/bg"}, boss{this, "dupIcon/boss"};
    Child<DisplayObject> passed{this, "passed"};
    Child<Label> waveTitle{this, "waveTitle/waveTitle"};
};

struct GiftBox : Bound {
    Child<Control> tbg{this, "tbg"}, light{this, "tbg/light"};
    Child<Image> box{this, "tbg/box"};
    Child<DisplayObject> alreadyGet{this, "alreadyGet"}, probg{this, "probg"}, red{this, "red"};
    Child<Label> waveNum{this, "wave/waveNum"};

    // A gift that can be taken gets the red dot and a looping effect, a taken one its mark; one
    // not yet earned has a different box picture and no probg.
    void show(const ExpWaveAward& gift) {
        waveNum->setString(lang(DupText::passedWave, gift.wave));
        box->setSpriteFrameByName(gift.state == GuildDupAwardState::disenableGet ? "qk.btn.gift06" : "qk.btn.gift07");
        alreadyGet->setVisible(gift.state == GuildDupAwardState::alreadyGet);
        probg->setVisible(gift.state != GuildDupAwardState::disenableGet);
        red->setVisible(gift.state == GuildDupAwardState::enableGet);
        // Boxes are drawn again at each update. Without the clearing, effects would pile up, or
        // stay on a gift already taken.
        light->removeAllChildren();
        if (gift.state == GuildDupAwardState::enableGet)
            createEffect(*light, readyGiftEffect, "ready", Loop::yes)->setScale(0.6f);
    }
};

const ExpDupInfo& expInfo() { return dupInfo().expDupInfo; }

int currentExpBlock() {
    int blocks = int(conf::dup_exp().rows().size()), wave = expInfo().wave;
    // With five waves to a block, wave 5 gives (5 - 1) / 5 + 1 = 1 and wave 6 gives 2. Wave 0
    // selects the last block, so the strip rests at the end when all is passed.
    return wave == 0 ? blocks : (wave - 1) / DupDefine::wavesPerBlock + 1;
}

// A wave without a row in the table yields an empty list.
Awards giftOfWave(int wave) {
    const DupBlockRow* block = conf::dup_exp().find(wave);
    return block ? giftOf(*block) : Awards();
}

bool isStillToTake(const ExpWaveAward& gift) { return gift.state != GuildDupAwardState::alreadyGet; }

}

void DupExpUI::build() {
    paintBehind(*bg, "ui/qk/qkjpg/qk.jpg.jingyandup.jpg");
    int blocks = int(conf::dup_exp().rows().size());
    // No card exists yet after this; showBlocks() creates and draws them through jumpItem() once
    // the wave is known.
    dupPage_ =
        ExpDupPage::createPage(*dupList, blocks, [this](Control& card, int number) { updateExpItem(card, number); });
    dupPage_->on<Event::ScrollEvent>([this](const Event::ScrollEvent& scroll) {
        // mouseEndOrOut comes just before the strip slides, so the rules vanish in time. They
        // return at the end only if the first card is then current.
        if (scroll.etype == ScrollKind::mouseEndOrOut) rules->setVisible(false);
        if (scroll.etype == ScrollKind::end) showRules();
    });
    resetNotic->setString(lang(DupText::resetsDaily));
    awardTxt->setString(lang(DupText::firstPassAward));
    sweep->setString(lang(textReset));
    sweep->onClick = Dup::getExtAdvanceTimes;
    rulesHeading->setString(lang(textHowToPlay));
    rulesText->setString(lang(textExpRules));
    help->onClick = [this] { showHelp(lang(textHowToPlay), lang(textExpRules), help.get()); };

    awardList->setDirectionHorizontal();
    awardList->setItemInterval(0);
    awardList->on<Event::ScrollEvent>([this](const Event::ScrollEvent& scroll) {
        // The bubble belongs to the panel and wouldn't move along with the list, so it is hidden
        // during scrolling and placed anew at the end.
        if (scroll.etype == ScrollKind::end) showPreview();
        else if (scroll.etype != ScrollKind::mouseEndOrOut) hidePreview();
    });
}

void DupExpUI::onShow() {
    // No gift has position 0, so the first showGifts() after opening scrolls to the next gift.
    scrolledTo_ = 0;
    showReset();
    listen<Event::VipStateChange>(&DupExpUI::showReset);
    listen<Event::RefreshDupExpTime>(&DupExpUI::refresh);
    listen<Event::ExpDupReward, Event::OperateActivityDoubleUpdate>(&DupExpUI::showGifts);
    listen(&DupExpUI::onGiftTaken);
    // A negative wave means that the server's answer hasn't arrived; refresh() below copes with
    // that.
    if (expInfo().wave < 0) network().sendMsg(CS_DUP_EXP_INFO{});
    if (expInfo().rewardList.empty()) network().sendMsg(CS_DUP_EXP_AWARD_INFO{DupDefine::EXP_DUP_ID});
    refresh();
    checkGuides();
}

void DupExpUI::showReset() { sweep->setVisible(master().attributes().vip >= vipForResets); }

void DupExpUI::refresh() {
    showGifts();
    showBlocks();
    int wave = expInfo().wave;
    historyMission->setString(lang(textBestWave, expInfo().historyMaxDupNo));
    // The label is blank while the wave is unknown, since 0 already has the meaning that all is
    // passed.
    currentMission->setString(wave < 0 ? "" : wave == 0 ? lang(textAllPassed) : lang(textCurrentWave, wave));
    // until tomorrow, only gifts put a red dot on this tab
    Settings::setSettings(SETTINGS_ID_DUP_EXP, gameClock().getServerTime().seconds);
}

// ---- the blocks

void DupExpUI::showBlocks() {
    if (expInfo().wave < 0) return;
    // Also redraws the cards, so a changed wave shows even when the block stays the same.
    dupPage_->jumpItem(currentExpBlock());
    showRules();
}

// The rules fill the free space at the left of the first card.
void DupExpUI::showRules() { rules->setVisible(dupPage_->isLeft()); }

void DupExpUI::updateExpItem(Control& node, int number) {
    ExpBlockCard& card = rowOf<ExpBlockCard>(node);
    // Cards count from 1, rows from 0. A row's number is the last wave of its block.
    int lastWave = conf::dup_exp().rows()[std::size_t(number - 1)].no;
    bool isCurrent = number == currentExpBlock();
    bool isPassed = number < currentExpBlock() || expInfo().wave == 0;
    // When all is passed, the last block is both current and passed; it keeps the yellow title but
    // can't be fought.
    bool canFight = isCurrent && !isPassed;

    card.picture->setTextureAsync("ui/icon/dup/exp/" + std::to_string(lastWave) + ".jpg");
    card.boss->setTextureAsync(portraitOfBlock(conf::dup_exp().at(lastWave)));
    setGrey(*card.dupIcon, !canFight);
    // A block ending at wave 10 is titled 6 to 10.
    card.waveTitle->setString(lang(DupText::wavesFromTo, lastWave - DupDefine::wavesPerBlock + 1, lastWave));
    card.waveTitle->setFontColor(isCurrent ? dupYellow : Color::WHITE);
    card.passed->setVisible(isPassed);
    card.passed->setRotation(-20);
    card.btnChallenge->setVisible(canFight);
    showFightLight(*card.btnChallenge, canFight);
    // Cards are reused for other blocks, so the handler has to be set at every drawing, with this
    // block's state copied into it.
    onTap(node, [canFight, isPassed] {
        if (canFight) Dup::RequsetJoinDup(DupDefine::EXP_DUP_ID);
        else refuse(isPassed ? DupText::alreadyPassed : DupText::passEarlierFirst);
    });
}

void DupExpUI::checkGuides() {
    // takePoolGuiding() is called right now, as the capture is made; only the guide itself waits
    // half a second.
    after(0.5, [this, isSentBySwordPool = takePoolGuiding(GUIDE_ID::DUP_EXP_GUIDE, 2)] {
        // The first card is absent when the current block is too far along, or when no wave has
        // arrived; then there is no guide.
        Control* first = dupPage_->getItem(1);
        if (!first) return;
        Control& marker = *rowOf<ExpBlockCard>(*first).btnChallenge;
        first->setZOrder(1);
        guide::showStep(GUIDE_ID::DUP_EXP_GUIDE, 2, marker, {.pressed = first});
        if (isSentBySwordPool)
            GuideInterface::createGuideArrow(marker, lang(DupText::tapToFight), GUIDE_ARROW_DIR::LEFT, {},
                                             {.pressed = first});
    });
}

// ---- the gifts

void DupExpUI::showGifts() {
    if (expInfo().rewardList.empty()) return;  // keeps the old list until the new one arrives
    gifts_ = expInfo().rewardList;
    // The searches for the next gift take the first untaken entry, which is the lowest wave only
    // in a sorted list.
    std::ranges::sort(gifts_, {}, &ExpWaveAward::wave);
    awardList->setItemNum(int(gifts_.size()));
    for (std::size_t i = 0; i < gifts_.size(); ++i) {
        GiftBox& box = rowOf<GiftBox>(*awardList->getItems()[i]);
        box.show(gifts_[i]);
        // The gift is copied into the handler, because the next update replaces gifts_.
        onTap(*box.tbg, [this, gift = gifts_[i], &box] { onGiftTapped(gift, *box.tbg); });
    }
    auto next = std::ranges::find_if(gifts_, isStillToTake);
    // Positions count from 1: with the first two gifts taken, it scrolls to 3. With all taken, it
    // goes back to 1.
    int toShow = next == gifts_.end() ? 1 : int(next - gifts_.begin()) + 1;
    if (changeTo(scrolledTo_, toShow)) awardList->jumpToItemOffsetTop(toShow);
    hidePreview();
    // showPreview() measures where the box stands, so it waits until after the list was filled and
    // moved.
    after(0.5, [this] { showPreview(); });
}

void DupExpUI::onGiftTapped(const ExpWaveAward& gift, DisplayObject& box) {
    if (gift.state == GuildDupAwardState::enableGet) {
        // Nothing changes here yet; the awards are shown by onGiftTaken() when the success event
        // comes.
        network().sendMsg(CS_DUP_EXP_GET_AWARD{DupDefine::EXP_DUP_ID, gift.wave});
    } else if (gift.state == GuildDupAwardState::alreadyGet) {
        refuse(DupText::alreadyTaken);
    } else if (conf::dup_exp().find(gift.wave) && previewedWave_ != gift.wave) {
        uiManager().openUI(Screen::DupRewardTipsUI, {.awards = giftOfWave(gift.wave), .anchor = &box});
    }
}

void DupExpUI::onGiftTaken(const Event::GetExpAwardSuccess& taken) {
    Dup::ShowExpRedDoc();
    if (conf::dup_exp().find(taken.data))
        showAwards({.awards = giftOfWave(taken.data), .title = lang(texts::congratulations)});
    showGifts();
}

// Shows the awards of the next gift above its box, if the box is in view.
void DupExpUI::showPreview() {
    hidePreview();
    auto next = std::ranges::find_if(gifts_, isStillToTake);
    if (next == gifts_.end() || !conf::dup_exp().find(next->wave)) return;
    // The list's items stand in the order of gifts_, so the index fits both.
    Control& box = *rowOf<GiftBox>(*awardList->getItems()[std::size_t(next - gifts_.begin())]).tbg;
    // The box's top goes through world coordinates into the panel's, in which the bubble is
    // placed.
    Vec2 top = convertToNodeSpace(box.convertToWorldSpace(box.topInner()));
    // Tests a point one unit inside the box rather than one on its edge.
    if (!awardList->getBoundingBox().contains(top - Vec2{0, 1})) return;
    // Anchored at the middle of its lower edge, the bubble extends upwards from the box.
    goods->setAnchorPoint({0.5f, 0});
    goods->setPosition(top);
    goods->setVisible(true);
    showAwardCells(*grid, "grid", giftOfWave(next->wave));
    previewedWave_ = next->wave;
}

void DupExpUI::hidePreview() {
    goods->setVisible(false);
    previewedWave_ = 0;
}
