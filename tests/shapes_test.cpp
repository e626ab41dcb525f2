// On a long phone and on a tablet, each part of a screen has the same place on its frame as in a 16:9 window.

#include "tests/EachPage.h"
#include "tests/InWindow.h"

namespace {

// nodes that lie completely on a sibling, with their position from its corner
using Places = std::map<std::string, Vec2>;

void gather(Control& parent, const std::string& path, Places& places) {
    std::vector<DisplayObject*> shown;
    parent.eachChild([&](DisplayObject& child) {
        // Parts without a name are left out, as the names form the key by which two windows are
        // compared.
        if (child.isVisible() && !child.getName().empty()) shown.push_back(&child);
    });
    for (DisplayObject* part : shown) {
        // Goes down through every control, though only the direct children of a Panel are
        // measured.
        if (auto* control = dynamic_cast<Control*>(part)) gather(*control, path + "/" + part->getName(), places);
        if (!dynamic_cast<Panel*>(&parent)) continue;
        Rect own = part->getBoundingBox();
        for (DisplayObject* ground : shown) {
            Rect box = ground->getBoundingBox();
            // A ground as high as the whole window, 720, isn't a frame, so places on it may
            // differ.
            bool isOnIt = ground != part && box.height < 720 && own.minX() >= box.minX() && own.maxX() <= box.maxX() &&
                          own.minY() >= box.minY() && own.maxY() <= box.maxY();
            if (isOnIt)
                places[path + "/" + part->getName() + " on " + ground->getName()] = {own.x - box.x, own.y - box.y};
        }
    }
}

std::map<std::string, Places> placesIn(Size window) {
    // The window gets its shape before the game is built in it, and keeps it until all pages are
    // measured.
    InWindow shape(window);
    TestHud game(90);
    std::map<std::string, Places> all;
    onEachPage(game, [&](Panel& screen, int tab) {
        gather(screen, screen.getName(), all[screen.getName() + std::to_string(tab)]);
    });
    return all;
}

}

TEST(Shapes, PartsStayAtTheirPlaceOnAFrame) {
    std::map<std::string, Places> usual = placesIn(Stage::designSize);
    // One window is wider than 16:9, the other is 4:3, both with the same height.
    for (Size window : {Size{1600, 720}, {960, 720}}) {
        std::map<std::string, Places> other = placesIn(window);
        for (auto& [screen, places] : usual) {
            for (auto& [part, place] : places) {
                auto* found = findIn(other[screen], part);
                // A part that doesn't lie on the same ground in the other window has no entry
                // there and isn't compared.
                if (!found) continue;
                // Less than 2 units of difference is accepted.
                EXPECT_LT((*found - place).length(), 2) << part << " at a width of " << window.width;
            }
        }
    }
}
