/*
 * Checks the readers of tables and texts, and the checks of C++ code against them, on small files
 * given as pairs of name and content. Results come back as values, while problems arrive either as
 * a thrown SourceError or through a callback for notes, so helpers turn them into strings or lists
 * to compare. The messages are compared word for word, file and line included, so a reworded
 * message has to be changed here too.
 */
#include "content/tables/Tables.h"

#include "content/shared/Source.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace content::tables;
using testing::ElementsAre;

namespace {

// The error in these files, or the notes.
std::string told(const std::vector<File>& files) {
    std::string notes;
    try {
        readTable(files, [&](const std::string& text) { notes += text; });
    } catch (const content::SourceError& error) {
        return error.what();
    }
    return notes;
}

}

TEST(Tables, FeaturesAddRowsToASharedTable) {
    // Columns are joined by name in the order they first appear: shop.tsv puts shop before name,
    // yet shop comes last and row 9 is rearranged to fit. The short row 8 is filled up with empty
    // cells.
    TableRecord table = readTable({{"item.tsv", "# goods\nid\tname\tprice\n7\t回春露\t120\n"},
                                   {"shop.tsv", "id\tshop\tname\r\n9\t1\t青锋 剑\r\n8\n"}},
                                  [](const std::string&) {});
    EXPECT_THAT(table.columns, ElementsAre("id", "name", "price", "shop"));
    EXPECT_THAT(table.rows, ElementsAre(ElementsAre("7", "回春露", "120", ""), ElementsAre("9", "青锋 剑", "", "1"),
                                        ElementsAre("8", "", "", "")));
}

TEST(Tables, ReportsInvalidTables) {
    EXPECT_EQ(told({{"a", "id\tn\n1\t2\n"}, {"b", "id\n1\n"}}), "b:2: id 1 is given already: a:2");
    EXPECT_EQ(told({{"a", "id\tn\n1\t2\t3\n"}}), "a:2: has 3 cells, the table 2 columns");
    EXPECT_EQ(told({{"a", "id\tn\n1    2\n"}}), "a:2: needs tabs between its cells");
    EXPECT_EQ(told({{"a", "id\tn\tn\n"}}), "a:1: column n is given twice");
    EXPECT_EQ(told({{"a", "id n\n"}}), "a:1: \"id n\" is no column's name: tabs part the columns");
    EXPECT_EQ(told({{"a", "id\tn\n"}, {"b", "n\tid\n"}}), "b:1: the first column has to be the key, id");
    EXPECT_EQ(told({{"a", "id\tn\n1\t5\n2\t6,7\n3\t8\n4\t9\n5\tl0\n6\t1\n"}}), "a:6: n holds numbers, but here \"l0\"");
}

TEST(Tables, HaveNoColumnWithoutAField) {
    const File header{"Title.h",
                      "\nstruct Part {\n    RECORD(a)\n};\nstruct TitleRow {\n    RECORD(id,\n           name)\n};"},
        source{"Title.cpp", "\nTABLE(title, TitleRow)\n"};
    checkColumns({{"a/title.tsv", "id\tname\n"}, {"other.tsv", "id\tx\n"}}, {source, header});
    try {
        checkColumns({{"a/title.tsv", "# titles\nid\tnam\n"}}, {source, header});
        // Reached only when nothing was thrown; without it the test would pass silently.
        ADD_FAILURE() << "a misspelt column is taken";
    } catch (const content::SourceError& error) {
        EXPECT_STREQ(error.what(), "a/title.tsv:2: TitleRow has no field nam");
    }
}

TEST(Texts, NamesTheNextFreeNumberWhereOneIsMissingOrTaken) {
    auto told = [](const std::string& shop) {
        try {
            readTexts(
                {{"bag.txt", "12 甲\n50103001 乙\n50103002 丙\n"}, {"shop.txt", shop}, {"mail.txt", "50109007 丁\n"}});
        } catch (const content::SourceError& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    EXPECT_EQ(told("50104001 戊\n"), "");
    // Numbers go on from the file's highest, 50104001, and count up per missing text. "3天" starts
    // with a digit but doesn't count as numbered.
    EXPECT_EQ(told("50104001 戊\n{0}天\n3天 后开启\n"),
              "shop.txt:2: this text has no number; the next free one here is 50104002\n"
              "shop.txt:3: this text has no number; the next free one here is 50104003");
    // With no block of its own, shop.txt is offered the one after the highest in use: 50109 gives
    // 50110001.
    EXPECT_EQ(told("12 戊\n"), "shop.txt:1: text 12 is given already: bag.txt:1; the next free one here is 50110001");
}

TEST(Texts, CodeNamesTextsThatExistAndFit) {
    Texts texts =
        readTexts({{"texts.txt", "12  等级不足 {0} 级\\n请再接再厉   # 提示\n"}, {"shop.txt", "13 {1}买了{0}\n"}});
    EXPECT_EQ(texts.at(12).text, "等级不足 {0} 级\n请再接再厉");
    EXPECT_THROW(readTexts({{"a", "12 甲\n"}, {"b", "12 乙\n"}}), content::SourceError);
    std::vector<std::string> notes;
    // level(a, b) is one value despite its comma, and the bracket and comma inside the string
    // literal don't end the call. Neither slang(5) nor lang(id) is reported.
    checkTexts({"Shop.cpp", "say(lang(12, level(a, b)));\nlang(id); slang(5);\n a = lang(13, \"),\")\n + lang(14);"},
               texts, [&](const std::string& note) { notes.push_back(note); });
    EXPECT_THAT(notes, ElementsAre("Shop.cpp:3: text 13 has places for 2 values, here are 1",
                                   "Shop.cpp:4: there is no text 14"));
    notes.clear();
    checkTexts({"Shop.cpp", "say(15);  // lang(16)\nassay(17);\nconstexpr int textSize = 18,\n    textNoGold = 2001;"},
               texts, [&](const std::string& note) { notes.push_back(note); });
    EXPECT_THAT(notes, ElementsAre("Shop.cpp:1: there is no text 15", "Shop.cpp:4: there is no text 2001"));
}
