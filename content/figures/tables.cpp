// config/frame.table and config/effect.table: what the client has to know of figures and effects before their files are in.
#include "content/figures/Effect.h"
#include "content/figures/Models.h"
#include "platform/base/PackageFile.h"
#include "platform/formats/Tables.h"

#include <fmt/format.h>

namespace content::figures {

namespace {

void makeFrameTable(Work& work) {
    TableRecord table{{"id", "scale", "ext", "replaceId", "offsetX", "offsetY", "hurtEffectOffsetY", "headInfoOffsetY", "boundingbox", "frame"}, {}};
    for (const Model& model : readModels(work.lines("content/figures/models.txt"))) {
        Figure figure = readFigure(work, model.figure);
        std::string actions;
        for (const Action& action : figure.actions) actions += fmt::format("{}{},{},{}", actions.empty() ? "" : ";", action.name, action.frames, action.delay);
        int offset = model.worn ? 0 : figure.lift;      // what is worn lies where the wearer does
        table.rows.push_back({std::to_string(model.id), "100", "", "0", "0", std::to_string(offset), "0", "0", "", actions});
    }
    work.write("config/frame.table", packed(table));
}

void makeEffectTable(Work& work) {
    TableRecord table{{"id", "dirtype", "totalFrame", "delay", "scalex", "scaley", "offsetX", "offsetY", "ext", "replaceId", "boundingbox"}, {}};
    for (const Effect& effect : readEffects(work.lines("content/figures/effects.txt"))) {
        for (int id : effect.ids) {
            // A blade's light lies where its owner does, all else by its foot point.
            int x = effect.width / 2 - effect.footX, y = effect.shrink != 1 ? 0 : effect.footY - effect.height / 2;
            std::string box = effect.thing.empty() ? "" : fmt::format("0,0,{},{}", effect.width * 2 / 3, effect.footY);
            table.rows.push_back({std::to_string(id), effect.turning ? "1" : "0", std::to_string(effect.frames), fmt::format("{}", effect.delay),
                                  "1", "1", std::to_string(x), std::to_string(y), "", "0", box});
        }
    }
    work.write("config/effect.table", packed(table));
}

AddKind tables{{.name = "figure tables", .plan = [](Project&) {
    return std::vector<Job>{{.name = "frame", .work = makeFrameTable}, {.name = "effect", .work = makeEffectTable}};
}}};

}

}
