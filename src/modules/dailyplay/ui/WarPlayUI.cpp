/*
 * Shows the battlefields as a row of cards with their lock, double sign, badges, times and a
 * button. updateUI() fetches the list, spreads the cards over the width and fills each through
 * show(), which leaves the three lines of text to showTimes(). Both buttons of a card end in
 * openBattlefield(), which either gives the reason for a lock or goes to the activity.
 */
#include "modules/dailyplay/ui/WarPlayUI.h"

#include "core/ui/Badges.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/SharedEffects.h"
#include "modules/attackCity/AttackCity.h"
#include "modules/dailyplay/DailyPlay.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/NewDay.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"

static constexpr int textOpensOn = 71029, textToday = 71030, textEveryDay = 71032;
static constexpr int textTimeLeft = 71034, textAboutToOpen = 111272;

struct WarPlayUI::Card : Bound {
    Child<Image> scenery{this, "scenery"}, icon{this, "icon"};
    Child<Label> wartitle{this, "wartitle"};
    Child<Label> wardesc1{this, "wardesc1"}, wardesc2{this, "wardesc2"}, wardesc3{this, "wardesc3"};
    Child<DisplayObject> lockicon{this, "lockicon"}, signDouble{this, "signDouble"};
    Child<Button> check{this, "check"}, go{this, "go"};
};

static bool mayEnter(int battlefield) {
    // A siege can be open while this player takes no part in it. His card then keeps the plain
    // button instead of the glowing one.
    bool isBystander = battlefield == ACTIVITY_ID::ATTACK_CITY && !AttackCity::checkParticipateAttackCity();
    return PlayHall::checkActivityOpen(battlefield) && !isBystander;
}

static Badges::Names badgesOf(int battlefield) {
    if (battlefield == ACTIVITY_ID::ATTACK_CITY) return {"siegeAward"};
    if (battlefield == ACTIVITY_ID::CrossServerArena) return {"crossServerArena"};
    return {};
}

static void openBattlefield(const WarPlay& play) {
    // The reason is asked for again at the tap. If the battlefield has been unlocked since the
    // card was drawn grey, there is none and the player goes in.
    PlayHall::Refusal refusal = PlayHall::whyNotUnlocked(play.row->id);
    if (play.isgray && refusal) refuse(*refusal);
    else activities().go(play.row->id);
}

void WarPlayUI::onShow() {
    warlist->setDirectionHorizontal();
    updateUI(true);
    listen<Event::ActivityDataRefresh, Event::OperateActivityDoubleUpdate, Event::OpenCertainFunc, Event::PassDay>(
        &WarPlayUI::refresh);
}

void WarPlayUI::updateUI(bool slidesIn) {
    std::vector<WarPlay> plays = PlayHallInfo::getWarDate();
    float count = float(plays.size()), width = warlist->getContentSize().width;
    // The free width is shared by the gaps between the cards and the two at the ends. Three cards
    // of 200 in a width of 900 leave 300 for four gaps, so 75 each. Cards that need more than the
    // width get no gap, and the list scrolls.
    float gap = std::max(0.0f, (width - warlist->model()->width * count) / (count + 1));
    warlist->setItemInterval(gap, Refresh::later);
    warlist->setTopInterval(gap, Refresh::later);
    warlist->setBottomInterval(gap, Refresh::later);
    FillOptions slide{.fade = 0.25f, .step = 0.1f, .slide = width / 2};
    // Only the first filling slides in. A refresh fills the cards without the animation and does
    // not jump back to the start of the list.
    fill(*warlist, plays, [this](Card& card, const WarPlay& play, int) { show(card, play); },
         slidesIn ? slide : FillOptions{.jumpToTop = false});
}

void WarPlayUI::show(Card& card, const WarPlay& play) {
    int id = play.row->id;
    card.wartitle->setString(play.row->name_c);
    card.icon->setSpriteFrameByName("playhallicon_" + std::to_string(id));
    card.scenery->setSpriteFrameByName("warplay_" + std::to_string(id));
    for (Image* picture : {card.icon.get(), card.scenery.get()}) {
        picture->shader(play.isgray ? Shader::SHADER_TYPE_GRAY : "");
    }
    card.lockicon->setVisible(play.isgray);
    card.signDouble->setVisible(DailyPlay::checkActivityDouble(id));

    // The lambda holds its own copy of play, because the list in updateUI() is gone by the time of
    // a tap.
    auto open = [play] { openBattlefield(play); };
    card.check->onClick = open;
    card.go->onClick = open;
    // The two buttons exclude each other, and both carry the same action and the same badges.
    card.check->setVisible(!mayEnter(id));
    card.go->setVisible(mayEnter(id));
    if (mayEnter(id)) addBtnEffect(*card.go, effects::goLight);
    for (Button* button : {card.check.get(), card.go.get()}) badges().bind(*button, badgesOf(id));
    // The grey button still gets the action, so that a tap on a locked card can tell the reason.
    if (play.isgray) disable(*card.check, open);
    else enable(*card.check);
    showTimes(card, play);
}

void WarPlayUI::showTimes(Card& card, const WarPlay& play) {
    constexpr int textUnderWay = 71033;
    const ActivityRow& row = *play.row;
    const PlayHallInfo& hall = playHallInfo();
    auto write = [&card](const std::string& first, const std::string& second, const std::string& third) {
        card.wardesc1->setString(first);
        card.wardesc2->setString(second);
        card.wardesc3->setString(third);
    };
    // A card can be filled again while its countdown runs. Without this stop the old countdown
    // would go on writing over the new third line.
    stopCountdown(*card.wardesc3);
    if (play.isgray) return write("", PlayHall::whyNotUnlocked(row.id).value_or(""), "");
    // Open includes the time just before the start, so hasBegun() decides between the two
    // captions. The third line is left empty for the countdown, which needs getTime() to hold a
    // value here.
    if (hall.checkActicityOpen(row.id)) {
        bool hasBegun = hall.hasBegun(row.id);
        write(lang(hasBegun ? textUnderWay : textAboutToOpen), lang(textTimeLeft), "");
        return countdown(*this, *card.wardesc3, *hall.getTime(row.id), {.text = PlayHall::remainingTimeText});
    }

    // Keeps the part before the first '#', so "20:00#21:00" gives "20:00". Without a '#' the whole
    // text is kept.
    std::string start = row.open_week.substr(0, row.open_week.find('#'));
    // A siege with an attacker is announced like one of today's battlefields, even on a weekday
    // the table does not name.
    bool isSiegeDue = row.id == ACTIVITY_ID::ATTACK_CITY && AttackCity::checkHaveAttacker();
    if (row.takesPlaceOn(PlayHallInfo::weekdayOf(gameClock().getServerTime())) || isSiegeDue) {
        constexpr int week[] = {1, 2, 3, 4, 5, 6, 7};
        // Only a battlefield that takes place on all seven days is called daily. One missing day
        // makes it read as today.
        bool isDaily = std::ranges::all_of(week, [&row](int day) { return row.takesPlaceOn(day); });
        return write(lang(textOpensOn), lang(isDaily ? textEveryDay : textToday), start);
    }
    // On other days the second line names the opening days from the table instead of today.
    write(lang(play.ready ? textAboutToOpen : textOpensOn), row.open_note, start);
}
