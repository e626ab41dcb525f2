#include "core/ui/Cards.h"

#include "core/base/Stage.h"
#include "core/ui/FlightLooks.h"
#include "core/ui/Notch.h"

static constexpr float fromTheRight = 218,
                       fromTheTop = 274;  // from the window's edges to the card's corner, where it covers no button
static constexpr float fromTheRightAside = 330;  // so that it doesn't cover the function buttons either
static constexpr int cardsZOrder = -1;

DisplayObject& faceOf(Panel& card) { return *card.getChildren().front(); }

void placeCard(Panel& card, bool isAside) {
    float right = (isAside ? fromTheRightAside : fromTheRight) - notchShift(Notch::Right).x;
    card.setZOrder(cardsZOrder);
    DisplayObject& face = faceOf(card);
    face.setScale(1);  // when the card last closed, it may have shrunk and flown away
    face.setPosition(face.home());
    Rect box = face.getBoundingBox();
    Size window = card.getContentSize();
    face.moveHome({window.width - right - box.maxX(), window.height - fromTheTop - box.maxY()});
}

// While a fight hides the latest card (PopUps), the one before shows.
void showLatestCard(const std::vector<Panel*>& latestFirst, bool isPlaceFree) {
    bool shows = isPlaceFree;
    for (Panel* card : latestFirst) {
        if (!card->isVisible()) continue;
        if (shows) card->setTop();  // the main screen may have been opened again in front of it
        faceOf(*card).setVisible(std::exchange(shows, false));
    }
}

struct MadeRoom {
    float by = 0;
    Vec2 at;
};

void makeRoomForHero(DisplayObject& face, bool isLeftFree) {
    // The card moves if the hero is nearer than tooNear, and at least usualOffset to the right of the window's middle.
    constexpr float tooNear = 70, keptDistance = 110, usualOffset = 120;
    if (!flightLooks().mainPlayer || !face.getParent()) return;
    MadeRoom& room = face.ext<MadeRoom>();
    if (face.getPosition() != room.at) room.by = 0;  // the card was placed again
    auto isAt = [](const Rect& box, Vec2 hero) {
        float x = std::clamp(hero.x, box.minX(), box.maxX()), y = std::clamp(hero.y, box.minY(), box.maxY());
        return (Vec2{x, y} - hero).length() < tooNear;
    };
    Vec2 inWindow = flightLooks().mainPlayer(), hero = face.getParent()->convertToNodeSpace(inWindow);
    Rect now = face.getBoundingBox(), home = now;
    home.x += room.by;
    float by = room.by;
    if (!isLeftFree || inWindow.x < stage().width() / 2 + usualOffset || !isAt(home, hero)) by = 0;
    else if (isAt(now, hero)) by = home.maxX() - hero.x + keptDistance;
    if (by != room.by) face.setPositionX(face.getPositionX() + room.by - by);
    room = {by, face.getPosition()};
}
