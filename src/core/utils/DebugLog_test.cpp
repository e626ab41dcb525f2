/*
 * Compares the exact output of the debug printers, so a change of layout there must be made here
 * too.
 */
#include "core/utils/DebugLog.h"

#include "platform/base/Json.h"
#include "protocol/LoginProtocol.h"
#include "tests/TestClient.h"

TEST(DebugLog, PrintsTablesAndRecordsButNoSecrets) {
    TestClient game;
    Value table = parseJson(R"({"a": 1, "b": ["x"]})");
    testing::internal::CaptureStdout();
    // The switch is off at first, so this line must be missing from the captured output.
    Debug::dnlog("unseen");
    Debug::wtlog("in", 3, SC_ENTER_GAME{0, std::string("hidden")});
    Debug::PrintTable(table, "t");
    EXPECT_EQ(testing::internal::GetCapturedStdout(),
              "[wtlog] in,3,{result 0, session ***}\n"
              "============t==============\n  {\n    a = 1\n    b = {\n      1 = x\n    }\n  }\n"
              "============t==============\n");
    // Unlike PrintTable above, this layout quotes the values and leaves out the key of the nested
    // list.
    EXPECT_EQ(Debug::table_to_string(table), "a = \"1\"\n{\n  \"x\"\n}\n");
}
