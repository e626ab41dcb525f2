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
