#include "core/ui/PopUps.h"

#include "core/Platform.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/dialogs/TipsUI.h"
#include "core/scene/MainScene.h"
#include "core/ui/FlightLooks.h"
#include "core/ui/KeptGains.h"
#include "core/ui/Messages.h"

static constexpr double secondsBetweenLooks = 0.1, secondsAfterWindow = 0.8;

// What a card was about when it was last looked at: it turns to the next thing by itself, which has its own time.
struct Presented {
    std::uint64_t thing = 0;
};

void PopUps::clear() {
    waiting_.clear();
    coming_.clear();
    story_.clear();
    forgetMsgs();
}

void PopUps::withdraw(std::string_view kind) {
    std::erase_if(coming_, [kind](const Coming& one) { return one.kind == kind; });
}

void PopUps::lookAgain() {
    if (isLooking_) return;
    isLooking_ = true;
    clock_.end();  // what is shown now may bring the next
    timers().every(clock_, secondsBetweenLooks, [this] {
        openNext();
        showNext();
        goOnWithStory();
        isLooking_ = watchOpened() || !waiting_.empty() || !coming_.empty() || !story_.empty();
        if (!isLooking_) clock_.end();
    });
}

// ---- gains and flights

void PopUps::whenFree(std::string kind, Foreground most, Call<void()> show, double seconds) {
    auto same = std::ranges::find(waiting_, kind, &Waiting::kind);
    if (same != waiting_.end()) {
        same->show = std::move(show);
        same->most = most;
        return;
    }
    lookAgain();
    waiting_.push_back({std::move(kind), most, std::move(show), seconds});
    showNext();
}

void PopUps::showNext() {
    auto mayShow = [this](const Waiting& waiting) {
        return uiManager().foreground() <= waiting.most && timers().now() >= busyUntil_;
    };
    if (areGainsKeptBack()) return;
    auto next = std::ranges::find_if(waiting_, mayShow);
    if (next == waiting_.end()) return;
    Waiting now = std::move(*next);
    waiting_.erase(next);
    busyUntil_ = timers().now() + now.seconds;
    now.show();
}

// ---- great moments

std::vector<std::string> PopUps::moments() const {
    std::vector<std::string> names;
    for (const auto& [name, moment] : moments_) {
        if (moment.comes > Comes::asCard) names.push_back(name);
    }
    return names;
}

bool PopUps::mustWait(std::string_view screen) const {
    auto moment = moments_.find(screen);
    if (moment == moments_.end() || opening_ == screen) return false;
    bool joins = moment->second.gathers || moment->second.comes <= Comes::asCard;
    return !joins || !uiManager().isUIOpened(screen);
}

bool PopUps::outlastsFights(std::string_view screen) const {
    auto moment = moments_.find(screen);
    if (moment == moments_.end()) return false;
    return moment->second.comes == Comes::asCard || moment->second.comes >= Comes::afterFights;
}

void PopUps::inTurn(const std::string& screen, Call<void()> open) {
    addComing({screen, moments_.at(screen).comes, [this, screen, open = std::move(open)] {
        opening_ = screen;
        moments_[screen].seconds = 0;
        // A card only offers something, also where his own tap has brought it.
        moments_[screen].isAskedFor = moments_[screen].comes > Comes::asCard && mainScene().fingerActs();
        moments_[screen].cameInPeace = isAtPeace();
        guarded(screen, [&] { open(); });
        opening_.clear();
        if (moments_[screen].gathers) openAllOf(screen);
    }});
}

void PopUps::openAllOf(const std::string& screen) {
    std::deque<Coming> others = std::exchange(coming_, {});
    auto itsOwn = std::ranges::stable_partition(others, [&](const Coming& one) { return one.kind != screen; });
    std::vector<Coming> joining(std::make_move_iterator(itsOwn.begin()), std::make_move_iterator(itsOwn.end()));
    others.erase(itsOwn.begin(), itsOwn.end());
    coming_ = std::move(others);
    for (Coming& one : joining) one.open();
}

void PopUps::whenAtPeace(std::string kind, Call<void()> open) {
    auto same = std::ranges::find(coming_, kind, &Coming::kind);
    if (same != coming_.end()) same->open = std::move(open);
    else addComing({std::move(kind), Comes::afterWindows, std::move(open)});
}

// What he has tapped for doesn't wait.
void PopUps::addComing(Coming one) {
    lookAgain();
    if (mainScene().fingerActs()) return one.open();
    coming_.push_back(std::move(one));
    openNext();
}

// One that lies under the window in which he is busy by now holds up nothing that he earns there.
bool PopUps::isOneUp() const {
    return std::ranges::any_of(moments_, [](const auto& known) {
        Panel* screen = known.second.comes <= Comes::asCard ? nullptr : uiManager().getOpenedUI(known.first);
        return screen && screen->isVisible() && !uiManager().isCovered(*screen);
    });
}

bool PopUps::mayCome(const Coming& one) const {
    Foreground now = uiManager().foreground();
    if (one.comes == Comes::asLine) return now != Foreground::show;
    bool isPeace = one.comes == Comes::inTurn || isAtPeace();
    if (one.comes == Comes::asCard) return isPeace;
    bool isAsked = uiManager().isUIOpened(Screen::TipsUI);
    if (isOneUp() || isAsked || now > Foreground::window) return false;
    if (one.comes == Comes::afterWindows) return isPeace && now == Foreground::world;
    return isPeace || now == Foreground::window;
}

// A message in the middle would lie over its title. News and awards let it be read first; for the result of what he has
// just done he doesn't wait. One message after the other holds up nothing for long.
bool PopUps::letsBeRead(Coming& one) const {
    constexpr double longestWait = 2.5;
    auto moment = moments_.find(one.kind);
    bool isAward = moment != moments_.end() && moment->second.gathers;
    if (one.comes != Comes::afterWindows && !isAward) return false;
    double now = timers().now();
    if (one.dueSince == 0) one.dueSince = now;
    if (!centerLines().isRead() && now < one.dueSince + longestWait) return true;
    centerLines().clear();
    return false;
}

void PopUps::openNext() {
    auto next = std::ranges::find_if(coming_, [this](Coming& one) {
        if (mayCome(one)) return !letsBeRead(one);
        one.dueSince = 0;
        return false;
    });
    if (next == coming_.end()) return;
    Call<void()> open = std::move(next->open);
    coming_.erase(next);
    open();
}

struct MadeRoom {
    float by = 0;
    Vec2 at;
};

// At the map's right edge the hero stands where the cards lie. They stand on his other side then.
static void makeRoomForHero(DisplayObject& card) {
    constexpr float aroundHisMiddle = 70, besideHim = 110, usualReach = 120;  // around the window's middle
    if (!flightLooks().mainPlayer || !card.getParent()) return;
    MadeRoom& room = card.ext<MadeRoom>();
    if (card.getPosition() != room.at) room.by = 0;  // it has been placed anew
    auto isAt = [](const Rect& box, Vec2 hero) {
        float x = std::clamp(hero.x, box.minX(), box.maxX()), y = std::clamp(hero.y, box.minY(), box.maxY());
        return (Vec2{x, y} - hero).length() < aroundHisMiddle;
    };
    Vec2 inWindow = flightLooks().mainPlayer(), hero = card.getParent()->convertToNodeSpace(inWindow);
    Rect now = card.getBoundingBox(), home = now;
    home.x += room.by;
    float by = room.by;
    if (inWindow.x < stage().width() / 2 + usualReach || !isAt(home, hero)) by = 0;
    else if (isAt(now, hero)) by = home.maxX() - hero.x + besideHim;
    if (by != room.by) card.setPositionX(card.getPositionX() + room.by - by);
    room = {by, card.getPosition()};
}

bool PopUps::watchOpened() {
    bool isAny = false, isPeace = isAtPeace();
    double untouched = double(mainScene().getTouchElipseTimeMS()) / 1000;  // 0: he hasn't touched it yet
    for (auto& [name, moment] : moments_) {
        Ref<Panel> screen = uiManager().getOpenedUI(name);
        if (!screen) continue;
        isAny = true;
        bool isInterrupted = outlastsFights(name) && moment.cameInPeace && !isPeace;
        if (screen->isVisible() == isInterrupted) {
            screen->setVisible(!isInterrupted);
            if (!isInterrupted) mainScene().haste().arrived(*screen);
            uiManager().updateZOrder();  // the card below it shows meanwhile
        }
        bool isCard = moment.comes <= Comes::asCard;  // all of them are open, and one shows its face
        DisplayObject& seen = isCard ? *screen->getChildren().front() : *screen;
        if (isCard) makeRoomForHero(seen);
        if (isInterrupted || moment.isAskedFor || uiManager().isCovered(seen)) continue;
        std::uint64_t now = meaningOf(seen);
        if (std::exchange(seen.ext<Presented>().thing, now) != now) moment.seconds = 0;
        moment.seconds += secondsBetweenLooks;
        if (moment.comes > Comes::asCard && untouched > 0) moment.seconds = std::min(moment.seconds, untouched);
        if (moment.seconds > moment.secondsToStay) screen->onBackKey();
    }
    return isAny;
}

bool PopUps::isPresenting() const {
    return isOneUp() || std::ranges::any_of(
                            coming_, [this](const Coming& one) { return one.comes > Comes::asCard && mayCome(one); });
}

// ---- the story

bool PopUps::isBusy() const {
    return uiManager().isInAWindow() || uiManager().foreground() == Foreground::show || isPresenting();
}

void PopUps::afterWindows(Call<void()> goOn) {
    if (story_.empty() && !isBusy()) return goOn();
    lookAgain();
    story_.push_back(std::move(goOn));
    windowUntil_ = timers().now();
}

void PopUps::goOnWithStory() {
    if (isBusy()) windowUntil_ = timers().now();
    if (timers().now() < windowUntil_ + secondsAfterWindow) return;
    while (!story_.empty() && !isBusy()) {
        Call<void()> goOn = std::move(story_.front());
        story_.pop_front();
        guarded("story", [&] { goOn(); });
    }
}
