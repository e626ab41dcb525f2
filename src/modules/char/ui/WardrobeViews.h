#pragma once
// What the costume page and the title page have in common. The layouts are in wardrobe.layout.

#include "core/ui/Helpers.h"
#include "core/ui/RichText.h"

// A group's own row in the list.
struct GroupRow : Bound {
    Child<Label> groupName{this, "groupName"};
    Child<DisplayObject> dn{this, "dn"}, nor{this, "nor"}, limitSign{this, "limitSign"};

    void show(const std::string& name, int owned, std::size_t all, bool isOpen);
};

// An attribute that a costume or a title gives, and what it will be with the next star.
struct Bonus {
    std::string name, value, next = {};
};
void showBonuses(ListView& list, std::vector<Bonus> bonuses);

void showLeftTime(RichText& line, std::int64_t endTime);    // hidden for 0, and from that time on
void fadeInRow(DisplayObject& row, int number, int shows);  // when it shows something other than before

// The button below what he doesn't own yet: it uses the thing that brings it, if one lies in his bag, or else leads to
// where he gets one. With neither it is hidden.
void showWayToOwn(Button& button, bool isLacking, int gainWay, int itemTId);
void goWayToOwn(int gainWay, int itemTId);
