// The kinds "pictures" (sheets and single files) and "picture-index" (ui/pictures.index).

#include "content/pictures/Book.h"
#include "content/pictures/Names.h"
#include "content/pictures/Paths.h"
#include "content/shared/Font.h"
#include "content/shared/Mistakes.h"
#include "content/shared/Sheet.h"
#include "platform/base/PackageFile.h"
#include "platform/formats/Paths.h"

#include <algorithm>
#include <filesystem>
#include <memory>

namespace content {

namespace {

constexpr float sheetScale = 2;  // crisp in windows of any size
constexpr int filesPerJob = 12;

// Sheets with these titles are small, because a screen shows few of their pictures. "shop-borrowed" has the shared
// pictures that only the shop uses.
constexpr std::string_view captions = "captions", byRule = "by-rule", borrowed = "-borrowed";
// roomAround is added to a picture's longer side, in pixels, before it is compared with the size
// of a sheet.
constexpr int largeSheet = 2048, smallSheet = 1024, roomAround = 2;

using Names = std::vector<std::string>;
using Book = std::shared_ptr<const PictureBook>;
using Mentions = std::map<std::string, std::vector<std::string>>;

std::string settingsOf(const PictureBook& book, const Names& names) {
    std::string all;
    // The name is needed beside the fingerprint, which holds only the resolved one: two names that
    // are "like" the same picture can still differ in the borders written in them.
    for (const std::string& name : names) all += name + " " + book.fingerprint(name) + "\n";
    return all;
}

// Paints these pictures on sheets of their own, and writes the sheets' records to parts/.
Job sheetJob(const Book& book, const std::string& title, const Names& names, int largest) {
    // The work runs after planning is over, so it holds copies of the title and the names, and its
    // share in the book keeps that alive.
    return {.name = title,
            .settings = settingsOf(*book, names),
            .seconds = double(names.size()) * 0.02,
            .work = [=](Work& work) {
        // The font shapes the captions but is not part of the settings, so it must be watched
        // separately.
        work.watch(fontFile());
        std::vector<Picture> pictures;
        Mistakes mistakes;
        for (const std::string& name : names)
            mistakes.attempt([&] { pictures.push_back({name, book->paint(name, sheetScale).image.image()}); });
        // Throws after all pictures were tried but before anything is written, so a failed job
        // reports every wrong name and leaves no partial sheets.
        mistakes.throwAny();
        // One picture too large for the small size moves the whole title to large sheets. At 1024,
        // a side of 1022 pixels still fits and 1023 does not.
        bool hasLarge = std::ranges::any_of(pictures, [=](const Picture& picture) {
            return std::max(picture.image.width, picture.image.height) + roomAround > largest;
        });
        PictureIndex index;
        for (Sheet& sheet : makeSheets(pictures, sheetScale, hasLarge ? largeSheet : largest)) {
            // The first sheet has no number and the next ones count from 2: "theme.png",
            // "theme2.png". The number depends on the sheets already in the index, so it must be
            // made before the push_back below.
            std::string number = index.sheets.empty() ? "" : std::to_string(index.sheets.size() + 1);
            sheet.record.image = "ui/sheets/" + title + number + ".png";
            work.write(sheet.record.image, png(sheet.image));
            index.sheets.push_back(std::move(sheet.record));
        }
        work.write(sheetRecords + title, packed(index));
    }};
}

// Wide pictures are soft paintings: one pixel per unit is enough.
bool isPainting(const PictureBook& book, const std::string& name) { return book.source(name).line.width > 640; }

// Writes each picture to a file of its own: a painting would fill a sheet, and other pictures are requested as files.
// The index lists them too, so that their size is known before they are loaded.
Job filesJob(const Book& book, const std::string& title, const Names& names) {
    return {.name = title,
            .settings = settingsOf(*book, names),
            .seconds = double(names.size()) * 0.03,
            .work = [=](Work& work) {
        work.watch(fontFile());
        PictureIndex index;
        for (const std::string& name : names) {
            double scale = isPainting(*book, name) ? 1 : sheetScale;
            Image image = book->paint(name, scale).image.image();
            // Names that are paths are written exactly there, because they are requested that way.
            // Only paintings have no path of their own and get one beside the sheets.
            std::string path = isFile(name) ? name : "ui/sheets/" + name + ".jpg";
            // JPEG has no transparency, so a picture that needs it is stored as PNG data even
            // under a .jpg path. Whatever loads it must go by the content, not by the ending.
            work.write(path, path.ends_with(".jpg") && isOpaque(image) ? jpeg(image) : png(image));
            // Pixels divided by the scale give units again: 1400 pixels are 700 units at scale 2,
            // but 1400 for a painting at scale 1.
            FrameRecord frame{.name = name,
                              .width = image.width,
                              .height = image.height,
                              .size = {float(image.width / scale), float(image.height / scale)}};
            // Each file counts as a sheet with a single frame, so readers of the index need no
            // second format.
            index.sheets.push_back({path, image.width, image.height, float(scale), {frame}});
        }
        work.write(sheetRecords + title, packed(index));
    }};
}

void addJobs(std::vector<Job>& jobs, const Book& book, const std::string& title, const Names& names) {
    Names frames, files;
    for (const std::string& name : names) (isFile(name) || isPainting(*book, name) ? files : frames).push_back(name);
    bool isSmall = title == captions || title == byRule || title.ends_with(borrowed);
    if (!frames.empty()) jobs.push_back(sheetJob(book, title, frames, isSmall ? smallSheet : largeSheet));
    // Files are painted in groups, so that a change to one repeats only its group: 30 files make
    // jobs of 12, 12 and 6, ending in -files-0 to -files-2.
    for (std::size_t start = 0; start < files.size(); start += filesPerJob) {
        Names some(files.begin() + std::ptrdiff_t(start),
                   files.begin() + std::ptrdiff_t(std::min(files.size(), start + filesPerJob)));
        jobs.push_back(filesJob(book, title + "-files-" + std::to_string(start / filesPerJob), some));
    }
}

// "src/modules/shop/content/goods.pictures" is "shop-goods", "content/theme/theme.pictures" is "theme".
std::string titleOf(const std::filesystem::path& file) {
    const std::filesystem::path folder = file.parent_path(), feature = folder.parent_path().filename();
    const std::string name = file.stem();
    // The feature is the folder above "content". Without such a folder, the file's own name is
    // enough.
    return folder.filename() == "content" && !feature.empty() ? feature.string() + "-" + name : name;
}

// "shop" of "src/modules/shop/ui/Goods.cpp:12"; empty: the file belongs to no feature.
std::string featureOf(const std::string& mention) {
    constexpr std::string_view features = "src/modules/";
    if (!mention.starts_with(features)) return {};
    return mention.substr(features.size(), mention.find('/', features.size()) - features.size());
}

// The title of the sheet for one of the shared pictures. Code that composes a name mentions it without its number.
std::string sheetFor(std::string name, std::string_view shared, const Mentions& mentions) {
    auto found = mentions.find(name);
    // Takes digits off the end one by one until a mention fits: "qk.img.Stone12", "qk.img.Stone1",
    // "qk.img.Stone".
    while (found == mentions.end() && !name.empty() && std::isdigit(std::uint8_t(name.back()))) {
        name.pop_back();
        found = mentions.find(name);
    }
    std::string title(shared);
    if (found == mentions.end()) return title;
    std::string feature = featureOf(found->second.front());
    // A single mention from another feature keeps the picture on the shared sheet. So does one
    // from a table or from code outside the features, since featureOf() is empty for them.
    bool isItsOwn = std::ranges::all_of(found->second, [&](auto& place) { return featureOf(place) == feature; });
    return isItsOwn && !feature.empty() ? feature.append(borrowed) : title;
}

std::set<std::string> drawnPictures(const Project& project) {
    std::set<std::string> names;
    for (const std::string& record : project.resultsIn("parts/sheets")) {
        if (!record.starts_with("parts/sheets/drawn-")) continue;
        // Collects the paths of the images, not the names of their frames, because these pictures
        // are mentioned by path.
        for (const SheetRecord& sheet : unpacked<PictureIndex>(project.readResult(record), record).sheets)
            names.insert(sheet.image);
    }
    return names;
}

// The maps paint these themselves: "map/103/103.jpg", "map/103/boxes.jpg".
std::set<std::string> viewsOfMaps(const Project& project) {
    std::set<std::string> names;
    for (const std::string& file : project.files(".map")) {
        // A view belongs to the number read last, so "id" must come before "view" in a .map file.
        int map = 0;
        for (Line& line : project.lines(file)) {
            if (line.take("id")) {
                map = line.whole("the map's number");
                names.insert(paths::mapPicture(map));
            } else if (line.take("view")) {
                names.insert(paths::mapView(map, line.word("the view's name")));
            }
        }
    }
    return names;
}

// Code that composes a name has only its beginning: "qk.img.Stone" of "qk.img.Stone3".
bool beginsOthers(const std::string& name, const PictureBook& book) {
    // Looks only at lines with a full name; rules are not among lines().
    return std::ranges::any_of(book.lines(), [&](const PictureLine& line) { return line.name.starts_with(name); });
}

// Gathers names by sheet title in two rounds, first those with a line of their own, then mentioned
// names that only a rule covers, and turns each title into jobs. Two more jobs check the rules and
// report names without a proper source.
std::vector<Job> planPictures(Project& project) {
    auto book = std::make_shared<const PictureBook>(project);
    const Mentions mentions = picturesNamedIn(project, *book);
    std::map<std::string, Names> sheets;
    for (const PictureLine& line : book->lines()) {
        std::string title = titleOf(line.file);
        // Only captions are spread by use; all other sources keep their pictures together under
        // their own title.
        sheets[title == captions ? sheetFor(line.name, captions, mentions) : title].push_back(line.name);
    }
    std::string notes;
    const std::set<std::string> drawn = drawnPictures(project), views = viewsOfMaps(project);
    for (const auto& [name, places] : mentions) {
        // These names are painted elsewhere or were already placed in the first round. Adding one
        // again would put it on two sheets, which planIndex() refuses.
        if (book->hasOwn(name) || drawn.contains(name) || views.contains(name)) continue;
        bool isPainted = book->find(name);
        // A rule alone paints nothing: a picture exists for those names that something mentions.
        if (isPainted) sheets[sheetFor(name, byRule, mentions)].push_back(name);
        // A proper rule needs no note. The beginning of other names is probably completed by code,
        // so reporting it as missing would mislead.
        if (!book->isPlaceholder(name) || beginsOthers(name, *book)) continue;
        notes +=
            places[0] + ": " + name +
            (isPainted ? " has no source, a stand-in is shown\n" : " is missing: no source and no rule speaks of it\n");
    }
    std::vector<Job> jobs;
    for (const auto& [title, names] : sheets) addJobs(jobs, book, title, names);
    std::string rules;
    // The whole text of the sources is the setting, so any change to them repeats the check, even
    // of rules that no picture uses.
    for (const std::string& file : book->files()) rules += project.read(file);
    jobs.push_back({.name = "rules", .settings = rules, .work = [book](Work&) { book->checkRules(); }});
    jobs.push_back({.name = "names", .settings = notes, .work = [notes](Work& work) {
        // Every note ends with a line break, so find() always succeeds here, and the loop stops
        // right after the last one.
        for (std::size_t start = 0; start < notes.size(); start = notes.find('\n', start) + 1) {
            work.note(notes.substr(start, notes.find('\n', start) - start));
        }
    }});
    return jobs;
}

std::vector<Job> planIndex(Project& project) {
    std::string all;
    std::vector<std::string> records = project.resultsIn("parts/sheets");
    // The settings hold only the names of the records; their contents are read when the job runs.
    for (const std::string& name : records) all += name + "\n";
    return {{.name = "index", .settings = all, .work = [records](Work& work) {
        PictureIndex index;
        std::map<std::string, std::string> owners;
        for (const std::string& record : records) {
            for (SheetRecord& sheet : unpacked<PictureIndex>(work.readResult(record), record).sheets) {
                for (const FrameRecord& frame : sheet.frames) {
                    // Pictures are looked up by name, so a name may appear only once across all
                    // sheets. The message gives both places.
                    auto [owner, isNew] = owners.try_emplace(frame.name, sheet.image);
                    if (!isNew)
                        fail("picture " + frame.name + " is both on " + owner->second + " and on " + sheet.image);
                }
                // Moved only after the loop, which still needs the sheet's frames and its image
                // path.
                index.sheets.push_back(std::move(sheet));
            }
        }
        work.write(paths::pictureIndex, packed(index));
    }}};
}

// Planning reads finished results: the tables for addColumn() and the "drawn-" records for
// drawnPictures(). Without this order, names would be missed.
const AddKind pictures{{.name = "pictures", .after = {"tables", "drawings"}, .plan = planPictures}};
// Must follow whatever writes records to parts/sheets/, because planIndex() joins only those it
// finds there.
const AddKind index{{.name = "picture-index", .after = {"pictures", "fonts", "window-pictures"}, .plan = planIndex}};

}

}
