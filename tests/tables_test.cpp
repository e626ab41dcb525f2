// Every table that the client names is there, and each of its cells fits: a fault is reported, which fails the test.

#include "core/utils/Tables.h"
#include "tests/TestClient.h"

TEST(Content, TablesFitTheirRows) {
    TestClient game;
    tables().loadAll();
}
