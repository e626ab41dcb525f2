/*
 * Holds the Markdown pages against the sources. One test gathers the camel-case names that
 * README.md and the pages of docs/ quote, strikes out those that occur as whole words in the code
 * folders, and reports what is left in the map together with a page that mentions it. The other
 * takes the names of the entries in src/modules and looks for each, in backquotes, in
 * docs/features.md. Both find their files through PROJECT_ROOT, which the build must define.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <regex>
#include <set>
#include <string>

namespace fs = std::filesystem;

namespace {

const fs::path root = PROJECT_ROOT;

std::string read(const fs::path& file) {
    std::ifstream in(file);
    return {std::istreambuf_iterator<char>(in), {}};
}

std::vector<fs::path> pages() {
    std::vector<fs::path> all{root / "README.md"};
    for (const auto& page : fs::directory_iterator(root / "docs")) {
        if (page.path().extension() == ".md") all.push_back(page.path());
    }
    return all;
}

// Passes on the first capture group, not the whole match, so each pattern needs one. The iterator
// points into the text, which therefore must outlive the loop.
void eachMatch(const std::string& text, const std::regex& what, const auto& use) {
    for (std::sregex_iterator match(text.begin(), text.end(), what), end; match != end; ++match) use((*match)[1].str());
}

// The names in camel case that a page quotes: single words might be prose. Of a call such as `buyFromShop(id)`, only
// the function's.
std::set<std::string> namesIn(const std::string& code) {
    static const std::regex called(R"((\w+)[(<])"), word(R"((\w+))"), onlyNames(R"([\w:. ]+)"),
        ofSeveralWords("[a-z][A-Z]");
    std::set<std::string> names;
    // `Shop::getPrice` holds nothing but names, so both words are tried: Shop has no small letter
    // before a capital and drops out, getPrice stays.
    eachMatch(code, std::regex_match(code, onlyNames) ? word : called, [&](const std::string& name) {
        if (std::regex_search(name, ofSeveralWords)) names.insert(name);
    });
    return names;
}

// For each name the page that mentions it. Examples in indented lines may be invented.
std::map<std::string, std::string> namesInTheDocs() {
    // The lookahead rejects lines that start with four spaces. Going line by line also keeps a
    // lone backquote from pairing with one further down.
    static const std::regex line("(?:^|\n)(?!    )([^\n]*)"), code("`([^`]+)`");
    std::map<std::string, std::string> names;
    for (const fs::path& page : pages()) {
        eachMatch(read(page), line, [&](const std::string& one) {
            eachMatch(one, code, [&](const std::string& quoted) {
                // emplace keeps the first page for a name, and README.md comes before the others.
                for (const std::string& name : namesIn(quoted)) names.emplace(name, page.filename().string());
            });
        });
    }
    return names;
}

void dropWordsOf(const std::string& text, std::map<std::string, std::string>& names) {
    auto isWordLetter = [](unsigned char letter) { return std::isalnum(letter) || letter == '_'; };
    for (auto at = text.begin(); (at = std::find_if(at, text.end(), isWordLetter)) != text.end();) {
        const auto end = std::find_if_not(at, text.end(), isWordLetter);
        // Only the whole word goes: getPriceByTabid in the code doesn't vouch for getPrice in a
        // page.
        names.erase(std::string(at, end));
        at = end;
    }
}

}

TEST(Docs, NameOnlyWhatTheCodeHas) {
    std::map<std::string, std::string> names = namesInTheDocs();
    // If the patterns stopped matching, the map would be empty and the test would pass without
    // checking anything.
    EXPECT_GT(names.size(), 200u);
    names.erase("OrSay");  // only the end of longer names
    for (const char* folder : {"platform", "content", "server", "src", "tests", "bench"}) {
        for (const auto& file : fs::recursive_directory_iterator(root / folder)) {
            const fs::path kind = file.path().extension();
            if (kind == ".h" || kind == ".cpp" || kind == ".layout") dropWordsOf(read(file.path()), names);
        }
    }
    for (const auto& [name, page] : names)
        ADD_FAILURE() << page << " speaks of " << name << ", which the code doesn't have";
}

TEST(Docs, TellWhatEachFeatureIs) {
    const std::string features = read(root / "docs/features.md");
    for (const auto& folder : fs::directory_iterator(root / "src/modules")) {
        const std::string name = folder.path().filename().string();
        EXPECT_TRUE(features.find("`" + name + "`") != features.npos) << "docs/features.md has no line on " << name;
    }
}
