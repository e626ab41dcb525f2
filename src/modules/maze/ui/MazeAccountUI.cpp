/*
 * Shows a finished player's time and awards and sends him out of the maze. The button and the end
 * of the countdown both lead to leave(), which sends the request and closes the screen; closing
 * then makes the awards fly to the bag.
 */
#include "modules/maze/ui/MazeAccountUI.h"

#include "core/dialogs/Offline.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/maze/MazeInfo.h"

static constexpr float cellWidth = 96, cellGap = 20;

struct PassAward : Bound {
    Child<ItemGrid> icon{this, "icon"};
};

void MazeAccountUI::build() {
    svAward->setDirectionHorizontal();
    qurey->onClick = [this] {
        // While offline the screen stays open, since closing it would lose the button that lets
        // the player out.
        if (!sayIfOffline()) leave();
    };
}

void MazeAccountUI::onShow(int passTime) {
    constexpr int textPassed = 6367, textLeaves = 6366;
    constexpr double secondsToRead = 10;
    txtTime->setString(lang(textPassed, passTime));
    Awards awards = MazeInterface::getPassAward();
    // Three awards take 3 * 96 + 2 * 20 = 328. The max keeps the unsigned subtraction from
    // wrapping round when there are none.
    float width = float(awards.size()) * cellWidth + float(std::max<std::size_t>(1, awards.size()) - 1) * cellGap;
    // Starts from the home position, so repeated shows don't add up their shifts.
    svAward->setPositionX(svAward->home().x +
                          std::max(0.0f, (svAward->getSkin()->width - width) / 2));  // centred if there are few
    fill(*svAward, awards, [](PassAward& row, const Award& award, int) { row.icon->show(award); });
    countdown(*this, *txtCountDown, secondsToRead, {.text = [](double seconds) {
        return lang(textLeaves, std::max(0, int(seconds)));
    }, .onEnd = [this] { leave(); }});
}

void MazeAccountUI::leave() {
    MazeInterface::reqExitMaze();
    closeUI();
}

void MazeAccountUI::onHide() {
    std::vector<ItemGrid*> cells;
    for (const auto& row : svAward->getItems()) cells.push_back(rowOf<PassAward>(*row).icon.get());
    flyToBag(cells);
}
