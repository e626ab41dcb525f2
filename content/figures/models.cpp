// model/<id>/: a file for each action. Figures with `front` parts (mounts) have a second one with these.
#include "content/figures/Models.h"
#include "content/figures/Film.h"
#include "content/figures/Painter.h"
#include "platform/formats/ModelActions.h"
#include "platform/formats/Paths.h"

#include <set>

namespace content::figures {

// A line such as "7 wolf worn pack extra 3" gives model 7 the figure
// content/figures/texts/wolf.figure, marks it as worn, and sets the pack and the model that stands
// in. Both options may be left out, but `worn` must come before `pack`. A number may occur once.
std::vector<Model> readModels(std::vector<Line> lines) {
    std::vector<Model> models;
    std::set<int> known;
    for (Line& line : lines) {
        // Braces evaluate from left to right, so the number is read before the figure's name.
        Model model{.line = line,
                    .id = line.whole("a model's number"),
                    .figure = "content/figures/texts/" + line.word("a figure") + ".figure"};
        model.worn = line.take("worn");
        if (line.take("pack")) {
            model.ext = line.word("the pack's name");
            model.replaceId = line.whole("the model that stands in");
        }
        line.expectEnd();
        if (!known.insert(model.id).second) line.fail("model " + std::to_string(model.id) + " again");
        models.push_back(std::move(model));
    }
    return models;
}

namespace {

void paintModel(Work& work, const Model& model) {
    Figure figure = readNamedBy(model.line, [&] { return readFigure(work, model.figure); });
    checkPaints(figure);
    bool hasFront = std::any_of(figure.parts.begin(), figure.parts.end(), [](const Part& part) { return part.front; });
    Painter painter(figure);
    Mesh mesh;
    for (const Action& action : figure.actions) {
        // The number becomes part of the file's path, so an action without one stops the job at
        // that action's line.
        const int number = modelActionNumber(action.name);
        if (!number) action.line.fail("no model can do \"" + action.name + "\"");
        Film body(paths::modelAction(model.id, number, false), action.frames * directions);
        Film front(paths::modelAction(model.id, number, true), action.frames * directions);
        play(figure, action, [&](const Pose& pose, std::vector<Cloth>& cloths, int frame) {
            // One mesh serves all directions: only the painter's view changes.
            buildMesh(figure, action, pose, cloths, mesh);
            for (int direction = 0; direction < directions; ++direction) {
                // Frames lie direction by direction: with 8 frames, frame 3 of direction 2 has
                // place 2 * 8 + 3 = 19.
                int place = direction * action.frames + frame;
                body.put(place, painter.paint(mesh, Direction(direction)));
                // If a mount looks away, its neck is behind the rider.
                bool looksAway = direction == up || direction == upRight;
                // An empty mesh still fills its place, so both films keep the same numbering of
                // frames.
                if (hasFront) front.put(place, painter.paint(looksAway ? Mesh() : mesh, Direction(direction), true));
            }
        });
        body.write(work);
        if (hasFront) front.write(work);
    }
}

AddKind models{{.name = "models", .plan = [](Project& project) {
    std::vector<Job> jobs;
    for (const Model& model : readModels(project.lines("content/figures/models.txt")))
        jobs.push_back(
            {.name = std::to_string(model.id), .settings = model.figure, .seconds = 2, .work = [model](Work& work) {
            paintModel(work, model);
        }});
    return jobs;
}}};

}

}
