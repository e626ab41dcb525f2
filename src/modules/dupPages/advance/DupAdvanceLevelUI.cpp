/*
 * Shows the difficulties of one kind as a row of cards and joins the dungeon of the selected one.
 * showDifficulties copies the kind's dungeons to dups_, builds a card for each in the same order
 * and selects one. selected_ changes at once, while centre_ is the position on screen and catches
 * up: follow moves it with the finger, scrollEnd animates it, and both go through placeCards. With
 * an empty dups_, selected_ is still 1, so code that indexes dups_ by it must check for that
 * first.
 */
#include "modules/dupPages/advance/DupAdvanceLevelUI.h"

#include "core/base/TapMeaning.h"
#include "core/dialogs/Offline.h"
#include "core/dialogs/TipsUI.h"
#include "core/utils/SharedTexts.h"
#include "modules/dupPages/advance/DifficultyCard.h"
#include "modules/master/PlayerDataUpdate.h"

static constexpr int textFirstIsFree = 130403, textChooseOne = 111259, textNeedsLevel = 111258;
static constexpr int textNoAttemptLeft = 111268, textPassThatFirst = 111267;
static constexpr float cardSpacing = 312, minDrag = 8;
static constexpr float smallerPerCard = 0.25f, fainterPerCard = 0.5f;  // per card of distance from the middle

// Hides the window without closing it, so that onHide can bring it back. Does nothing if it isn't
// open.
static void showDungeonWindow(bool shown) {
    if (Panel* window = uiManager().getOpenedUI(Screen::DupUI)) window->setVisible(shown);
}

void DupAdvanceLevelUI::onPanelOpen() {
    bg->setContentSize(getContentSize());
    bg->setPosition({0, 0});
    paintBehind(*bg, "ui/qk/qkjpg/qk.jpg.nanduxuanze.jpg");
}

void DupAdvanceLevelUI::build() {
    rtDes->setString(lang(Advance::textResetTip));
    lblDes->setString(lang(Advance::textAttemptsLeft));
    lblFirstTip->setString(lang(textFirstIsFree));
    btnColse->onClick = [this] { goBack(); };
    btnFight->onClick = [this] { onBtnFight(); };
    btnHelp->onClick = [this] { Advance::showRules(*btnHelp); };
    btnAdd->onClick = Dup::getExtAdvanceTimesSB;
    btnArrowLeft->onClick = [this] { scrollEnd(selected_ - 1); };
    btnArrowRight->onClick = [this] { scrollEnd(selected_ + 1); };
    btnArrowLeft->adjustTouchBox(30, 30, 10);
    btnArrowRight->adjustTouchBox(10, 30, 30);
    tbList->on<Event::TouchEvent>([this](const Event::TouchEvent& event) { onListTouch(event.touch); });
}

void DupAdvanceLevelUI::onShow(DupType kind) {
    showDungeonWindow(false);
    imgTitle->setSpriteFrameByName(Advance::artOfKind(kind, DupType::ADVANCEzhanji).levelTitle);
    showDifficulties(kind);
    listen<Event::AdvanceDupRefresh>([this, kind](auto&) { showDifficulties(kind); });
    listen<Event::DupAdvanceRefreshTime>(&DupAdvanceLevelUI::refreshBottom);
    listen<Event::PlayerDataUpdate>([this](auto& news) {
        if (!news.changed(&PlayerData::level) && !news.changed(&PlayerData::fight)) return;
        showCards();
        // A drag is left alone, as its own end calls scrollEnd.
        if (!isDragging()) scrollEnd(selected_);  // shows btnFight if the level is now high enough
    });
    after(0.2, [this] { guide::showStep(GUIDE_ID::DUP_ADVANCE_GUIDE, 3, *btnFight); });
}

void DupAdvanceLevelUI::showDifficulties(DupType kind) {
    dups_.clear();
    for (const std::vector<AdvanceDup>& group : dupInfo().advanceDupInfoList) {
        // A group's first dungeon tells its kind, so a group must not be empty. If no group
        // matches, dups_ stays empty.
        if (Advance::rowOfDup(group.front()).type == kind) dups_ = group;
    }
    makeCards();
    // Starts at the first card, so the window opens with a scroll to the selected one.
    placeCards(1);
    scrollEnd(defaultSelection());
    // Needs the selected_ that scrollEnd has just set. With card 1 there is no way to scroll, so
    // the button is there at once; otherwise it appears on arrival.
    btnFight->setVisible(selected_ == 1);
    refreshBottom();
}

void DupAdvanceLevelUI::onHide() {
    drag_.end();
    showDungeonWindow(true);
}

void DupAdvanceLevelUI::goBack() {
    closeUI();
    // If the dungeon window isn't there to return to, it is opened now.
    if (!uiManager().isUIOpened(Screen::DupUI)) Dup::ShowDupByType(DupType::ADVANCE);
}

void DupAdvanceLevelUI::makeCards() {
    tbList->removeAllChildren();
    cards_.clear();
    for (int number = 1; number <= std::ssize(dups_); ++number) {
        Control& card = *cards_.emplace_back(tbList->add(copyOf(*item, "item" + std::to_string(number))));
        DifficultyCard& face = rowOf<DifficultyCard>(card);
        // No card counts as chosen during a drag, so a moving finger neither joins a dungeon nor
        // opens an award's tip.
        face.isChosen = [this, number] { return number == selected_ && !isDragging(); };
        card.setAnchorPoint({0.5f, 0.5f});
        // Lets the opacity set by placeCards reach the pictures and labels inside the card.
        card.setCascadeOpacityEnabled(true);
        onTap(*face.top, [this, &face] {
            if (face.isChosen()) onBtnFight();
        });
        onTap(card, [this, number] {
            if (number != selected_ && !isDragging()) scrollEnd(number);
        });
    }
    showCards();
}

void DupAdvanceLevelUI::showCards() {
    // cards_[i] shows dups_[i], so makeCards must run whenever dups_ gets another length.
    for (std::size_t i = 0; i < cards_.size(); ++i) rowOf<DifficultyCard>(*cards_[i]).show(dups_[i]);
}

// The first dungeon not passed yet, if the player is strong enough for it; else the last one passed.
int DupAdvanceLevelUI::defaultSelection() const {
    auto open = std::ranges::find(dups_, 0, &AdvanceDup::starLevel);
    // Cards count from 1, so the number of passed dungeons is also the number of the last passed
    // card. With stars 3, 2, 0, 0 this is 2, and the result is 3 or 2. If none is passed and the
    // first is too hard, the result is 0, which scrollEnd raises to 1.
    int passed = int(open - dups_.begin());
    if (open == dups_.end()) return passed;
    const DupRow& row = Advance::rowOfDup(*open);
    return hasLevelFor(row) && hasPower(row.recommend_fighting) ? passed + 1 : passed;
}

void DupAdvanceLevelUI::refreshBottom() {
    // For an unpassed dungeon the tip replaces the counter; onBtnFight likewise asks for attempts
    // only if the dungeon is passed.
    bool isFree = !dups_.empty() && dups_[std::size_t(selected_ - 1)].starLevel == 0;
    Advance::showAttempts(*lblTimes);
    times->setVisible(!isFree);
    lblFirstTip->setVisible(isFree);
}

void DupAdvanceLevelUI::onBtnFight() {
    if (dups_.empty()) return refuse(textChooseOne);
    const AdvanceDup& dup = dups_[std::size_t(selected_ - 1)];
    const AdvanceDup* easier = selected_ > 1 ? &dups_[std::size_t(selected_ - 2)] : nullptr;
    const DupRow& row = Advance::rowOfDup(dup);
    if (!hasLevelFor(row)) return refuse(textNeedsLevel, row.enter_lev);
    if (dup.starLevel != 0 && dupInfo().advanceTimes == 0) {
        // The price is confirmed in a second dialog.
        return showTips(scope(), {.text = lang(textNoAttemptLeft), .validWhileSame = [] {
            return dupInfo().advanceTimes;
        }, .confirm = Dup::getExtAdvanceTimesSB, .onlyConfirm = true});
    }
    if (easier && easier->starLevel == 0) return refuse(textPassThatFirst, Advance::rowOfDup(*easier).name);
    if (sayIfOffline() || !Dup::CheckEnableEnterDup()) return;  // this window stays open
    Advance::join(dup.dupId);
    closeUI();
    if (uiManager().isUIOpened(Screen::DupUI)) uiManager().closeUI(Screen::DupUI);
}

// ---- the cards' movement

void DupAdvanceLevelUI::onListTouch(const TouchRecord& touch) {
    if (touch.etype == TouchPhase::began) {
        // Taken from where the cards are now, even in the middle of a scroll, so the drag
        // continues from there.
        centreBefore_ = centre_;
        hasMoved_ = false;
        drag_.begin(*this, touch.id, touch.p, [this](Vec2 at) { follow(at.x - drag_.start().x); });
    }
    bool hasEnded = touch.etype == TouchPhase::ended || touch.etype == TouchPhase::out;
    if (!hasEnded || !drag_.active()) return;
    // Takes in the finger's last position before the drag ends.
    follow(touch.p.x - drag_.start().x);
    drag_.end();
    // Rounds to the nearest card, a half going down: 2.5 gives 2 and 2.6 gives 3.
    if (hasMoved_) scrollEnd(int(std::ceil(centre_ - 0.5f)));
}

void DupAdvanceLevelUI::follow(float pulled) {
    // Stays true until the next touch, so the cards keep following a finger that comes back to its
    // start.
    hasMoved_ |= std::abs(pulled) > minDrag;
    if (!hasMoved_) return;
    // A scroll still running would move the cards against the finger.
    tbList->stopAllActions();
    btnFight->setVisible(false);
    // Pulling to the right lowers the centre: 156 is half a card. The ends can be pulled a little
    // too far: with 5 cards, 5.6 rounds to 6, and scrollEnd brings it back to 5.
    placeCards(std::clamp(centreBefore_ - pulled / cardSpacing, 0.6f, float(cards_.size()) + 0.6f));
}

void DupAdvanceLevelUI::scrollEnd(int number, float seconds) {
    using namespace engine;
    // The max comes last, so an empty list gives 1; std::clamp would not allow an upper limit of
    // 0.
    selected_ = std::max(1, std::min(number, int(cards_.size())));
    // Hurried taps that should move a card to the middle must not enter its dungeon once it is there.
    for (std::size_t i = 0; i < cards_.size(); ++i) setTapTarget(*cards_[i], int(i) + 1 == selected_);
    btnArrowLeft->setVisible(selected_ > 1);
    btnArrowRight->setVisible(selected_ < std::ssize(cards_));
    // Begins at centre_, so a new scroll takes over wherever the last one had got to.
    auto move = progress(seconds, centre_, float(selected_), [this](float centre) { placeCards(centre); });
    // Only a drag hides btnFight. Otherwise it stays, and if the level is too low, a tap says which is needed.
    auto arrive = call([this] {
        if (!dups_.empty() && hasLevelFor(Advance::rowOfDup(dups_[std::size_t(selected_ - 1)])))
            btnFight->setVisible(true);
        refreshBottom();
    });
    // Otherwise two scrolls would move the cards at once, and the older one's arrival could show
    // btnFight too early.
    tbList->stopAllActions();
    tbList->runAction(sequence(eased(Ease::quadOut, move), arrive));
}

void DupAdvanceLevelUI::placeCards(float centre) {
    centre_ = centre;
    for (std::size_t i = 0; i < cards_.size(); ++i) {
        // A card next to the middle is 312 away, at scale 0.75 and opacity 127. Two places away
        // the opacity reaches 0 and the card is hidden.
        float away = float(i + 1) - centre, opacity = 1 - fainterPerCard * std::abs(away);
        cards_[i]->setPosition(tbList->centerInner() + Vec2{away * cardSpacing, 0});
        cards_[i]->setScale(std::max(0.f, 1 - smallerPerCard * std::abs(away)));
        cards_[i]->setOpacity(int(255 * std::max(0.f, opacity)));
        cards_[i]->setVisible(opacity > 0);
    }
}
