// build-content [--check] [--root FOLDER]: makes what changed of the sample content; the package is build/content.
// build-content words: what icons can be made of.
// build-content --preview SCREEN FILE.png [NODE...]: a screen as its layout says; hidden nodes that are named are shown.
#include "content/builder/Builder.h"
#include "content/icons/Icon.h"
#include "content/layout/ShowScreen.h"

#include <chrono>
#include <cstdio>
#include <cstring>
#include <unistd.h>

int main(int count, char** words) try {
    content::Place place{.root = CONTENT_ROOT, .code = content::compiledCode()};
    if (count == 2 && !std::strcmp(words[1], "words")) return content::icons::listVocabulary(), 0;
    if (count > 3 && !std::strcmp(words[1], "--preview")) return content::showScreen(place, words[2], words[3], {words + 4, words + count}), 0;
    bool check = false;
    for (int i = 1; i < count; ++i) {
        if (!std::strcmp(words[i], "--check")) check = true;
        else if (!std::strcmp(words[i], "--root") && i + 1 < count) place.root = words[++i];
        else return std::fprintf(stderr, "usage: build-content [--check] [--root FOLDER] | words | --preview SCREEN FILE.png [NODE...]\n"), 2;
    }
    place.package = place.root / "build/content";
    place.parts = place.root / "build/content-parts";
    place.talks = isatty(2);
    auto start = std::chrono::steady_clock::now();
    content::Outcome outcome = content::build(content::allKinds(), place);
    if (place.talks) std::fprintf(stderr, "\r\033[K");
    std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    if (check) for (const std::string& note : outcome.notes) std::printf("%s\n", note.c_str());
    for (const std::string& error : outcome.errors) std::fprintf(stderr, "%s\n", error.c_str());
    if (outcome.made) std::printf("content: %d made, %d unchanged, in %.1f s\n", outcome.made, outcome.kept, taken.count());
    return outcome.errors.empty() ? 0 : 1;
} catch (const std::exception& error) {
    return std::fprintf(stderr, "%s\n", error.what()), 1;
}
