// The sample content's tables against the rows that read them.

#include "core/utils/TableLoader.h"
#include "core/utils/Tables.h"
#include "platform/base/PackageFile.h"
#include "tests/TestClient.h"

#include <gmock/gmock.h>

TEST(Content, TablesFitTheirRows) {
    TestClient game;
    tables().loadAll();
}

// A misspelt column would be passed over, and each row keep its default.
TEST(Content, EachColumnIsAField) {
    TestClient game;
    std::vector<std::string> unread;
    for (const TableKind* kind = TableKind::first; kind; kind = kind->next) {
        if (kind->family) continue;
        std::string path = std::string("config/") + kind->name + ".table",
                    fields = std::string(", ") + kind->fields + ",";
        for (const std::string& column : unpacked<TableRecord>(tables().read(path), path).columns) {
            if (fields.find(", " + column + ",") == std::string::npos) unread.push_back(path + ": " + column);
        }
    }
    EXPECT_THAT(unread, testing::ElementsAre());
}
