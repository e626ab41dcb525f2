#include "core/ui/PopUps.h"

#include "core/Platform.h"
#include "core/SystemEvents.h"
#include "core/base/Scene.h"
#include "core/base/TapMeaning.h"
#include "core/base/UserAction.h"
#include "core/dialogs/TipsUI.h"
#include "core/net/Network.h"
#include "core/scene/MainScene.h"
#include "core/ui/Cards.h"
#include "core/ui/HeldGains.h"
#include "core/ui/Messages.h"

#include <set>

static constexpr double checkInterval = 0.1, secondsAfterWindow = 0.8;

// The state of an open pop-up at the last check.
struct Presented {
    std::uint64_t thing = 0;  // the offer: if it changes, the pop-up's time starts again
    bool isInSight = false;
};

struct OpenedSinceLogin : NewAtLogin {
    std::set<std::string> screens;
};

void PopUps::clear() {
    waiting_.clear();
    forgetMsgs();
}

void PopUps::withdraw(std::string_view kind) {
    std::erase_if(waiting_, [&](auto& one) { return one.kind == kind; });
}

void PopUps::startChecking() {
    if (isChecking_) return;
    isChecking_ = true;
    timerScope_.end();  // in case the previous timer still runs
    // Twice in each frame: otherwise the bright world would flash between two windows. The second time is for windows
    // that close by themselves.
    eventBus().listen<Event::Frame>(timerScope_, [this](const auto&) { showAllThatMayCome(); });
    eventBus().listen<Event::BeforeDrawing>(timerScope_, [this](const auto&) { showAllThatMayCome(); });
    timers().every(timerScope_, checkInterval, [this] {
        bool isAnyOpen = watchOpened();
        isChecking_ = isAnyOpen || !waiting_.empty();
        if (!isChecking_) timerScope_.end();
    });
}

// ---- the queue

void PopUps::add(PopUp one) {
    auto same = one.kind.empty() ? waiting_.end() : std::ranges::find(waiting_, one.kind, &Waiting::kind);
    if (same != waiting_.end()) static_cast<PopUp&>(*same) = std::move(one);
    else push(std::move(one));
}

// Shows the pop-up at once if it is first in the queue and may come now. If not, or for a pursuit, the timer does.
void PopUps::push(PopUp one) {
    startChecking();
    if (isReading()) readUntil_ = timers().now();
    Turn turn = one.turn;
    auto place =
        waiting_.insert(std::ranges::upper_bound(waiting_, turn, {}, &Waiting::turn), {std::move(one), timers().now()});
    if (turn != Turn::pursuit && place == waiting_.begin()) showNext(turn);
}

void PopUps::showAllThatMayCome() {
    if (isReading()) readUntil_ = timers().now();
    for (std::size_t before = 0; before != waiting_.size();) {
        before = waiting_.size();
        showNext();
    }
}

bool PopUps::waitsForMessages(Waiting& one) const {
    constexpr double longestWaitForMessages = 2.5;
    if (!needsClearMiddle(one)) return false;
    if (one.dueSince == 0) one.dueSince = timers().now();
    return !centerLines().isRead() && timers().now() < one.dueSince + longestWaitForMessages;
}

void PopUps::showNext(Turn upTo) {
    if (waiting_.empty()) return;
    auto next = std::ranges::find_if(waiting_, [&, now = fight()](Waiting& one) {
        if (one.turn > upTo) return false;
        // A card that waits for a message doesn't hold up the others.
        if (mayCome(one, now)) return one.turn != Turn::card || !waitsForMessages(one);
        one.dueSince = 0;
        return false;
    });
    if (next == waiting_.end() || waitsForMessages(*next)) return;
    if (needsClearMiddle(*next)) centerLines().clear();
    Waiting now = std::move(*next);
    waiting_.erase(next);
    if (now.turn == Turn::gain) gainUntil_ = timers().now() + now.seconds;
    guarded("a pop-up " + now.kind, [&] { now.show(); });
}

bool PopUps::isReading() const {
    return uiManager().isInAWindow() || uiManager().foreground() == Foreground::presentation;
}

// A pop-up that the player's current window covers doesn't hold back the next award.
bool PopUps::isOneOpen(bool orGains) const {
    return std::ranges::any_of(screens_, [orGains](const auto& known) {
        Turn turn = known.second.how.turn;
        bool counts = turn > Turn::card || (turn == Turn::gain && orGains);
        Panel* screen = counts ? uiManager().getOpenedUI(known.first) : nullptr;
        return screen && screen->isVisible() && !uiManager().isCovered(*screen);
    });
}

bool PopUps::gathers(const PopUp& one) const {
    auto* screen = findIn(screens_, one.kind);
    return screen && screen->gathers;
}

static bool waitsForWindows(const PopUp& one) { return one.turn > Turn::award && one.max == Foreground::world; }

// A pursuit shows nothing: it only continues what the player was doing.
bool PopUps::waitsForFight(const Waiting& one, Fight now) const {
    constexpr double longestWaitInAHunt = 15;
    bool isOverWindow =
        one.turn != Turn::card && one.turn <= Turn::award && uiManager().foreground() == Foreground::window;
    if (one.inFights || one.turn == Turn::pursuit || isOverWindow) return false;
    bool isAwaited = one.turn >= Turn::announcement;  // by the main quest
    bool isDuringHunt = now == Fight::hunt && !isAwaited && timers().now() < one.since + longestWaitInAHunt;
    return now == Fight::battle || isDuringHunt;
}

bool PopUps::mayCome(const Waiting& one, Fight now) const {
    if (gathers(one) && uiManager().isUIOpened(one.kind)) return true;
    if (uiManager().foreground() > one.max || waitsForFight(one, now)) return false;
    bool showsGains = one.turn == Turn::gain || one.turn == Turn::announcement;
    if (showsGains && areGainsHeldBack()) return false;
    if (one.turn == Turn::gain) return timers().now() >= gainUntil_;
    if (one.turn == Turn::card) return true;
    bool isAsked = uiManager().isUIOpened(Screen::TipsUI);
    bool coversGains = !one.inFights && one.turn < Turn::guide;
    if (isOneOpen(coversGains) || isAsked) return false;
    return !waitsForWindows(one) || timers().now() >= readUntil_ + secondsAfterWindow;
}

// A message in the middle would cover the pop-up's title. So news, invitations and screens that gather awards wait
// until it is read, but not for many messages in a row.
bool PopUps::needsClearMiddle(const PopUp& one) const {
    bool isNews = waitsForWindows(one) && one.turn < Turn::guide;
    bool isCardInSight = one.turn == Turn::card && uiManager().foreground() == Foreground::world;
    return isNews || isCardInSight || gathers(one);
}

// ---- screens that open without a tap

PopUp PopUps::defaultsOf(Turn turn) {
    auto max = turn == Turn::gain    ? Foreground::talk
               : turn == Turn::card  ? Foreground::presentation
               : turn == Turn::award ? Foreground::window
                                     : Foreground::world;
    return {.turn = turn, .max = max};
}

std::vector<std::string> PopUps::screensShownOneAtATime() const {
    std::vector<std::string> names;
    for (const auto& [name, screen] : screens_) {
        if (screen.how.turn > Turn::card) names.push_back(name);
    }
    return names;
}

// The server may answer a tap after a moment: a window that opens then isn't a surprise.
void PopUps::checkSurprise(const std::string& screen) const {
    constexpr double secondsToAnswer = 5;
    bool isByItself = !UserAction::isCurrent() && mainScene().secondsAtRest() > secondsToAnswer;
    if (!isByItself || ofFights_.contains(screen) || fight() != Fight::battle) return;
    guarded("PopUps", [&] { fail(screen + " opens by itself in a fight, although it isn't in the queue"); });
}

bool PopUps::queueUnlessTapped(const std::string& name, Call<void()> open) {
    auto* known = findIn(screens_, name);
    if (!known) checkSurprise(name);
    if (!known || opening_ == name) return false;
    Shown& screen = *known;
    bool isBeside = screen.how.turn <= Turn::card;
    // After a reconnect the server repeats old news. So the first pop-up of each screen replaces the one from before,
    // whether it is open or still waits. Only gains, and what gathers in one window, are really new.
    bool isRepeated = !network().isLoginDataComplete() && screen.how.turn != Turn::gain && !screen.gathers &&
                      kept<OpenedSinceLogin>().screens.insert(name).second;
    bool isInOrder = !contains(waiting_, name, &Waiting::kind);  // earlier ones come first
    if ((screen.gathers || isBeside || isRepeated) && isInOrder && uiManager().isUIOpened(name)) return false;
    auto begin = [this, &screen](bool isOpenedByPlayer) {
        screen.seconds = 0;
        screen.isOpenedByPlayer = isOpenedByPlayer;
        screen.cameInPeace = fight() != Fight::battle;
    };
    if (UserAction::isCurrent()) {
        startChecking();
        begin(!isBeside);  // a card closes by itself, even if the player's own tap has caused it
        return false;
    }
    if (isRepeated) withdraw(name);
    PopUp one = screen.how;
    one.kind = name;
    one.show = [this, name, begin, open = std::move(open)] {
        begin(false);
        opening_ = name;
        guarded(name, [&] { open(); });
        opening_.clear();
    };
    push(std::move(one));
    return true;
}

bool PopUps::outlastsFights(std::string_view name) const {
    auto* screen = findIn(screens_, name);
    return screen && !screen->how.inFights && !screen->isOpenedByPlayer;
}

bool PopUps::watchOpened() {
    bool isAny = false, isBattle = fight() == Fight::battle;
    for (auto& [name, one] : screens_) {
        Ref<Panel> screen = uiManager().getOpenedUI(name);
        if (!screen) {
            one.isInterrupted = false;
            continue;
        }
        isAny = true;
        bool isInterrupted = !one.how.inFights && one.cameInPeace && !one.isOpenedByPlayer && isBattle;
        // Shows only what a fight has hidden: the main screen also hides cards, during a flight.
        bool wasInterrupted = std::exchange(one.isInterrupted, isInterrupted);
        if (isInterrupted ? screen->isVisible() : wasInterrupted) {
            screen->setVisible(!isInterrupted);
            if (!isInterrupted) mainScene().tapGuard().appeared(*screen);
            uiManager().updateZOrder();  // the card below shows while this one is hidden
        }
        bool isCard = one.how.turn <= Turn::card;
        DisplayObject& seen = isCard ? faceOf(*screen) : *screen;
        if (isCard) makeRoomForHero(seen, !uiManager().isUIOpened(Screen::ChatUI));
        bool isInSight = !isInterrupted && !uiManager().isCovered(seen);
        Presented& presented = seen.ext<Presented>();
        bool appears = !std::exchange(presented.isInSight, isInSight) && isInSight;
        if (one.isOpenedByPlayer || !isInSight) continue;
        std::uint64_t now = meaningOf(seen);
        bool isNew = std::exchange(presented.thing, now) != now;
        if (isNew) one.seconds = 0;
        // Only as it appears: messages needn't avoid a card that flies away.
        if (isCard && (isNew || appears)) keepClearOf(seen);
        one.seconds += checkInterval;
        if (!isCard) one.seconds = std::min(one.seconds, mainScene().secondsAtRest());
        if (one.seconds > one.secondsToStay) screen->onBackKey();
    }
    return isAny;
}
