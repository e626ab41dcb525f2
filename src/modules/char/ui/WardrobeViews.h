#pragma once
// Common parts of the costume page and the title page. Their layouts are in content/char.layout.

#include "core/ui/Helpers.h"
#include "core/ui/RichText.h"

struct GroupRow : Bound {
    Child<Label> groupName{this, "groupName"};
    Child<DisplayObject> dn{this, "dn"}, nor{this, "nor"}, limitSign{this, "limitSign"};

    void show(const std::string& name, int owned, std::size_t all, bool isOpen);
};

// An attribute of a costume or a title. `next`: what the next star adds.
struct Bonus {
    std::string name, value, next = {};
};
void showBonuses(ListView& list, std::vector<Bonus> bonuses);

void showLeftTime(RichText& line, std::int64_t endTime);      // hidden for 0 and after that time
void fadeInRow(DisplayObject& row, int number, int shownId);  // only if the row shows something else than before

// The button for something that the player lacks. It uses the item from the bag, or leads to where he can get it.
// Hidden if neither is possible.
void showWayToOwn(Button& button, bool isLacking, int gainWay, int itemTId);
void goWayToOwn(int gainWay, int itemTId);
