/*
 * Turns figure numbers into config rows, and those into model ids, heights and scales. row() does
 * the basic lookup, and its callers turn a null result into a default. Mount heights and drawn
 * stand models go through drawnMount() instead, which follows the resource manager's choice when
 * another model is drawn in place of the mount's own.
 */
#include "qkgame/model/vo/FigureLookup.h"

#include "config/FrameRow.h"
#include "protocol/LoginProtocol.h"
#include "qkgame/ResManager.h"
#include "qkgame/define/ObjectConsts.h"

namespace FigureLookup {

// Null means that nothing is worn or that the table is empty. For an unknown figure the row
// returned has a different id, so a caller who needs an exact match must compare ids.
const FigureRow* row(const char* table, int figure) {
    if (figure <= 0) return nullptr;
    const Table<FigureRow>& figures = conf::figure(table);
    if (const FigureRow* found = figures.find(figure)) return found;
    warnOnce("no figure " + std::to_string(figure) + " in " + table);
    return figures.rows().empty() ? nullptr : &figures.rows().front();
}

int modelOf(const char* table, int figure) {
    const FigureRow* found = row(table, figure);
    return found ? found->res_id : 0;
}

int standModelOf(int ride) {
    const FigureRow* mount = row("mount_model", ride);
    return mount ? mount->stand_id.value_or(0) : 0;
}

static const FigureRow* drawnMount(int ride, bool byStandModel = false) {
    const FigureRow* mount = row("mount_model", ride);
    if (!mount) return nullptr;
    // The same kind of model id must be used for the question to the resource manager and for the
    // search below, or a stand model could be compared with a usual one.
    auto keyOf = [&](const FigureRow& one) { return byStandModel ? one.stand_id.value_or(0) : one.res_id; };
    int drawn = ResManager::drawnModel(keyOf(*mount));
    if (drawn == keyOf(*mount)) return mount;
    for (const FigureRow& other : conf::figure("mount_model").rows()) {
        // If the mount's key is 500 and 300 is drawn for it, the first row whose key is 300
        // answers.
        if (keyOf(other) == drawn) return &other;
    }
    // No mount has the drawn model, so the heights and stand model of the original mount are kept.
    return mount;
}

float rideUpHeight(int ride) {
    const FigureRow* mount = drawnMount(ride);
    return mount ? mount->mount_high.value_or(0) : 0;
}

float rideStandHeight(int ride) {
    const FigureRow* mount = drawnMount(ride);
    return mount ? mount->warhorse_high.value_or(0) : 0;
}

int drawnStandModelOf(int ride, bool byStandModel) {
    const FigureRow* mount = drawnMount(ride, byStandModel);
    return mount ? mount->stand_id.value_or(0) : 0;
}

// Any value other than SEX_MAN gets the female dress; the swim and shadow models follow the same
// rule.
int plainDressOf(int sex) { return sex == SEX_MAN ? 21010001 : 21010010; }

int swimModelOf(int sex) { return sex == SEX_MAN ? ObjectConsts::MaleSwimModelID : ObjectConsts::FemaleSwimModelID; }

int shadowModelOf(int sex) {
    return sex == SEX_MAN ? ObjectConsts::MaleShadowModelID : ObjectConsts::FemaleShadowModelID;
}

float hurtOffsetOf(int model) {
    // The offset must fit the model that is really drawn, so a replacement is resolved before the
    // lookup.
    const FrameRow* frame = conf::frame().find(ResManager::drawnModel(model));
    return frame ? frame->hurtEffectOffsetY : 0;
}

}

int HumanFigure::getBodyModelId() const {
    const FigureRow* dress = FigureLookup::row("dress", getDressId());
    // row() answers an unknown costume with the table's first row. Comparing ids detects that, and
    // the plain dress for the figure's sex is used instead, as it is when no costume is worn.
    if (dress && dress->id == getDressId()) return dress->res_id;
    return FigureLookup::modelOf("dress", FigureLookup::plainDressOf(getSex()));
}

float HumanFigure::getArmsKnifeLightScale() const {
    const FigureRow* arms = FigureLookup::row("arms_model", getArms());
    return arms ? arms->knifelight_scale.value_or(1) : 1;
}
