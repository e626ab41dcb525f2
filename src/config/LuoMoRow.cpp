#include "config/LuoMoRow.h"

#include "core/utils/TableLoader.h"

TABLE(neigong, LuoMoRow)
TABLE(neikung_pratice_cfg, PracticeRow)

const PracticeRow* conf::practice(int art, int level) {
    constexpr int levelsOfArt = 100;
    bool isLevel = level >= 1 && level < levelsOfArt;
    return isLevel ? neikung_pratice_cfg().find(art * levelsOfArt + level) : nullptr;
}
