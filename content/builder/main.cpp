#include "content/builder/Builder.h"
#include "content/builder/Commands.h"
#include "content/icons/Icon.h"
#include "content/layout/ShowScreen.h"
#include "content/pictures/Book.h"
#include "content/shared/Words.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "platform/zr/Update.h"

#include <chrono>
#include <cstdio>
#include <unistd.h>

using namespace content;

namespace {

using Words = std::vector<std::string>;  // those after the command

double numberAt(const Words& words, std::size_t i, double otherwise) {
    if (i >= words.size()) return otherwise;
    double number = 0;
    if (!parseNumber(words[i], number) || number <= 0) fail("expected a number above 0, not " + words[i]);
    return number;
}

void showPreview(const BuildOptions& options, const Words& words) {
    showScreen(options, words[0], words[1], {words.begin() + 2, words.end()});
}

void showPicture(const BuildOptions& options, const Words& words) {
    Canvas picture = std::move(PictureBook{Sources(options)}.paint(words[0], numberAt(words, 2, 2)).image);
    cairo_set_operator(picture, CAIRO_OPERATOR_DEST_OVER);
    fill(picture, roundRect(-200, -200, 4000, 4000, 0), rgb(0x5c7a6a));
    engine::writeFile(words[1], png(picture.image()));
}

void showSketch(const BuildOptions& options, const Words& words) {
    const std::string action = words.size() > 3 ? words[3] : "stand";
    engine::writeFile(words[1], png(sketch(options, words[0], float(numberAt(words, 2, 1)), action)));
}

void makeUpdate(const BuildOptions&, const Words& words) {
    const long long version = update::makeUpdate(words[0], words[1], words[2]);
    std::printf("the update to version %lld is in %s\n", version, words[2].c_str());
}

void hear(const BuildOptions&, const Words& words) { measureRecording(words[0], numberAt(words, 1, 10)); }

void listWords(const BuildOptions&, const Words&) { icons::listVocabulary(); }

constexpr struct Command {
    std::string_view name;
    std::size_t least, most;  // words that follow
    void (*run)(const BuildOptions& options, const Words& words);
    const char *words, *help;
} commands[] = {
    {"--preview", 2, 99, showPreview, "SCREEN FILE.png [NODE...]",
     "a screen as its layout says; hidden nodes that are named are shown"},
    {"--picture", 2, 3, showPicture, "NAME FILE.png [SCALE]", "one picture of the interface"},
    {"--sketch", 2, 4, showSketch, "SOURCE FILE.png [SCALE] [ACTION]",
     "a .drawing, or a .figure as it stands or acts, straight from its text"},
    {"--update", 3, 3, makeUpdate, "OLDER NEWER FOLDER",
     "what a server hands out to turn one content package into another"},
    {"--hear", 1, 2, hear, "RECORDING [SECONDS]",
     "how loud the game was in each stretch of a recording (docs/world.md)"},
    {"--words", 0, 0, listWords, "", "what icons can be made of"},
};

// Returns the exit code: asked for, the help is no error.
int printHelp(std::FILE* to) {
    std::fputs("build-content [--check] [--root FOLDER] [--shelf FOLDER]\n"
               "    makes what changed of the content package, build/content; --check also lists\n"
               "    pictures and texts without a source and layouts that are too tight, and ends\n"
               "    with 1 if there are any; through a shelf, worktrees share what they make\n",
               to);
    for (const Command& command : commands)
        std::fprintf(to, "build-content %s %s\n    %s\n", command.name.data(), command.words, command.help);
    return to == stdout ? 0 : 2;
}

// Writes the content's checksum, by which the client knows whether its downloads belong to this installation.
void writeVersion(const BuildOptions& options, std::uint64_t sum) {
    Value version = parseJson(engine::readFile(options.root / "content" / update::versionFile));
    version.set("contentSum", std::to_string(sum));
    const std::string file = options.package / update::versionFile, text = toIndentedJson(version);
    if (!std::filesystem::exists(file) || engine::readFile(file) != text) engine::writeFile(file, text);
}

// Returns whether all is well.
bool buildPackage(BuildOptions options, bool check) {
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
    Outcome outcome = build(allKinds(), options);
    writeVersion(options, outcome.sum);
    if (onTerminal) std::fprintf(stderr, "\r\033[K");
    std::chrono::duration<double> taken = std::chrono::steady_clock::now() - start;
    if (check)
        for (const std::string& note : outcome.notes) std::printf("%s\n", note.c_str());
    for (const std::string& error : outcome.errors) std::fprintf(stderr, "%s\n", error.c_str());
    if (outcome.made)
        std::printf("content: %d made, %d unchanged, in %.1f s\n", outcome.made, outcome.kept, taken.count());
    return outcome.errors.empty() && (!check || outcome.notes.empty());
}

}

int main(int count, char** given) try {
    BuildOptions options{.root = CONTENT_ROOT, .code = compiledCode()};
    Words words(given + 1, given + count);
    if (words == Words{"--help"} || words == Words{"-h"}) return printHelp(stdout);
    if (const Command* command = words.empty() ? nullptr : findIn(commands, words[0], &Command::name)) {
        words.erase(words.begin());
        if (words.size() < command->least || words.size() > command->most) return printHelp(stderr);
        command->run(options, words);
        return 0;
    }
    bool check = false;
    for (std::size_t i = 0; i < words.size(); ++i) {
        const bool hasValue = i + 1 < words.size();
        if (words[i] == "--check") check = true;
        else if (words[i] == "--root" && hasValue) options.root = words[++i];
        else if (words[i] == "--shelf" && hasValue) options.shelf = words[++i];
        else return printHelp(stderr);
    }
    return buildPackage(options, check) ? 0 : 1;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
