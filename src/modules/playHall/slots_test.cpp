/*
 * Checks which of two daily slots' hours PlayHall::hoursOfSlots() gives before, in and between the
 * slots.
 */
#include "core/utils/Clock.h"
#include "core/utils/Time.h"
#include "modules/playHall/PlayHall.h"
#include "tests/TestClient.h"

// The slots are 06:00-10:00 and 18:00-23:59.
TEST(TwoSlots, BetweenTheSlotsTheSecondIsShown) {
    TestClient game;
    struct {
        int hour;
        const char* hours;
    } cases[] = {{5, "06:00-10:00"}, {9, "06:00-10:00"}, {10, "18:00-23:59"}, {17, "18:00-23:59"}, {19, "06:00-10:00"}};
    for (auto [hour, hours] : cases) {
        ServerTime now = gameClock().getServerTime();
        // Lands on one minute past the hour: 10 becomes 10:01, just after the first slot.
        gameClock().serverTimeOffset += Time::getZoreTime(now) + hour * 3600 - now + 60;
        EXPECT_EQ(PlayHall::hoursOfSlots(ACTIVITY_ID::HEAVENBOX, ACTIVITY_ID::HEAVENBOX2), hours) << hour;
    }
}
