/*
 * Tests picture descriptions from source text to built index: the error messages, the lookup
 * through a layout, the search for picture names in code, layouts and tables, and the build of a
 * sheet index. The first three tests keep their sources in a map, while the last one runs a build
 * in a temporary folder. Expected messages and places carry line numbers, so adding even an empty
 * line to a sample text changes what its test must expect.
 */
#include "content/builder/Builder.h"
#include "content/layout/BookPictures.h"
#include "content/pictures/Names.h"
#include "platform/base/PackageFile.h"
#include "platform/engine/Files.h"
#include "platform/formats/Pictures.h"
#include "platform/formats/Tables.h"
#include "tests/TempFolder.h"

#include <gtest/gtest.h>

using namespace content;

namespace {

// Keys are whole paths, and a folder is matched as a plain prefix, so resultsIn adds a slash to
// keep "a" from matching "ab/x". Names come back in the sorted order of the map. Reading a name
// that isn't there throws std::out_of_range, which errorOf doesn't catch.
struct ProjectInMemory : Project {
    std::map<std::string, std::string> all;
    std::vector<std::string> files(std::string_view ending) const override { return filesIn("", ending); }
    std::vector<std::string> filesIn(const std::string& folder, std::string_view ending) const override {
        std::vector<std::string> found;
        for (const auto& [name, text] : all)
            if (name.starts_with(folder) && name.ends_with(ending)) found.push_back(name);
        return found;
    }
    std::string read(const std::string& file) const override { return all.at(file); }
    std::string readResult(const std::string& result) const override { return all.at(result); }
    std::vector<std::string> resultsIn(const std::string& folder) const override { return filesIn(folder + "/", ""); }
};

// Takes the text through building the book, fingerprinting and painting its lines, and checking
// its rules, so that an error from any of these steps is seen. Returns the message of the first
// SourceError, or "" if there was none.
std::string errorOf(const std::string& text) {
    ProjectInMemory project;
    project.all["a.pictures"] = text;
    try {
        PictureBook book(project);
        for (const PictureLine& line : book.lines()) {
            book.fingerprint(line.name);
            book.paint(line.name, 0.25);
        }
        book.checkRules();
    } catch (const SourceError& error) {
        return error.what();
    }
    return "";
}

}

TEST(ContentPictures, ErrorsNameTheLine) {
    // The name b02 is written nowhere but in the range b01..03, so `c like b02` passes only if the
    // range is expanded with its leading zero.
    EXPECT_EQ(errorOf("a button 60 40 jade\nsize 20\nb01..03 = gem azure or sword\nc like b02\nd.* = \"好\" red\n"),
              "");
    // Two wrong lines give one error with both sentences, joined by a line break.
    EXPECT_EQ(errorOf("a button 60\nb = \n"),
              "a.pictures:1: expected a height\na.pictures:2: expected what the picture shows");
    EXPECT_EQ(errorOf("a button 60 40 jaded"), "a.pictures:1: 'button' knows no 'jaded'");
    // A range that falls, one without a first number, and one with nothing at all before the dots.
    for (const std::string names : {"a3..1", "a..3", "..3"})
        EXPECT_EQ(errorOf(names + " check 20 20"), "a.pictures:1: expected numbers around the .. in " + names);
    EXPECT_EQ(errorOf("a hoard 60 40 chest"), "a.pictures:1: expected the number of rows first, not 'chest'");
    EXPECT_EQ(errorOf("a buton 60 40"), "a.pictures:1: no recipe is called 'buton'");
    EXPECT_EQ(errorOf("\na = swrd"), "a.pictures:2: no shape is called 'swrd'");
    EXPECT_EQ(errorOf("qk.* = gem or swrd"), "a.pictures:1: no shape is called 'swrd'")
        << "a rule that nobody needs yet";
    EXPECT_EQ(errorOf("a like b"), "a.pictures:1: no picture is called b");
    // A circle of two lines is reported once, at the first of them.
    EXPECT_EQ(errorOf("a like b\nb like a"), "a.pictures:1: a is like itself");
    EXPECT_EQ(errorOf("a round b\nb round a"), "a.pictures:1: b is round already");
    EXPECT_EQ(errorOf("a = gift on round + sword"), "");
    // The error stands at the second source and names the place of the first.
    EXPECT_EQ(errorOf("a check 30 30\n\na check 30 30"), "a.pictures:3: a has a source already: a.pictures:1");
    EXPECT_EQ(errorOf("sb_a_4,4,4,4,1,1 tooltip 60 60"), "a.pictures:1: sb_a_4,4,4,4,1,1 leaves no room for 'tooltip'");
}

TEST(ContentPictures, EachLayoutReportsTheLineOfAWrongPicture) {
    ProjectInMemory project;
    project.all["a.pictures"] = "a button 60 40 jaded";
    const layout::BookPictures pictures(std::make_shared<PictureBook>(project), 0.25);
    // The second round shows that a failed lookup leaves nothing behind that a later one would
    // return as a picture. The book is built outside EXPECT_THROW, so the error has to come from
    // `find`.
    for (int user = 0; user < 2; ++user) EXPECT_THROW(pictures.find("a"), SourceError) << user;
}

TEST(ContentPictures, FindsTheNamesInCodeAndLayouts) {
    ProjectInMemory project;
    project.all = {
        {"a.pictures",
         "qk.img.red check 20 20\nqk.btn.* button 60 40\notherwise qk.* panel 60 40\ncolumn skill icon skill*\n"},
        {"src/Shop.cpp", "show(\"qk.img.red\");\nshow(\"qk.img.rde.png\"); // qk.img.no\nlog(\"qk.img.no is missing\", "
                         "\"Exit.now\");\n\"ui/npc/7.png\"\n\"qk.img.red\""},
        {"src/shop_test.cpp", "\"qk.img.test\""},
        {"shop.layout", "  qk.node: image sb_qk.list_4,4,4,4,1,1"},
        {"config/skill.table", packed(TableRecord{{"id", "icon"}, {{"1", "12"}, {"2", "0"}}})}};
    PictureBook book(project);
    // Left out are the name in a comment, the string that goes on after a name, "Exit.now", the
    // file shop_test.cpp and the icon 0. The ending .png is dropped from qk.img.rde but stays on
    // the path ui/npc/7.png. Icon 12 becomes skill12 through the pattern skill*.
    std::map<std::string, std::vector<std::string>> expected{{"qk.img.red", {"src/Shop.cpp:1", "src/Shop.cpp:5"}},
                                                             {"qk.img.rde", {"src/Shop.cpp:2"}},
                                                             {"ui/npc/7.png", {"src/Shop.cpp:4"}},
                                                             {"sb_qk.list_4,4,4,4,1,1", {"shop.layout:1"}},
                                                             {"skill12", {"table skill"}}};
    EXPECT_EQ(picturesNamedIn(project, book), expected);
    // The first entry misspells the table, the second its column.
    for (const std::string column : {"skll icon", "skill icn"}) {
        project.all["a.pictures"] = "column " + column + " skill*";
        EXPECT_THROW(picturesNamedIn(project, PictureBook(project)), SourceError) << column;
    }
    // These checks rely on the text from which `book` was built, before the loop replaced
    // a.pictures. A line of its own or the rule qk.btn.* makes a real picture; qk.img.rde is
    // covered by nothing but the `otherwise` rule, which makes it a placeholder.
    EXPECT_FALSE(book.isPlaceholder("qk.img.red"));
    EXPECT_FALSE(book.isPlaceholder("qk.btn.close"));
    EXPECT_TRUE(book.isPlaceholder("qk.img.rde"));
    // A column line tells which names are needed, but gives them no source.
    EXPECT_EQ(book.find("skill12"), nullptr);
}

TEST(ContentPictures, ARenamedPictureIsIndexedByItsNewName) {
    TempFolder folder;
    Kind pictures = *std::ranges::find(allKinds(), "pictures", &Kind::name);
    // The copy is built alone, so it must not wait for other kinds.
    pictures.after = {};
    std::filesystem::create_directory(folder / "content");
    // Both rounds share the output folders and differ only in the name of the second picture, so
    // an index kept from the first round would still say b.
    for (const std::string name : {"b", "c"}) {
        engine::writeFile(folder / "content/a.pictures", "a check 30 30\n" + name + " like a");
        build({pictures}, {.root = folder.path, .package = folder / "out", .parts = folder / "parts"});
        auto index = unpacked<PictureIndex>(engine::readFile(folder / "parts/sheets/a"), "a");
        EXPECT_EQ(index.sheets.at(0).frames.at(1).name, name);
    }
}
