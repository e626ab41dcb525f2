/*
 * View of a single tower floor, redrawn by show() from the floor's data; its taps are checked here
 * before the owner hears of them through enter.
 */
#pragma once

#include "modules/dupPages/PageParts.h"

class FloorView : public Bound {
public:
    // isChest puts a chest in place of the boss and allows the featured award above it.
    void show(const TowerFloor& floor, bool isChest);

    Child<Control> self{this, "."};
    Child<Button> fight{this, "fight"};
    // Runs only for the current floor, once the player has the level.
    Call<void(int dupId)> enter;

private:
    void fightFloor(const TowerFloor& floor);
    void showModel(const TowerFloor& floor, bool isChest);
    void showState(const TowerFloor& floor, bool isChest);
    void showAwards(const TowerFloor& floor);
    void showFeatured(const TowerFloor& floor, bool isChest);

    Child<Control> modelNode{this, "modelNode"}, power{this, "power"}, award{this, "award"}, passed{this, "passed"};
    Child<Control> titleGroup{this, "titleGroup"}, preshow{this, "preshow"}, preshowModel{this, "preshow/model"};
    Child<DisplayObject> station{this, "station"}, frontprogress{this, "frontprogress"};
    Child<DisplayObject> danger{this, "power/danger"}, clock{this, "fight/clock"};  // clock: a lock
    Child<Label> dupChap{this, "dupChap"}, powerNum{this, "power/powerNum"}, awardTxt{this, "award/awardTxt"};
    Child<Label> titlePower{this, "titleGroup/powerNum"};
    // Boss id of the last model built; showModel() compares it to skip a rebuild.
    int shownBoss_ = 0;
};
