/*
 * Fills the panels around a duel: the honour table by rank band, the digits counted down before
 * the start, the banner at the end and the result screen with both duelists. Fixed texts and the
 * honour table are set in build, while onShow fills in what depends on the duel. The countdown and
 * the banner close themselves through timers. The result screen leaves through one function,
 * shared by its button and its timer.
 */
#include "modules/arena/ui/ArenaDuelScreens.h"

#include "config/ArenaRow.h"
#include "core/managers/AudioEngineManager.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/ui/Sprite.h"
#include "modules/arena/ArenaDefine.h"
#include "modules/master/Master.h"
#include "qkgame/view/FigurePortrait.h"

static constexpr int textAward = 130001;

void ArenaAwardUI::build() {
    constexpr int textFrom = 70204, textOnePlace = 70205, textPlaces = 70206, textHonorPerDay = 70207;
    struct Row : Bound {
        Child<DisplayObject> bg{this, "bg"};
        Child<DisplayObject> top1{this, "top1"}, top2{this, "top2"}, top3{this, "top3"};
        Child<Label> rankingtxt{this, "rankingtxt"};
        Child<RichText> awardtxt{this, "awardtxt"};
    };
    titel->setString(lang(textAward));
    const std::vector<ArenaAwardRow>& bands = conf::award_1v1().rows();
    // Rows are numbered from 1, so the size of the table is the number of its final row. That row
    // is tested first and gets its own text even if its two bounds are equal.
    fill(*award, bands, [last = int(bands.size())](Row& row, const ArenaAwardRow& band, int number) {
        bool isOnePlace = band.ranking_max == band.ranking_min;
        row.rankingtxt->setString(number == last ? lang(textFrom, band.ranking_max)
                                  : isOnePlace   ? lang(textOnePlace, band.ranking_max)
                                                 : lang(textPlaces, band.ranking_max, band.ranking_min));
        row.rankingtxt->setVisible(number > 3);
        row.top1->setVisible(number == 1);
        row.top2->setVisible(number == 2);
        row.top3->setVisible(number == 3);
        row.bg->setVisible(number % 2 != 0);
        row.awardtxt->setString(lang(textHonorPerDay, band.ranking_award));
    });
}

void ArenaCount::onShow() { showDigit(ArenaDefine::COUNT_NUM); }

// Shows one digit and schedules itself with the next lower number: a start at 3 shows 3, 2 and 1,
// then closes the panel at 0. The start may not exceed the entries in digits, as number - 1 is the
// index.
void ArenaCount::showDigit(int number) {
    using namespace ArenaDefine;
    static constexpr const char* digits[] = {"com.count1", "com.count2", "com.count3"};
    count->removeAllChildren();
    if (number == 0) return closeUI();
    auto digit = create<Sprite>();
    digit->setSpriteFrameByName(digits[number - 1]);
    digit->setAnchorPoint(0.5f, 0.5f);
    digit->setScale(COUNT_SCALE1);
    count->addChild(digit);
    digit->moveToCenter();
    digit->runAction(engine::scaleTo(COUNT_SCALE_TIME, COUNT_SCALE2));
    // The wait covers the scaling and a pause, so a digit reaches its final size before the next
    // call removes it.
    after(COUNT_SCALE_TIME + COUNT_DELAY_TIME, [this, number] { showDigit(number - 1); });
}

// Only a resultType of 0 counts as a win; any other value shows the defeat.
void AreanEndEffectUI::onShow(int resultType) {
    constexpr float flightSeconds = 1, flightWidth = 100, standsSeconds = 1.5f;
    bool isWon = resultType == 0;
    audioEngineManager().playEffect(isWon ? Sound::WIN : Sound::LOSE);
    win->setVisible(isWon);
    lose->setVisible(!isWon);
    Control& shown = isWon ? *win : *lose;
    const char* halves[] = {isWon ? "wintype1" : "losetype1", isWon ? "wintype2" : "losetype2"};
    // Both halves start unseen in the middle and fly apart while they grow, the first 100 to the
    // left, the second 100 to the right.
    for (int i = 0; i < 2; ++i) {
        DisplayObject& half = *shown.getChild(halves[i]);
        Vec2 middle = shown.innerPoint(0.5f, 0.5f);
        half.setPosition(middle);
        half.setOpacity(0);
        half.setScale(0);
        half.runAction(
            engine::together(engine::fadeIn(flightSeconds), engine::scaleTo(flightSeconds, 1),
                             engine::moveTo(flightSeconds, middle + Vec2{i ? flightWidth : -flightWidth, 0})));
    }
    // The banner closes after 2.5 seconds: 1 of flight and 1.5 standing still.
    after(flightSeconds + standsSeconds, [this] { closeUI(); });
}

void ArenaWinUI::build() {
    constexpr int textLeave = 68003;
    lbl->setString(lang(textAward));
    btntxt->setString(lang(textLeave));
    rankingtxt->setHorizontalAlignment(engine::HAlign::centre);
    exit->onClick = [this] { leave(); };
}

void ArenaWinUI::onShow(const ArenaChallenge& challenge) {
    constexpr int AUTO_EXIT_TIME = 5, textLeavesIn = 70212;
    rankingtxt->setString(lang(textOfRank(), challenge.ranking));
    honortxt->setString(challenge.honor);
    auto looksOf = [](const ArenaFighter& fighter) {
        return DuelistLooks{ArenaLogic::dressOf(fighter), fighter.armsFigure, fighter.wingFigure};
    };
    showDuelists(*own, looksOf(challenge.attackInfo), *rival, looksOf(challenge.defenseInfo), challenge.isWon());
    // The fraction is cut off, so 4.7 seconds left are shown as 4.
    auto seconds = [](double left) { return std::to_string(int(left)); };
    countdown(*this, *countdowntxt, AUTO_EXIT_TIME,
              {.text = seconds, .onEnd = [this] { leave(); }, .textWithTime = textLeavesIn});
}

// The leave message goes out only while the player is still on the arena map; the request for
// fresh info and the closing happen in either case.
void ArenaWinUI::leave() {
    if (master().getCurMapId() == ArenaDefine::ARENA_MAP_ID) network().sendMsg(CS_ARENA_LEAVE{});
    Arena::requestInfo();
    closeUI();
}
