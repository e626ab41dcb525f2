// config/frame.table and config/effect.table: what the client must know before the files of figures and effects are
// loaded.
#include "config/EffectRow.h"
#include "config/FrameRow.h"
#include "content/figures/Effect.h"
#include "content/figures/Models.h"
#include "core/utils/CellText.h"
#include "platform/base/PackageFile.h"

namespace content::figures {

namespace {

void makeFrameTable(Work& work) {
    std::vector<FrameRow> rows;
    for (const Model& model : readModels(work.lines("content/figures/models.txt"))) {
        Figure figure = readFigure(work, model.figure);
        FrameRow& row = rows.emplace_back(FrameRow{.id = model.id, .ext = model.ext, .replaceId = model.replaceId});
        row.offsetY = model.worn ? 0 : float(figure.lift);  // worn things have their wearer's offset
        for (const Action& action : figure.actions) {
            row.frame.push_back({.name = action.name, .frames = action.frames, .delay = action.delay});
        }
    }
    work.write("config/frame.table", packed(tableOf(rows)));
}

void makeEffectTable(Work& work) {
    std::vector<EffectRow> rows;
    for (const Effect& effect : readEffects(work.lines("content/figures/effects.txt"))) {
        EffectRow row{.dirtype = effect.turning, .totalFrame = effect.frames, .delay = effect.delay};
        row.offsetX = float(effect.width / 2 - effect.footX);
        // Only effects of weapons have a `shrink`. They are placed with the weapon.
        row.offsetY = effect.shrink != 1 ? 0 : float(effect.footY - effect.height / 2);
        if (!effect.thing.empty() || !effect.drawing.empty())
            row.boundingbox = Rect{0, 0, float(effect.width * 2 / 3), float(effect.footY)};
        for (int id : effect.ids) rows.emplace_back(row).id = id;
    }
    work.write("config/effect.table", packed(tableOf(rows)));
}

AddKind tables{{.name = "figure tables", .plan = [](Project&) {
    return std::vector<Job>{{.name = "frame", .work = makeFrameTable}, {.name = "effect", .work = makeEffectTable}};
}}};

}

}
