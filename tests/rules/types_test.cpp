// Two types with the same name in two source files link without an error, and then functions of one may use the fields
// of the other. So each name may only be used once, except in unnamed namespaces.

#include "tests/rules/Sources.h"

#include <gmock/gmock.h>

#include <map>
#include <regex>

namespace {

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
    for (const SourceFile& file : sourceFiles({"platform", "src", "server", "tests"})) {
        for (const std::string& type : sharedTypesOf(file.code)) {
            auto [known, isNew] = fileOf.try_emplace(type, file.path);
            EXPECT_TRUE(isNew || known->second == file.path)
                << type << " stands in " << known->second << " and in " << file.path
                << ": one of them belongs into an unnamed namespace";
        }
    }
    EXPECT_GT(fileOf.size(), 3000u);
}

// A record's function stands beside its type, and all use it. Omitted: types of one file, whose names may repeat, and a
// second function that only reads.
TEST(Types, OfRecordsHaveOneFunction) {
    static const std::regex function(R"(^ *(?:inline |static )?(\w+Info)& (\w+)\(\).*return kept<\1>\(\);.*)");
    std::map<std::string, std::string> functionOf;
    for (const SourceFile& file : sourceFiles({"src", "server"})) {
        for (std::size_t at = file.code.find("return kept<"); at != std::string::npos;
             at = file.code.find("return kept<", at + 1)) {
            std::size_t begin = file.code.rfind('\n', at) + 1;
            std::string line = file.code.substr(begin, file.code.find('\n', at) - begin);
            std::smatch found;
            if (!std::regex_match(line, found, function)) continue;
            auto [known, isNew] = functionOf.try_emplace(found.str(1), file.path);
            EXPECT_TRUE(isNew) << found.str(2) << "() in " << file.path << ": " << known->second << " has one already";
        }
    }
    EXPECT_GT(functionOf.size(), 20u);
}

// The owner has a function that says what happens. Only the records in modules/master are there for others to fill.
TEST(Types, OfRecordsAreWrittenByTheirOwnFeature) {
    static const std::regex write(R"(\b(\w+(?=>)|\w+Info)>?\(\)(?:\.\w+)* [+-]?= )");  // kept<ShopInfo>(), shopInfo()
    const std::vector<SourceFile> files = sourceFiles({"src/modules"});
    auto featureOf = [](const SourceFile& file) { return file.path.substr(0, file.path.find('/', 12)); };
    std::map<std::string, std::string> owners;
    for (const SourceFile& file : files) {
        for (const std::string& type : sharedTypesOf(file.code)) owners[type] = featureOf(file);
    }
    for (const SourceFile& file : files) {
        if (file.path.ends_with("test.cpp")) continue;
        const std::set<std::string> allowed{"", "src/modules/master", featureOf(file)};
        for (std::sregex_iterator at(file.code.begin(), file.code.end(), write), end; at != end; ++at) {
            std::string type = at->str(1);
            type[0] = char(std::toupper(type[0]));
            EXPECT_TRUE(allowed.contains(owners[type])) << file.path << ": " << at->str();
        }
    }
}
