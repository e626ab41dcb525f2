// Two types with the same name in two source files link without an error, and then functions of one may use the fields
// of the other. So each name may only be used once, except in unnamed namespaces.

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <string>

namespace fs = std::filesystem;

namespace {

// The code without comments and strings, as they may contain braces.
std::string bare(const std::string& code) {
    std::string kept;
    for (std::size_t i = 0; i < code.size(); ++i) {
        bool isQuote = code[i] == '"' || (code[i] == '\'' && (i == 0 || !std::isalnum(code[i - 1])));  // not 1'000
        if (code.compare(i, 2, "//") == 0) {
            i = std::min(code.find('\n', i), code.size());
        } else if (code.compare(i, 3, "R\"(") == 0) {
            i = code.find(")\"", i) + 1;
        } else if (isQuote) {
            for (char quote = code[i++]; i < code.size() && code[i] != quote; ++i) {
                if (code[i] == '\\') ++i;
            }
        } else {
            kept += code[i];
        }
    }
    return kept;
}

// The types in the code, with the names of their namespaces. Omitted: templates, and types of one file only.
std::vector<std::string> sharedTypesOf(const std::string& code) {
    static const std::regex typeHead(R"(^\s*(?:enum class|struct|class|enum)\s+(\w+)(?!\s*::)\b[^()]*$)");
    static const std::regex spaceHead(R"(^\s*(?:inline )?namespace\s*([\w:]*)\s*$)");
    std::vector<std::string> types;
    std::vector<std::string> around{""};  // for each open brace, the names around it; "-": nothing inside counts
    std::string head;                     // the text before the next brace
    for (char letter : bare(code)) {
        if (letter == '{') {
            std::smatch found;
            std::string inner = "-";
            if (around.back() != "-" && std::regex_match(head, found, spaceHead)) {
                if (found.length(1) > 0) inner = around.back() + found.str(1) + "::";
            } else if (around.back() != "-" && std::regex_match(head, found, typeHead)) {
                types.push_back(around.back() + found.str(1));
            }
            around.push_back(inner);
        } else if (letter == '}' && around.size() > 1) {
            around.pop_back();
        }
        if (letter == '{' || letter == '}' || letter == ';') head.clear();
        else if (letter != '\n' || !head.empty()) head += letter;
        if (letter == '\n' && head.starts_with('#')) head.clear();
    }
    return types;
}

}

TEST(Types, HaveUniqueNames) {
    std::map<std::string, std::string> fileOf;
    const fs::path root = PROJECT_ROOT;
    for (const char* folder : {"platform", "src", "server", "tests"}) {
        for (const auto& entry : fs::recursive_directory_iterator(root / folder)) {
            const std::string path = fs::relative(entry.path(), root).generic_string();
            if (!path.ends_with(".cpp") && !path.ends_with(".h")) continue;
            std::ifstream in(entry.path());
            for (const std::string& type : sharedTypesOf({std::istreambuf_iterator<char>(in), {}})) {
                auto [known, isNew] = fileOf.try_emplace(type, path);
                EXPECT_TRUE(isNew || known->second == path)
                    << type << " stands in " << known->second << " and in " << path
                    << ": one of them belongs into an unnamed namespace";
            }
        }
    }
    EXPECT_GT(fileOf.size(), 3000u);
}
