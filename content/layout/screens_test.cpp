#include "content/builder/Files.h"
#include "content/layout/ShowScreen.h"
#include "content/pictures/Names.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

TEST(Screens, NothingIsCutOffOrOutOfReach) {
    content::Place place{.root = PROJECT_ROOT};
    EXPECT_THAT(content::complaintsOfAllScreens(place), testing::ElementsAre());
}

TEST(Screens, EachPictureThatCodeOrLayoutsNameCanBePainted) {
    content::Place place{.root = PROJECT_ROOT};
    content::Sources sources(place);
    content::PictureBook book(sources);
    for (const auto& [name, where] : content::picturesNamedIn(sources, book)) {
        bool drawn = std::filesystem::exists(place.root / "build/content" / name);  // for example by a map
        EXPECT_TRUE(drawn || book.find(name)) << where.front() << ": no source and no rule speaks of " << name;
    }
}
