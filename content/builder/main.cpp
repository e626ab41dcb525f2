#include "content/builder/Builder.h"
#include "content/builder/Files.h"
#include "content/icons/Icon.h"
#include "content/layout/ShowScreen.h"
#include "content/pictures/Book.h"
#include "platform/zr/Update.h"

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <unistd.h>

static constexpr const char* usage = R"(build-content [--check] [--root FOLDER] [--shelf FOLDER]
    makes what changed of the content package, build/content; --check also lists
    pictures without a source and layouts that are too tight; through a shelf,
    worktrees share what they make
build-content --preview SCREEN FILE.png [NODE...]
    a screen as its layout says; hidden nodes that are named are shown
build-content --picture NAME FILE.png [SCALE]
    one picture of the interface
build-content --update OLDER NEWER FOLDER
    what a server hands out to turn one content package into another
build-content --words
    what icons can be made of
)";

// On a dark ground, as most of it is seen.
static void showPicture(const content::Place& place, const std::string& name, const char* file, double scale) {
    content::PictureBook book{content::Sources(place)};
    content::theme::Canvas picture = std::move(book.paint(name, scale).image);
    cairo_set_operator(picture, CAIRO_OPERATOR_DEST_OVER);
    content::theme::fill(picture, content::theme::roundRect(-200, -200, 4000, 4000, 0), content::rgb(0x5c7a6a));
    std::string bytes = content::png(picture.image());
    std::ofstream(file, std::ios::binary).write(bytes.data(), std::streamsize(bytes.size()));
}

int main(int count, char** words) try {
    content::Place place{.root = CONTENT_ROOT, .code = content::compiledCode()};
    if (count == 2 && !std::strcmp(words[1], "--words")) return content::icons::listVocabulary(), 0;
    if (count > 3 && !std::strcmp(words[1], "--preview"))
        return content::showScreen(place, words[2], words[3], {words + 4, words + count}), 0;
    if (count >= 4 && !std::strcmp(words[1], "--picture"))
        return showPicture(place, words[2], words[3], count > 4 ? std::atof(words[4]) : 2), 0;
    if (count == 5 && !std::strcmp(words[1], "--update")) {
        std::printf("the update to version %lld is in %s\n",
                    (long long)update::makeUpdate(words[2], words[3], words[4]), words[4]);
        return 0;
    }
    bool check = false;
    for (int i = 1; i < count; ++i) {
        if (!std::strcmp(words[i], "--check")) check = true;
        else if (!std::strcmp(words[i], "--root") && i + 1 < count) place.root = words[++i];
        else if (!std::strcmp(words[i], "--shelf") && i + 1 < count) place.shelf = words[++i];
        else return std::fprintf(stderr, "%s", usage), 2;
    }
    place.package = place.root / "build/content";
    place.parts = place.root / "build/content-parts";
    place.talks = isatty(2);
    auto start = std::chrono::steady_clock::now();
    content::Outcome outcome = content::build(content::allKinds(), place);
    if (place.talks) std::fprintf(stderr, "\r\033[K");
    std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    if (check)
        for (const std::string& note : outcome.notes) std::printf("%s\n", note.c_str());
    for (const std::string& error : outcome.errors) std::fprintf(stderr, "%s\n", error.c_str());
    if (outcome.made)
        std::printf("content: %d made, %d unchanged, in %.1f s\n", outcome.made, outcome.kept, taken.count());
    return outcome.errors.empty() ? 0 : 1;
} catch (const std::exception& error) {
    return std::fprintf(stderr, "%s\n", error.what()), 1;
}
