/*
 * Runs the card game after a won advance dungeon as a chain of timed steps: deal face up, turn
 * over, shuffle, wait for a pick, reveal, open the summary. showStars must run before deal,
 * because the card art depends on stars_. The choice doesn't change the award: pick swaps award
 * indices until the chosen card holds granted_. acceptsPick_ is true only from the end of the
 * shuffle to the first pick, which comes from a tap or from the countdown.
 */
#include "modules/dupPages/advance/DupAdvanceCardUI.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/SystemEvents.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "modules/dup/ui/AwardCells.h"

static constexpr int textPickWithin = 111263, textCardBack = 111264;
static constexpr int pickedCardEffect = 71044, secondsToPick = 10;
static constexpr float cardGap = 50, starScale = 0.8f;

// Seconds. A card appears dealSeconds after the one before it.
static constexpr float dealSeconds = 0.3f, flipSeconds = 0.3f, shuffleMove = 0.3f, shuffleRest = 0.3f;
static constexpr double faceUpFor = 1, faceDownFor = 1, pickedAloneFor = 1, allShownFor = 1.5;

namespace {

struct CardArt {
    const char *back, *front;
};
constexpr CardArt ADVANCE_CARD_RES[] = {  // for one, two and three stars
    {"qk.img.card3", "qk.img.card6"},
    {"qk.img.card2", "qk.img.card5"},
    {"qk.img.card1", "qk.img.card4"}};

// The state of one card on the table. awardIndex points into flop_.cardAwardList; deal gives each
// card a different one.
struct AwardCard : Bound {
    Child<Image> imgCardBg{this, "imgCardBg"}, emblem{this, "emblem"};
    Child<Control> effect{this, "effect"};
    Child<ItemGrid> icon{this, "icon"};
    Child<Label> lblTip{this, "lblTip"};
    std::size_t awardIndex = 0;
    bool isFront = true, isPicked = false;
};

}

void DupAdvanceCardUI::onShow(const SC_DUP_FLOP& flop) {
    flop_ = flop;
    acceptsPick_ = false;
    rtDes->setVisible(false);
    listen<Event::Disconnect>([this](auto&) { closeUI(); });  // the awards are shown after the next login
    // deal needs at least one award, since it reads order.front().
    if (flop.cardAwardList.empty()) return jumpToSummary();
    showStars();
    deal();
    playOpening();
}

void DupAdvanceCardUI::showStars() {
    const std::vector<DupStar>& summary = flop_.dupSummary;
    const DupRow* row = conf::duplicate().find(flop_.dupId);
    stars_ = int(std::ranges::count_if(summary, [](const DupStar& one) { return one.star != 0; }));
    // Goes on until the title has no child with the next number. Lines beyond the summary are
    // hidden, and so are all of them if the dungeon has no config row.
    for (std::size_t i = 0; auto line = title->getChild<Control>("star" + std::to_string(i + 1)); ++i) {
        line->setVisible(row && i < summary.size());
        if (!line->isVisible()) continue;
        DisplayObject& star = *line->getChild("imgStar");
        bool isMet = summary[i].star != 0;
        line->getChild<Label>("rtDes")->setString(starText(summary[i], *row));
        setGrey(star, !isMet);
        // A met star shrinks from 10 to 0.8; an unmet one starts at 0.8 and so keeps its size.
        star.setScale(isMet ? 10 : starScale);
        star.runAction(engine::scaleTo(0.5f, starScale));
        actItemShowWithDelay_FadeTo(*line, int(i), 0.3f, 0.3f);
    }
}

void DupAdvanceCardUI::deal() {
    const Awards& awards = flop_.cardAwardList;
    auto granted =
        std::ranges::find(awards, flop_.awardList.empty() ? 0 : flop_.awardList.front().itemTId, &Award::itemTId);
    int count = int(awards.size());
    std::vector<int> order = Math::RandFetch(count, count);
    // The numbers in order count from 1, hence the - 1. If the granted item isn't among the cards,
    // a random award of the list takes its place.
    granted_ = granted == awards.end() ? std::size_t(order.front() - 1) : std::size_t(granted - awards.begin());

    table->removeAllChildren();
    cards_.clear();
    float spacing = cardTemplate->getContentSize().width + cardGap;
    for (int i = 0; i < count; ++i) {
        Control& card = *table->add(copyOf(*cardTemplate, "dupAdvanceCardName" + std::to_string(i + 1)));
        cards_.push_back(&card);
        card.setAnchorPoint({0.5f, 0.5f});
        // The second card lies in the middle: three cards get the offsets -spacing, 0 and spacing.
        card.setPosition(table->centerInner() + Vec2{float(i - 1) * spacing, 0});
        rowOf<AwardCard>(card).awardIndex = std::size_t(order[std::size_t(i)] - 1);
        paintCard(card);
        onTap(card, [this, &card] { pick(card); });
        actItemShowWithDelay_FadeTo(card, i, dealSeconds, dealSeconds);
    }
}

void DupAdvanceCardUI::paintCard(DisplayObject& node) {
    AwardCard& card = rowOf<AwardCard>(node);
    const Award& award = flop_.cardAwardList[card.awardIndex];
    const ItemRow* item = conf::item_data().find(award.itemTId);
    // No star at all uses the art for one star, and more than three the art for three.
    const CardArt& art = ADVANCE_CARD_RES[std::clamp(stars_, 1, 3) - 1];
    card.imgCardBg->setSpriteFrameByName(card.isFront ? art.front : art.back);
    card.emblem->setVisible(!card.isFront);
    card.icon->setVisible(card.isFront);
    card.icon->show(award);
    card.lblTip->setString(!card.isFront ? lang(textCardBack) : item ? item->name : "");
    card.lblTip->setFontColor(card.isFront && item ? qualityOf(item->defaultcolor).color : Color::WHITE);
    // pick sets isPicked before it turns the card, so the effect appears with that repaint.
    if (card.isPicked) createEffect(*card.effect, pickedCardEffect, "effectName71044", Loop::yes);
}

void DupAdvanceCardUI::turnOver(const Cards& cards) {
    showCardFlipXAct(cards, flipSeconds, [this](DisplayObject& card) {
        rowOf<AwardCard>(card).isFront ^= true;
        // Looks the award up again, so an index swapped by pick shows from this repaint on.
        paintCard(card);
    });
}

void DupAdvanceCardUI::playOpening() {
    // With three cards: turned over at 3 * 0.3 + 1 = 1.9 s, shuffled at 3.2 s, open to picks at
    // 4.2 s.
    double turned = double(cards_.size()) * dealSeconds + faceUpFor;
    double shuffled = turned + flipSeconds + faceDownFor;
    after(turned, [this] { turnOver(cards_); });
    after(shuffled, [this] { showRandomReshuffleAct2(cards_, shuffleMove, shuffleRest); });
    after(shuffled + 2 * shuffleMove + shuffleRest + 0.1, [this] {
        acceptsPick_ = true;
        rtDes->setVisible(true);
        setCountdown(*this, secondsToPick, [this](int left) { onCountdown(left); });
    });
}

void DupAdvanceCardUI::onCountdown(int secondsLeft) {
    // A tick that comes after the pick must neither rewrite the text nor pick a second card.
    if (!acceptsPick_) return;
    rtDes->setString(lang(textPickWithin, stars_, secondsLeft));
    // Time is up: a random card is picked for the player.
    if (secondsLeft == 0) pick(*cards_[std::size_t(dice().between(0, int(cards_.size()) - 1))]);
}

void DupAdvanceCardUI::pick(DisplayObject& node) {
    if (!acceptsPick_) return;
    // Cleared first, so a second tap can't start another reveal.
    acceptsPick_ = false;
    rtDes->setVisible(false);
    AwardCard& picked = rowOf<AwardCard>(node);
    picked.isPicked = true;
    Cards others;
    for (const Ref<DisplayObject>& other : cards_) {
        if (other.get() == &node) continue;
        others.push_back(other);
        AwardCard& card = rowOf<AwardCard>(*other);
        // The other card takes over the picked one's award, so the table still shows each award
        // once. If the picked card already holds granted_, no other card matches and nothing is
        // swapped.
        if (card.awardIndex == granted_) std::swap(card.awardIndex, picked.awardIndex);
    }
    audioEngineManager().playEffect(Sound::OBTAIN);
    turnOver({&node});
    // With a single card there are no others to wait for, and the summary comes after 1.5 s
    // instead of 2.5 s.
    double othersAt = others.empty() ? 0 : pickedAloneFor;
    after(othersAt, [this, others] { turnOver(others); });
    after(othersAt + allShownFor, [this] { jumpToSummary(); });
}

void DupAdvanceCardUI::jumpToSummary() {
    AdvanceResult result = dupInfo().advanceResultInfo;
    // The stored result may belong to another dungeon; then one is built from this flop's own
    // awards.
    if (result.dupId != flop_.dupId) result = {Dup::getDupType(flop_.dupId), flop_.dupId, {{flop_.awardList}}};
    closeUI();
    Dup::showDupSuccessUI({DupResult::Mode::fight, result.dupType, result.dupId, result.award});
}
