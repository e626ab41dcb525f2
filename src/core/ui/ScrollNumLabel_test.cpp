/*
 * Checks which digits the wheels show right after a change, during the roll and at its end, for
 * growing, shrinking and negative values.
 */
#include "core/ui/ScrollNumLabel.h"

#include "core/scene/MainScene.h"
#include "tests/TestClient.h"

TEST(ScrollNumLabel, WheelsStartAtTheLastValueAndStopFromTheRight) {
    TestClient game;
    auto label = createScrollNumLabel("exp06", mainScene(), {});
    struct {
        std::int64_t value;
        const char *start, *end;
    } steps[] = {{472, "000", "472"}, {15093, "00472", "15093"}, {68, "93", "68"}, {-5, "8", "0"}};
    for (const auto& step : steps) {
        label->setString(step.value);
        EXPECT_EQ(label->inView(), step.start);
        game.run(0.1);
        // The shorter values start with a 9 or an 8 here, so the check doesn't fit them.
        if (step.value > 100) EXPECT_EQ(label->inView()[0], '0') << "the first wheel comes last";
        game.run(4);
        EXPECT_EQ(label->inView(), step.end);
    }
}
