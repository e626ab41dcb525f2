#include "content/builder/Builder.h"
#include "content/builder/Files.h"
#include "content/drawings/Drawing.h"
#include "content/figures/Painter.h"
#include "content/icons/Icon.h"
#include "content/layout/ShowScreen.h"
#include "content/pictures/Book.h"
#include "content/sound/Mastering.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "platform/zr/Update.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <unistd.h>

static constexpr const char* usage = R"(build-content [--check] [--root FOLDER] [--shelf FOLDER]
    makes what changed of the content package, build/content; --check also lists
    pictures and texts without a source and layouts that are too tight, and ends
    with 1 if there are any; through a shelf, worktrees share what they make
build-content --preview SCREEN FILE.png [NODE...]
    a screen as its layout says; hidden nodes that are named are shown
build-content --picture NAME FILE.png [SCALE]
    one picture of the interface
build-content --sketch SOURCE FILE.png [SCALE] [ACTION]
    a .drawing, or a .figure as it stands or acts, straight from its text
build-content --update OLDER NEWER FOLDER
    what a server hands out to turn one content package into another
build-content --hear RECORDING [SECONDS]
    how loud the game was in each stretch of a recording (docs/world.md)
build-content --words
    what icons can be made of
)";

static void save(const content::Image& image, const char* file) {
    std::string bytes = content::png(image);
    std::ofstream(file, std::ios::binary).write(bytes.data(), std::streamsize(bytes.size()));
}

static void savePicture(const content::BuildOptions& options, const std::string& name, const char* file, double scale) {
    content::PictureBook book{content::Sources(options)};
    content::Canvas picture = std::move(book.paint(name, scale).image);
    cairo_set_operator(picture, CAIRO_OPERATOR_DEST_OVER);
    content::fill(picture, content::roundRect(-200, -200, 4000, 4000, 0), content::rgb(0x5c7a6a));
    save(picture.image(), file);
}

// For --sketch, which writes no results.
struct ReadOnlyWork : content::Work {
    explicit ReadOnlyWork(const content::BuildOptions& options) : sources(options) {}
    std::string read(const std::string& file) override { return sources.read(file); }
    std::string readResult(const std::string& result) override { return sources.readResult(result); }
    void write(const std::string&, std::string_view) override {}
    void watch(const std::string&) override {}
    void note(const std::string&) override {}
    content::Sources sources;
};

static content::Image sketchOfDrawing(content::Work& work, const std::string& source, float scale) {
    const content::drawings::Drawing drawing = content::drawings::readDrawing(work, source);
    Rect all = drawing.pieces.empty() ? Rect{0, 0, 1, 1} : boundsOf(drawing.pieces[0]);
    for (const content::drawings::Piece& piece : drawing.pieces) {
        const Rect box = boundsOf(piece);
        const float right = std::max(all.maxX(), box.maxX()), low = std::max(all.maxY(), box.maxY());
        all.x = std::min(all.x, box.x), all.y = std::min(all.y, box.y);
        all.width = right - all.x, all.height = low - all.y;
    }
    return paintStill(drawing, {.part = all, .scale = scale});
}

static content::Image sketchOfFigure(content::Work& work, const std::string& source, float scale,
                                     const std::string& wanted) {
    using namespace content::figures;
    Figure figure = readFigure(work, source);
    figure.scale *= scale;
    figure.width = int(float(figure.width) * scale), figure.height = int(float(figure.height) * scale);
    figure.lift = int(float(figure.lift) * scale);
    auto action = std::ranges::find(figure.actions, wanted, &Action::name);
    if (action == figure.actions.end()) fail(source + " has no action " + wanted);
    Painter painter(figure);
    Mesh mesh;
    content::Image image;
    play(figure, *action, [&](const Pose& pose, std::vector<Cloth>& cloths, int frame) {
        if (frame > 0) return;
        buildMesh(figure, *action, pose, cloths, mesh);
        image = painter.paint(mesh, downRight);
    });
    return image;
}

// Measures a recording made by SDL's disk driver: floating-point samples, left and right in turn.
static void measureRecording(const char* file, double seconds) {
    using namespace content::sound;
    std::ifstream in(file, std::ios::binary);
    if (!in) fail(std::string(file) + " can't be read");
    std::printf("   from  loudest 0.4 s    peak  clipped\n");
    for (int stretch = 0; in; ++stretch) {
        std::vector<float> samples(samplesIn(seconds) * 2);
        in.read(reinterpret_cast<char*>(samples.data()), std::streamsize(samples.size() * sizeof(float)));
        Stereo heard(std::size_t(in.gcount()) / (2 * sizeof(float)));
        float peak = 0;
        int clipped = 0;
        for (std::size_t i = 0; i < heard.size() * 2; ++i) {
            (i % 2 ? heard.right : heard.left)[i / 2] = samples[i];
            peak = std::max(peak, std::abs(samples[i]));
            clipped += std::abs(samples[i]) >= 1;
        }
        if (heard.size() == 0) break;
        std::printf("%5.0f s   %6.1f LUFS   %5.2f  %7d\n", stretch * seconds, loudestMoment(heard, 0.4), peak, clipped);
    }
}

// Writes the content's checksum, by which the client knows whether its downloads belong to this installation.
static void writeVersion(const content::BuildOptions& options, std::uint64_t sum) {
    Value version = parseJson(engine::readFile(options.root / "content" / update::versionFile));
    version.set("contentSum", std::to_string(sum));
    const std::string file = options.package / update::versionFile, text = toJson(version, true);
    if (!std::filesystem::exists(file) || engine::readFile(file) != text) engine::writeFile(file, text);
}

int main(int count, char** words) try {
    content::BuildOptions options{.root = CONTENT_ROOT, .code = content::compiledCode()};
    if (count == 2 && !std::strcmp(words[1], "--words")) return content::icons::listVocabulary(), 0;
    if (count > 3 && !std::strcmp(words[1], "--preview"))
        return content::showScreen(options, words[2], words[3], {words + 4, words + count}), 0;
    if (count >= 4 && !std::strcmp(words[1], "--picture"))
        return savePicture(options, words[2], words[3], count > 4 ? std::atof(words[4]) : 2), 0;
    if (count >= 4 && !std::strcmp(words[1], "--sketch")) {
        ReadOnlyWork work(options);
        const std::string source = words[2], action = count > 5 ? words[5] : "stand";
        const float scale = count > 4 ? float(std::atof(words[4])) : 1;
        save(source.ends_with(".figure") ? sketchOfFigure(work, source, scale, action)
                                         : sketchOfDrawing(work, source, scale),
             words[3]);
        return 0;
    }
    if (count >= 3 && !std::strcmp(words[1], "--hear"))
        return measureRecording(words[2], count > 3 ? std::atof(words[3]) : 10), 0;
    if (count == 5 && !std::strcmp(words[1], "--update")) {
        std::printf("the update to version %lld is in %s\n",
                    (long long)update::makeUpdate(words[2], words[3], words[4]), words[4]);
        return 0;
    }
    if (count == 2 && (!std::strcmp(words[1], "--help") || !std::strcmp(words[1], "-h")))
        return std::printf("%s", usage), 0;
    bool check = false;
    for (int i = 1; i < count; ++i) {
        if (!std::strcmp(words[i], "--check")) check = true;
        else if (!std::strcmp(words[i], "--root") && i + 1 < count) options.root = words[++i];
        else if (!std::strcmp(words[i], "--shelf") && i + 1 < count) options.shelf = words[++i];
        else return std::fprintf(stderr, "%s", usage), 2;
    }
    options.package = options.root / "build/content";
    options.parts = options.root / "build/content-parts";
    const bool onTerminal = isatty(2);
    auto start = std::chrono::steady_clock::now(), told = start;
    options.progress = [&](int ended, int all) {  // shown after each job in a terminal, but only now and then in a pipe
        constexpr auto between = std::chrono::seconds(10);
        auto now = std::chrono::steady_clock::now();
        if (!onTerminal && now - told < between) return;
        std::fprintf(stderr, onTerminal ? "\rcontent: %d of %d\033[K" : "content: %d of %d\n", ended, all);
        told = now;
    };
    content::Outcome outcome = content::build(content::allKinds(), options);
    writeVersion(options, outcome.sum);
    if (onTerminal) std::fprintf(stderr, "\r\033[K");
    std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    if (check)
        for (const std::string& note : outcome.notes) std::printf("%s\n", note.c_str());
    for (const std::string& error : outcome.errors) std::fprintf(stderr, "%s\n", error.c_str());
    if (outcome.made)
        std::printf("content: %d made, %d unchanged, in %.1f s\n", outcome.made, outcome.kept, taken.count());
    return outcome.errors.empty() && (!check || outcome.notes.empty()) ? 0 : 1;
} catch (const std::exception& error) {
    return std::fprintf(stderr, "%s\n", error.what()), 1;
}
