/*
 * Turns the argument list into an Options value in one pass from left to right. Each branch takes
 * its values through the lambda `value`, which moves the shared index `at`, and checks them on the
 * spot with need(). The first bad argument throws a WrongOption and ends the parsing, so a
 * returned Options has passed these checks.
 */
#include "app/Options.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

// The error message of --until repeats these names, and so does the help: change them together.
static constexpr const char* milestones[] = {"gallery", "title", "world", "story"};

const char* const Options::help = R"(./run [OPTIONS]
Plays. With --until, --do or --shot it does these, in this order, and ends.

  --open SCREEN [ARGS]  starts with that screen open, as a player who is logged in; without ARGS, with its example
  --as LEVEL            starts in the world, as a newcomer who has grown to that level; with --open: 90, if not given
  --until MILESTONE     goes as far as gallery, title, world (which logs in) or story (which plays the main quests)
  --until 20021         plays the main quests until that one is at hand
  --pictures FOLDER     on the story's way, saves one before each tap and each half minute
  --do SCRIPT           plays a hand: "tap right/btnBuy; type 12; drag 100,200 400,200; wait 1; shot a.png"
  --do -                the same, line by line from standard input, with an answer to each
  --shot FILE.png       lets the screen settle, and saves a picture
  --fast                time passes as fast as frames can be made
  --size 1280x720       of the window, instead of most of the display
  --content FOLDER      another content package
  --user FOLDER         another place for the player's own files and the stand-in server's

In a script, a PLACE is the path of a node in the front screen, a path that starts with the name of an open screen, or
x,y from the lower left corner. The rows of a list are LIST/inner/item1 and so on.

  tap PLACE             hold PLACE SECONDS       drag PLACE PLACE
  rush PLACE TIMES      like tap, but doesn't wait until a node that has just appeared accepts taps
  type TEXT             into the field that was tapped
  key NAME              back, enter, backspace, delete, left, right, up, down, home, end
  wait SECONDS          open SCREEN [ARGS]     close (all windows)
  shot FILE.png         a picture of this very moment
  what PLACE            tells the node that a tap there falls on, and whose code that is
  restart               ends the client and starts the next, as after an update
  server WORDS          commands the stand-in server: "slay", "activity 300", "drop", "well" (docs/commands.md)

Exit code 0: all was done; 1: something couldn't be done or reached; 2: a wrong name or option.)";

static void need(bool condition, const std::string& line) {
    if (!condition) throw WrongOption(line);
}

Options parseOptions(const std::vector<std::string>& args) {
    Options options;
    std::size_t at = 0;
    // A word that starts with two dashes is the next option and not a value: "--open --fast" fails
    // instead of opening a screen called "--fast". A single dash passes, which "--do -" needs.
    auto value = [&](const std::string& option) {
        need(at < args.size() && !args[at].starts_with("--"), option + " needs a value");
        return args[at++];
    };
    while (at < args.size()) {
        std::string option = args[at++];
        if (option == "--open") {
            // All words up to the next option belong to the screen: "--open Gallery 1 --fast"
            // gives openArgs {"1"}.
            options.open = value(option);
            while (at < args.size() && !args[at].starts_with("--")) options.openArgs.push_back(args[at++]);
        } else if (option == "--shot") {
            options.shot = value(option);
            need(options.shot.ends_with(".png"), "--shot takes the name of a .png file");
        } else if (option == "--do") {
            options.script = value(option);
        } else if (option == "--until") {
            options.until = value(option);
            bool known = false;
            for (const char* milestone : milestones) known |= options.until == milestone;
            char rest = 0;
            // `rest` catches whatever follows the number, so exactly one conversion means digits
            // only: "20021" gives 1, "20021x" gives 2 and "moon" gives 0. Nine digits fit into an
            // int; a tenth would land in `rest`. A quest number is stored in untilTask, and the
            // milestone becomes "story".
            if (std::sscanf(options.until.c_str(), "%9d%c", &options.untilTask, &rest) == 1) {
                options.until = "story";
                known = true;
            }
            need(known, "no milestone " + options.until + ", only gallery, title, world, story");
        } else if (option == "--pictures") {
            options.pictures = value(option);
        } else if (option == "--as") {
            char rest = 0;
            // "90" gives 1 and is good. "1000" is read as 100 with the last 0 in `rest`, which
            // gives 2, so it is refused and not cut to 100.
            bool good = std::sscanf(value(option).c_str(), "%3d%c", &options.level, &rest) == 1;
            need(good && options.level >= 1 && options.level <= 100, "--as takes a level from 1 to 100");
        } else if (option == "--fast") {
            options.fast = true;
        } else if (option == "--size") {
            std::string size = value(option);
            char rest = 0;
            // Both numbers and nothing after them: "1280x720" gives 2, "12x" gives 1 and
            // "1280x720p" gives 3. Five digits can't overflow an int.
            bool good = std::sscanf(size.c_str(), "%5dx%5d%c", &options.width, &options.height, &rest) == 2;
            // The lower limits differ for width and height, while the upper one holds for the
            // larger of the two.
            good = good && options.width >= 480 && options.height >= 270 &&
                   std::max(options.width, options.height) <= 8192;
            need(good, "--size takes a size like 1280x720, from 480x270 on");
        } else if (option == "--content") {
            options.content = value(option);
            // Checked here so that a mistyped folder is reported as a wrong option.
            need(std::filesystem::is_directory(options.content), "no folder " + options.content);
        } else if (option == "--user") {
            options.userFolder = value(option);
        } else {
            // A stray word without dashes ends here too, unless it follows --open.
            throw WrongOption("unknown option " + option + "; --help tells them");
        }
    }
    return options;
}
