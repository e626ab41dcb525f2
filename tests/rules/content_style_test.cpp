// The content builder is written like the client. These are the ways that came back most often.

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <string>

TEST(ContentStyle, StatementsStandAloneAndNumbersAreWhole) {
    const struct {
        const char* sign;  // lines without it are quickly skipped
        // The first pattern finds "a = 1, b = 2;" but not "int a = 1, b = 2;", as a space may not
        // stand inside the name before the sign.
        std::regex pattern;
        const char* hint;
    } others[] = {
        {", ", std::regex(R"(^ *(if \(.*\) |else )?\w[\w.>\[\]-]* [-+*/|]?= [^;"]*, \w[\w.>\[\]-]* [-+*/|]?= [^;]*;)"),
         "write two statements"},
        {" .", std::regex(R"( \.\d)"), "write 0.5f"},
        {"M_PI", std::regex("M_PI"), "write std::numbers::pi"}};
    for (const auto& entry : std::filesystem::recursive_directory_iterator(PROJECT_ROOT "/content")) {
        if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h") continue;
        std::ifstream file(entry.path());
        std::string before, code;
        int number = 0;
        for (std::string line; std::getline(file, line); before = code) {
            ++number;
            code = line.substr(0, line.find("//"));
            // A blank line gives npos, and npos + 1 is 0, so all of it goes. Without the trim, a
            // space left before a comment would hide the comma that the next line looks for at the
            // end of this one.
            code.erase(code.find_last_not_of(' ') + 1);
            for (const auto& [sign, pattern, hint] : others) {
                // Lines with a quote are passed over, as are those after a comma, which continue a
                // list or call. The slow regex comes last.
                const bool isOther = code.find(sign) != code.npos && code.find('"') == code.npos &&
                                     !before.ends_with(',') && std::regex_search(code, pattern);
                EXPECT_FALSE(isOther) << entry.path().string() << ":" << number << ": " << hint;
            }
        }
    }
}
