/*
 * Finds screens by name in the layout sources, compiles them and either writes a preview of one or
 * collects the mistakes in all. LayoutCompiler holds what both need: sources, pictures, fonts, the
 * shared vocabulary and one list of mistakes that all compiling adds to. It also keeps the
 * compiled screens, since the preview works with pointers to them.
 */
#include "content/layout/ShowScreen.h"

#include "content/builder/Files.h"
#include "content/layout/BookPictures.h"
#include "content/layout/Preview.h"
#include "content/shared/Font.h"
#include "platform/engine/Files.h"

#include <cstdio>

namespace content {

namespace {

// `name` may be "ShopUI", "ShopUISkin" or the whole path.
bool isCalled(const std::string& path, const std::string& name) {
    // The slash makes sure that a whole file name matches: "ShopUI" doesn't find
    // "ui/shop/BigShopUISkin".
    return path == name || path.ends_with("/" + name) || path.ends_with("/" + name + "Skin");
}

// Compiles layouts with the vocabulary, pictures and fonts of the current sources.
struct LayoutCompiler {
    LayoutCompiler(const BuildOptions& options, double scale)
        : project(options), pictures(std::make_shared<const PictureBook>(project), scale), lettering(fontFile()),
          shared(layout::sharedVocabulary(read, mistakes)), tools{shared, pictures, lettering, read} {}

    // Appending to a deque leaves its elements where they are, so screens returned earlier stay
    // valid when more files are compiled.
    const std::deque<layout::Screen>& compile(const std::string& file) {
        return files.emplace_back(layout::readScreens(file, tools, mistakes));
    }

    // Searches the raw text for "/ShopUI" first and compiles only files that mention it. A file
    // may mention the name without describing the screen; its mistakes are collected all the same.
    const layout::Screen& find(const std::string& name, const std::string& whatFor = "") {
        const std::string mention = "/" + std::filesystem::path(name).filename().string();
        for (const std::string& file : sources()) {
            if (read(file).find(mention) == std::string::npos) continue;
            for (const layout::Screen& screen : compile(file))
                if (isCalled(screen.path, name)) return screen;
        }
        fail("no layout describes a screen " + name + whatFor);
    }

    std::vector<std::string> sources() const {
        std::vector<std::string> all = project.files(".layout");
        std::erase(all, layout::commonVocabulary);
        return all;
    }

    // The order of the members matters, because they are initialized in it: `shared` needs `read`
    // and `mistakes`, `read` needs `project`, and `tools` is put together from those before it.
    Sources project;
    Mistakes mistakes;
    // Captures `this`, so a copy of the compiler would still read through the first one.
    layout::Vocabulary::Read read = [this](const std::string& file) { return project.read(file); };
    layout::BookPictures pictures;
    layout::Lettering lettering;
    layout::Vocabulary shared;
    layout::Tools tools;
    std::deque<std::deque<layout::Screen>> files;
};

}

void showScreen(const BuildOptions& options, const std::string& name, const std::string& pngFile,
                const std::vector<std::string>& shownNodes) {
    LayoutCompiler compiler(options, 1);
    std::vector<const layout::Screen*> shown{&compiler.find(name)};
    // Each screen may name another behind it, which goes to the front of the list because
    // preview() paints the first one first. The limit of four screens also ends a circle of
    // screens that name each other.
    while (!shown[0]->behind.empty() && shown.size() < 4) {
        const layout::Screen& front = *shown[0];
        shown.insert(shown.begin(), &compiler.find(front.behind, ", which " + front.path + " names as behind="));
    }
    for (const std::string& line : compiler.mistakes.all()) std::printf("%s\n", line.c_str());
    Image world = theme::paint("scene", theme::Spec(1280, 720, 1)).image.image();
    engine::writeFile(pngFile, png(layout::preview(shown, compiler.tools, world, shownNodes)));
}

std::vector<std::string> mistakesInAllScreens(const BuildOptions& options) {
    // Only the sentences are returned and no preview is painted, so the pictures can be small.
    LayoutCompiler compiler(options, 0.25);
    for (const std::string& file : compiler.sources()) compiler.compile(file);
    return compiler.mistakes.all();
}

}
