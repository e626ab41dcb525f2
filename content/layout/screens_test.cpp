// Every screen of the sample content, as its author would see it.

#include "content/layout/ShowScreen.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

TEST(Screens, NothingIsCutOffOrOutOfReach) {
    content::Place place{.root = PROJECT_ROOT};
    EXPECT_THAT(content::complaintsOfAllScreens(place), testing::ElementsAre());
}
