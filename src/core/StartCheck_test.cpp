/*
 * Tests the start-up checks with a whole test client and reads the faults from its list of errors.
 * One test passes packet names in directly; the other registers a second feature before the client
 * starts.
 */
#include "core/StartCheck.h"

#include "core/Feature.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestClient.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

TEST(StartCheck, FindsUnhandledPacketsAndEqualNumbers) {
    TestClient game;
    EXPECT_THAT(declaredPackets(), testing::IsSupersetOf({"CS_ACCOUNT_LOGIN", "SC_PLAYER_END_DATA"}));
    // Two faults are expected, in this order: the unknown SC_ packet has no handler, and the
    // second CS_SYS_PING repeats a number. The first CS_SYS_PING shows that packets from the
    // client need no handler.
    checkPackets(network(), {"SC_SYS_PING", "CS_SYS_PING", "SC_NEW_FEATURE_PANEL", "CS_SYS_PING"});
    EXPECT_THAT(game.takeErrors(),
                ElementsAre(testing::AllOf(HasSubstr("onSCNewFeaturePanel handler is nil! packetId "),
                                           testing::EndsWith(", SC_NEW_FEATURE_PANEL")),
                            HasSubstr("Repeat register packetId ")));
}

TEST(StartCheck, FindsDuplicateFeaturesAndHandlers) {
    const Feature* before = Feature::first;
    // Must exist before the client, whose start goes through the list of features.
    const Feature twin("sdk", [](Client& client) { client.on<SC_SYS_DATE>([](const SC_SYS_DATE&) {}); });
    TestClient game;
    // Takes the twin out of the list again, since it is a local object and the list outlives this
    // test.
    Feature::first = before;
    EXPECT_THAT(game.takeErrors(), testing::AllOf(testing::Contains(HasSubstr("Repeat register packetId ")),
                                                  testing::Contains(HasSubstr("two features are called sdk"))));
    // The faults didn't keep the client from registering its screens.
    EXPECT_TRUE(uiManager().isRegistered("LoginUI"));
}
