/*
 * Paints one source as a picture without running a build. The file's ending decides the way: a
 * figure is posed in the first frame of the given action, anything else is read as a drawing and
 * shown in full. Both ways read through a Work that drops what is written, watched or noted, so
 * the results of the last build stay as they are.
 */
#include "content/builder/Commands.h"
#include "content/drawings/Drawing.h"
#include "content/figures/Painter.h"

namespace content {

namespace {

struct ReadOnlyWork : Work {
    explicit ReadOnlyWork(const BuildOptions& options) : sources(options) {}
    std::string read(const std::string& file) override { return sources.read(file); }
    std::string readResult(const std::string& result) override { return sources.readResult(result); }
    void write(const std::string&, std::string_view) override {}
    void watch(const std::string&) override {}
    void note(const std::string&) override {}
    Sources sources;
};

Image sketchOfDrawing(Work& work, const std::string& source, float scale) {
    const drawings::Drawing drawing = drawings::readDrawing(work, source);
    // Starts with the first piece, because a fixed rectangle would become part of the picture's
    // bounds. Without pieces, 1 by 1 is painted.
    Rect all = drawing.pieces.empty() ? Rect{0, 0, 1, 1} : boundsOf(drawing.pieces[0]);
    for (const drawings::Piece& piece : drawing.pieces) all = all.unite(boundsOf(piece));
    return paintStill(drawing, {.part = all, .scale = scale});
}

Image sketchOfFigure(Work& work, const std::string& source, float scale, const std::string& wanted) {
    using namespace figures;
    Figure figure = readFigure(work, source);
    // The size has to change before the Painter is made from the figure. Whole numbers lose their
    // fraction: a width of 25 at scale 0.5 becomes 12.
    figure.scale *= scale;
    figure.width = int(float(figure.width) * scale);
    figure.height = int(float(figure.height) * scale);
    figure.lift = int(float(figure.lift) * scale);
    auto* action = findIn(figure.actions, wanted, &Action::name);
    if (!action) fail(source + " has no action " + wanted);
    Painter painter(figure);
    Mesh mesh;
    Image image;
    play(figure, *action, [&](const Pose& pose, std::vector<Cloth>& cloths, int frame) {
        // Without this, each later frame would replace the picture of frame 0.
        if (frame > 0) return;
        buildMesh(figure, *action, pose, cloths, mesh);
        image = painter.paint(mesh, downRight);
    });
    return image;
}

}

Image sketch(const BuildOptions& options, const std::string& source, float scale, const std::string& action) {
    ReadOnlyWork work(options);
    return source.ends_with(".figure") ? sketchOfFigure(work, source, scale, action)
                                       : sketchOfDrawing(work, source, scale);
}

}
