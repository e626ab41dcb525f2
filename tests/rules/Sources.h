/*
 * Reads the .cpp and .h files under the given project folders into memory, and reduces code to the
 * part in which braces can be matched. The two steps are separate: the files come with comments
 * and strings still in them, and a rule that counts braces passes the code on itself.
 */
#pragma once
// The source files, for rules that hold for all code.

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

struct SourceFile {
    std::string path;  // "src/modules/shop/Shop.cpp"
    std::string code;
};

inline std::vector<SourceFile> sourceFiles(const std::vector<std::string>& folders) {
    const std::filesystem::path root = PROJECT_ROOT;
    std::vector<SourceFile> files;
    for (const std::string& folder : folders) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root / folder)) {
            const std::string path = std::filesystem::relative(entry.path(), root).generic_string();
            if (!path.ends_with(".cpp") && !path.ends_with(".h")) continue;
            std::ifstream in(entry.path());
            files.push_back({path, {std::istreambuf_iterator<char>(in), {}}});
        }
    }
    return files;
}

// The code without comments and strings, as they may contain braces.
inline std::string bare(const std::string& code) {
    std::string kept;
    for (std::size_t i = 0; i < code.size(); ++i) {
        bool isQuote = code[i] == '"' || (code[i] == '\'' && (i == 0 || !std::isalnum(code[i - 1])));  // not 1'000
        if (code.compare(i, 2, "//") == 0) {
            // Stops on the line break, which the loop then steps over, so it is dropped with the
            // comment. A comment that ends the file ends the loop.
            i = std::min(code.find('\n', i), code.size());
        } else if (code.compare(i, 3, "R\"(") == 0) {
            i = code.find(")\"", i) + 1;
        } else if (isQuote) {
            // Starts behind the opening quote and stops on the closing one, so f("{") becomes f().
            // An escaped character is skipped, or \" would end the string early.
            for (char quote = code[i++]; i < code.size() && code[i] != quote; ++i) {
                if (code[i] == '\\') ++i;
            }
        } else {
            kept += code[i];
        }
    }
    return kept;
}
