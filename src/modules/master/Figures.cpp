/*
 * Finds the table rows for figure ids. The getters differ only in table and label: they go through
 * figure() to rowOf(), which does the lookup and the warning. innerArtFigure stands apart and
 * computes a number instead of returning a row.
 */
#include "modules/master/Figures.h"

#include "config/EffectRow.h"
#include "config/LuoMoRow.h"
#include "modules/master/Master.h"
#include "platform/base/Find.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"

#include <algorithm>

template <class Row>
static const Row* rowOf(const Table<Row>& table, std::int64_t id, const std::string& what, const std::string& where) {
    const Row* row = table.find(id);
    // An unknown wing 7 logs "error! nofound wingFigure=7, in wingFigure config", so the label
    // shows which getter was asked.
    if (!row) warnOnce("error! nofound " + what + "=" + std::to_string(id) + ", in " + where);
    return row;
}

static const FigureRow* figure(const char* table, std::int64_t id, const std::string& what) {
    return rowOf(conf::figure(table), id, what, what + " config");
}

const FigureRow* getArmsFigureConfig(std::int64_t id) { return figure("arms_model", id, "armsFigure"); }
const FigureRow* getWingFigureConfig(std::int64_t id) { return figure("wing_model", id, "wingFigure"); }
const FigureRow* getRideFigureConfig(std::int64_t id) { return figure("mount_model", id, "rideFigure"); }
const FigureRow* getExtkungFigureConfig(std::int64_t id) { return figure("extkung_model", id, "extkungFigure"); }
const FigureRow* getPetFigureConfig(std::int64_t id) { return figure("pet_armour_model", id, "petFigure"); }

int innerArtFigure(int effect) {
    constexpr int womansFigure = 10;
    // Both conditions must hold: for a woman, 3 becomes 13 if some neigong row has figure 3, and
    // otherwise stays 3.
    bool isWomans =
        master().attributes().sex == SEX_WOMAN && contains(conf::neigong().rows(), effect, &LuoMoRow::figure);
    return effect + (isWomans ? womansFigure : 0);
}
