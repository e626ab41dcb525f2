// config/frame.table: what the client must know before a figure's files are loaded.
#include "config/FrameRow.h"
#include "content/figures/Figure.h"
#include "content/figures/Models.h"
#include "core/utils/CellText.h"
#include "platform/base/PackageFile.h"
#include "platform/formats/Paths.h"

namespace content::figures {

namespace {

// Rows come from the same list and figures that `paintModel` uses, so names and numbers of frames
// agree with the painted files. `row` refers into the vector and would dangle after the next
// `emplace_back`; it must be filled within its own round.
void makeFrameTable(Work& work) {
    std::vector<FrameRow> rows;
    for (const Model& model : readModels(work.lines("content/figures/models.txt"))) {
        Figure figure = readNamedBy(model.line, [&] { return readFigure(work, model.figure); });
        FrameRow& row = rows.emplace_back(FrameRow{.id = model.id, .ext = model.ext, .replaceId = model.replaceId});
        row.offsetY = model.worn ? 0 : float(figure.lift);  // worn things have their wearer's offset
        for (const Action& action : figure.actions) {
            row.frame.push_back({.name = action.name, .frames = action.frames, .delay = action.delay});
        }
    }
    work.write(paths::table("frame"), packed(tableOf(rows)));
}

// All rows share one file, so there is a single job.
AddKind frames{
    {.name = "frames", .plan = [](Project&) { return std::vector<Job>{{.name = "frame", .work = makeFrameTable}}; }}};

}

}
