/*
 * Checks that faulty effect texts are refused with a message that names file, line and reason, and
 * that a turning pattern closes its loop.
 */
#include "content/effects/Effect.h"

#include <gtest/gtest.h>

TEST(Effects, ErrorsNameTheLine) {
    const std::pair<const char*, const char*> cases[] = {
        {"glow radius x", "e:2: \"x\" is no number"},     {"glow raduis 5", "e:2: unknown word \"raduis\""},
        {"glwo radius 5", "e:2: unknown word \"glwo\""},  {"ids 7 7", "e:2: effect 7 again"},
        {"drawing a 0", "e:2: expected a scale above 0"},
    };
    for (const auto& [text, told] : cases) {
        try {
            content::effects::readEffects(content::readLines("e", std::string("effect a 9 9 4 4 2\n") + text));
            ADD_FAILURE() << text;
        } catch (const content::SourceError& error) {
            EXPECT_TRUE(std::string_view(error.what()).starts_with(told)) << error.what();
        }
    }
}

// Six rays stand 60 degrees apart, so a spin from 0 to 60 puts each on its neighbour's place.
TEST(Effects, RaysThatTurnByOnePlaceEndAsTheyBegan) {
    const char* text = "effect a 60 60 30 30 4 loop\ncolours #000000 #ffffff\n"
                       "rays upright 1 points 6 radius 28 width 5 spin 0>60\n";
    const content::effects::Effect effect = content::effects::readEffects(content::readLines("e", text)).at(0);
    const content::Image begin = paintEffect(effect, 0, content::figures::up);
    // This frame is one past the last, where the loop begins again.
    const content::Image end = paintEffect(effect, effect.frames, content::figures::up);
    for (std::size_t i = 0; i < begin.pixels.size(); ++i)
        ASSERT_NEAR(int(begin.pixels[i] >> 24), int(end.pixels[i] >> 24), 2) << "pixel " << i;
}
