#include "modules/master/Figures.h"

#include "config/EffectRow.h"
#include "core/Config.h"
#include "core/managers/ExtPacks.h"

#include <algorithm>

template <class Row>
static const Row* rowOf(const Table<Row>& table, std::int64_t id, const std::string& what, const std::string& where) {
    const Row* row = table.find(id);
    if (!row) warnOnce("error! nofound " + what + "=" + std::to_string(id) + ", in " + where);
    return row;
}

static const FigureRow* figure(const char* table, std::int64_t id, const std::string& what) {
    return rowOf(conf::figure(table), id, what, what + " config");
}

const FigureRow* getDressConfig(std::int64_t id) { return rowOf(conf::figure("dress"), id, "dressId", "dress config"); }
const FigureRow* getArmsFigureConfig(std::int64_t id) { return figure("arms_model", id, "armsFigure"); }
const FigureRow* getWingFigureConfig(std::int64_t id) { return figure("wing_model", id, "wingFigure"); }
const FigureRow* getRideFigureConfig(std::int64_t id) { return figure("mount_model", id, "rideFigure"); }
const FigureRow* getExtkungFigureConfig(std::int64_t id) { return figure("extkung_model", id, "extkungFigure"); }
const FigureRow* getPetFigureConfig(std::int64_t id) { return figure("pet_armour_model", id, "petFigure"); }
const FigureRow* getPetArmsFigureConfig(std::int64_t id) { return figure("pet_arms_model", id, "petArmsFigure"); }

const StepRow* getPetConfig(std::int64_t id) { return rowOf(conf::steps("pet_armour_data"), id, "petId", "PetConfig"); }
const StepRow* getExtkungConfig(std::int64_t id) {
    return rowOf(conf::steps("extkung_data"), id, "extkungId", "ExtkungConfig");
}

static const FigureRow* standIn(const char* table, const FigureRow* own) {
    const EffectRow* effect = own ? conf::effect().find(own->show_id) : nullptr;
    if (!effect || !config().IsExt || !isExtMissing(*effect)) return nullptr;
    const std::vector<FigureRow>& rows = conf::figure(table).rows();
    auto found = std::ranges::find(rows, effect->replaceId, &FigureRow::show_id);
    return found == rows.end() ? nullptr : &*found;
}

const FigureRow* getReplaceDressConfig(std::int64_t id) { return standIn("dress", getDressConfig(id)); }
const FigureRow* getReplaceArmsFigureConfig(std::int64_t id) { return standIn("arms_model", getArmsFigureConfig(id)); }
const FigureRow* getReplaceWingFigureConfig(std::int64_t id) { return standIn("wing_model", getWingFigureConfig(id)); }
