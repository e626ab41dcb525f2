/*
 * Fills and handles one line of a ranking. showRank() shows either a medal or a text, as medalOf()
 * decides, and sets the stripe. Taps go through the member onTapAt(), which offerMenu() uses too.
 */
#include "core/ui/RankLine.h"

#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"

static constexpr int specialPlace = -1;

const char* medalOf(int rank) {
    switch (rank) {
    case 1: return "qk.img.rank01";
    case 2: return "qk.img.rank02";
    case 3: return "qk.img.rank03";
    case specialPlace: return "qk.img.rank04";
    default: return "";
    }
}

Color rankInk(int rank) {
    switch (rank) {
    case 1: return {255, 30, 30};
    case 2: return {255, 168, 76};
    case 3: return {255, 255, 0};
    default: return Color::WHITE;
    }
}

// Rank 3 shows a medal and a stripe, rank 4 the text "4" and no stripe. Rank -1 has a medal, so
// its text is set but stays hidden.
void RankLine::showRank(int rank, int textWithout) {
    std::string picture = medalOf(rank);
    medal->setVisible(!picture.empty());
    if (!picture.empty()) medal->setSpriteFrameByName(picture);
    txtRank->setVisible(picture.empty());
    txtRank->setString(rank > 0 ? std::to_string(rank) : lang(textWithout));
    // The player's own line has no stripe.
    if (DisplayObject* stripe = line->getChild("stripe")) stripe->setVisible(rank % 2 != 0);
}

void RankLine::select(bool on) { line->getChild("select")->setVisible(on); }

void RankLine::offerMenu(PlayerMenuData player) {
    onTapAt([player = std::move(player)](Vec2 at) {
        // Each tap needs its own copy, as the menu data is moved away and the player may tap
        // again.
        PlayerMenuData menu = player;
        menu.at = at;
        if (menu.playerId != PlayerId::None) showPlayerMenyUI(std::move(menu));
    });
}

void RankLine::onTapAt(Call<void(Vec2)> run) { ::onTapAt(*line, std::move(run)); }
