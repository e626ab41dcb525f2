#include "core/ui/Cards.h"

#include "core/base/Stage.h"
#include "core/ui/FlightLooks.h"
#include "core/ui/Notch.h"

static constexpr float fromTheRight = 218,
                       fromTheTop = 274;         // of the window to the card's corner: clear of all buttons
static constexpr float fromTheRightAside = 330;  // clear of the function buttons, too
static constexpr int cardsZOrder = -1;           // over the main screen, under all windows

DisplayObject& faceOf(Panel& card) { return *card.getChildren().front(); }

void placeCard(Panel& card, bool isAside) {
    float right = (isAside ? fromTheRightAside : fromTheRight) - notchShift(Notch::Right).x;
    card.setZOrder(cardsZOrder);
    DisplayObject& face = faceOf(card);
    face.setScale(1);  // the last time it may have shrunk and flown away
    face.setPosition(face.home());
    Rect box = face.getBoundingBox();
    Size window = card.getContentSize();
    face.moveHome({window.width - right - box.maxX(), window.height - fromTheTop - box.maxY()});
}

// Those below the latest one come back as it goes, or while a fight hides it.
void showLatestCard(const std::vector<Panel*>& latestFirst, bool isPlaceFree) {
    bool shows = isPlaceFree;
    for (Panel* card : latestFirst) {
        if (!card->isVisible()) continue;
        if (shows) card->setTop();  // the main screen may have come back since
        faceOf(*card).setVisible(std::exchange(shows, false));
    }
}

struct MadeRoom {
    float by = 0;
    Vec2 at;
};

// The card stands on his other side then.
void makeRoomForHero(DisplayObject& face, bool hasOtherSide) {
    constexpr float aroundHisMiddle = 70, besideHim = 110, usualReach = 120;  // around the window's middle
    if (!flightLooks().mainPlayer || !face.getParent()) return;
    MadeRoom& room = face.ext<MadeRoom>();
    if (face.getPosition() != room.at) room.by = 0;  // it has been placed anew
    auto isAt = [](const Rect& box, Vec2 hero) {
        float x = std::clamp(hero.x, box.minX(), box.maxX()), y = std::clamp(hero.y, box.minY(), box.maxY());
        return (Vec2{x, y} - hero).length() < aroundHisMiddle;
    };
    Vec2 inWindow = flightLooks().mainPlayer(), hero = face.getParent()->convertToNodeSpace(inWindow);
    Rect now = face.getBoundingBox(), home = now;
    home.x += room.by;
    float by = room.by;
    if (!hasOtherSide || inWindow.x < stage().width() / 2 + usualReach || !isAt(home, hero)) by = 0;
    else if (isAt(now, hero)) by = home.maxX() - hero.x + besideHim;
    if (by != room.by) face.setPositionX(face.getPositionX() + room.by - by);
    room = {by, face.getPosition()};
}
