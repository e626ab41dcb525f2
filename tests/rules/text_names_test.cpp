// Each text has one name in src, tests apart, so that a search finds all places there.

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <string>

namespace fs = std::filesystem;

namespace {

bool isOfAName(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

constexpr int minNumber = 40;  // lower numbers are mostly font sizes (textSize = 18)

struct TextNames {
    std::map<int, std::pair<std::string, std::string>> known;  // by number: its name, and a file that defines it

    // "textNoGuild = 6032", and in SharedTexts.h "noGold = 901" for texts::noGold.
    void readFile(const std::string& path, const std::string& code) {
        const bool isShared = path.ends_with("core/utils/SharedTexts.h");
        for (std::size_t at = code.find(" = "); at != code.npos; at = code.find(" = ", at + 1)) {
            const int number = std::atoi(code.c_str() + at + 3);
            std::size_t start = at;
            while (start > 0 && isOfAName(code[start - 1])) --start;
            std::string name = code.substr(start, at - start);
            const bool isAText = name.starts_with("text") && name.size() > 4 && std::isupper(name[4]);
            if (number < minNumber || !(isShared || isAText)) continue;
            if (isShared) name = "texts::" + name;
            const auto& [first, file] = known.try_emplace(number, name, path).first->second;
            EXPECT_EQ(name, first) << path << " and " << file << " name text " << number << " differently";
        }
    }
};

}

TEST(Features, GiveEachTextOneName) {
    TextNames names;
    const fs::path root = PROJECT_ROOT;
    for (const auto& entry : fs::recursive_directory_iterator(root / "src")) {
        const std::string path = fs::relative(entry.path(), root).generic_string();
        if (!path.ends_with(".cpp") && !path.ends_with(".h")) continue;
        if (path.starts_with("src/modules/unused/") || path.ends_with("test.cpp")) continue;
        std::ifstream in(entry.path());
        names.readFile(path, {std::istreambuf_iterator<char>(in), {}});
    }
    EXPECT_GT(names.known.size(), 1500u);
}
