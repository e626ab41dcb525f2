// The kinds "layouts" (*.layout) and "window-pictures" (composed for layouts).

#include "content/layout/BookPictures.h"
#include "content/layout/Layouts.h"
#include "content/pictures/Paths.h"
#include "content/shared/Font.h"
#include "content/shared/Sheet.h"
#include "platform/base/PackageFile.h"

#include <map>

namespace content::layout {

namespace {

// makeLayouts writes one part per layout file here, and planPictures reads them all back.
constexpr const char* composedFolder = "parts/composed";

struct ComposedPictures {
    std::vector<Composed> pictures;
    RECORD(pictures)
};

std::string titleOf(const std::string& file) {  // unique for each source
    // Slashes become dashes so that each part lies directly in composedFolder: bag/main.layout
    // gives bag-main.
    std::string title = file.substr(0, file.rfind('.'));
    std::replace(title.begin(), title.end(), '/', '-');
    return title;
}

// Compiles one layout file. Each screen is written twice, as a tree and, with List after its path,
// as a flat list; the pictures composed for all its screens go into one part.
void makeLayouts(const std::string& file, const PictureBook& book, const BookPictures& pictures, Work& work) {
    // The sizes of pictures and letters shape the result, but these sources don't pass through the
    // read function below, so they are watched by name.
    for (const std::string& source : book.files()) work.watch(source);
    work.watch(fontFile());
    auto read = [&](const std::string& name) { return work.read(name); };
    Mistakes mistakes;
    Lettering lettering(fontFile());
    Vocabulary shared = sharedVocabulary(read, mistakes);
    std::deque<Screen> screens = readScreens(file, {shared, pictures, lettering, read}, mistakes);
    // Comes before throwAny, or the advice would be lost whenever there is a mistake.
    for (const std::string& advice : mistakes.allAdvice()) work.note(advice);
    mistakes.throwAny();  // before anything is written: the earlier layouts stay
    ComposedPictures composed;
    for (const Screen& screen : screens) {
        LayoutNode node = screen.layout();
        work.write(screen.path, packed(node));
        work.write(screen.path + "List", packed(flat(node)));
        composed.pictures.insert(composed.pictures.end(), screen.composed.begin(), screen.composed.end());
    }
    if (!composed.pictures.empty()) work.write(composedFolder + ("/" + titleOf(file)), packed(composed));
}

// Plans one job for each layout file except the common vocabulary. The jobs hold book and pictures
// by shared pointer, as they outlive this function.
std::vector<Job> planLayouts(Project& project) {
    auto book = std::make_shared<const PictureBook>(project);
    auto pictures = std::make_shared<const BookPictures>(book, 0.25);  // only their sizes count
    std::string bookFiles;                                             // a new one may give a picture another size
    for (const std::string& file : book->files()) bookFiles += file + "\n";
    std::vector<Job> jobs;
    for (const std::string& file : project.files(".layout")) {
        if (file == commonVocabulary) continue;
        jobs.push_back({.name = file, .settings = bookFiles, .work = [=](Work& work) {
            makeLayouts(file, *book, *pictures, work);
        }});
    }
    return jobs;
}

// ---- composed pictures

void paint(const Composed& composed, const Pictures& pictures, cairo_t* to) {
    // Layers may begin at -bleed. With a bleed of 3, a layer at x -3 lands at 0, and a width of
    // 200 needs a canvas of 206, which makePicture provides.
    cairo_translate(to, composed.bleed, composed.bleed);
    for (const Composed::Layer& layer : composed.layers) {
        if (layer.tiled) pictures.tile(to, layer.picture, layer.x, layer.y, layer.width, layer.height, layer.alpha);
        else pictures.draw(to, layer.picture, layer.x, layer.y, layer.width, layer.height, layer.alpha);
    }
}

void makePicture(const Composed& composed, const std::shared_ptr<const PictureBook>& book, Work& work) {
    for (const std::string& source : book->files()) work.watch(source);
    constexpr float scale = 2;
    constexpr int largest = 4096;  // a bar may be as wide as the window
    Canvas canvas(composed.width + 2 * composed.bleed, composed.height + 2 * composed.bleed, scale);
    paint(composed, BookPictures(book, scale), canvas);
    PictureIndex index;
    for (Sheet& sheet : makeSheets({{composed.name, canvas.image()}}, scale, largest)) {
        sheet.record.image = "ui/sheets/" + composed.name + ".png";
        work.write(sheet.record.image, png(sheet.image));
        index.sheets.push_back(std::move(sheet.record));
    }
    work.write(sheetRecords + composed.name, packed(index));
}

// Plans one job for each name among the composed pictures of all layout files. A name that returns
// with the same contents is skipped; with other contents it stops the planning.
std::vector<Job> planPictures(Project& project) {
    auto book = std::make_shared<const PictureBook>(project);
    std::map<std::string, std::string> known;  // contents by name; equal nodes share a picture
    std::vector<Job> jobs;
    for (const std::string& part : project.resultsIn(composedFolder)) {
        for (const Composed& composed : unpacked<ComposedPictures>(project.readResult(part), part).pictures) {
            // The written bytes serve as the comparison: two pictures are equal if every recorded
            // field is.
            Writer all;
            write(all, composed);
            auto [same, isNew] = known.try_emplace(composed.name, all.bytes);
            if (same->second != all.bytes) {
                fail("layouts put " + composed.name + " together in two ways: name one of them, baked=feature.name");
            }
            if (!isNew) continue;
            // Added only after the comparison. The map keeps its own copy without fingerprints, so
            // a later equal picture still matches, while a changed source picture changes the
            // settings of the job.
            for (const Composed::Layer& layer : composed.layers) all.bytes += book->fingerprint(layer.picture);
            jobs.push_back({.name = composed.name, .settings = all.bytes, .seconds = 0.3, .work = [=](Work& work) {
                makePicture(composed, book, work);
            }});
        }
    }
    return jobs;
}

const AddKind layouts{{.name = "layouts", .plan = planLayouts}};
// Has to come after the layouts, because planPictures reads the parts that their jobs write.
const AddKind pictures{{.name = "window-pictures", .after = {"layouts"}, .plan = planPictures}};

}

}
