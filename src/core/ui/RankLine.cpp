#include "core/ui/RankLine.h"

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

void RankLine::showRank(int rank, int textWithout) {
    std::string picture = medalOf(rank);
    medal->setVisible(!picture.empty());
    if (!picture.empty()) medal->setSpriteFrameByName(picture);
    txtRank->setVisible(picture.empty());
    txtRank->setString(rank > 0 ? std::to_string(rank) : lang(textWithout));
    // The player's own line has no stripe.
    if (DisplayObject* stripe = line->getChild("stripe")) stripe->setVisible(rank % 2 != 0);
}

void RankLine::offerMenu(PlayerMenuData player) {
    struct Menu {
        bool heard = false;
        PlayerMenuData player;
    };
    Menu& menu = line->ext<Menu>();
    menu.player = std::move(player);
    if (std::exchange(menu.heard, true)) return;
    bindClickEvent(*line, [line = line.get()](const TouchRecord& touch) {
        PlayerMenuData player = line->ext<Menu>().player;
        player.at = touch.p;
        if (player.playerId != PlayerId()) showPlayerMenyUI(std::move(player));
    });
}
