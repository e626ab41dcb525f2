/*
 * Checks the project's real files under PROJECT_ROOT: all screens must compile without mistakes,
 * and each picture named in code or layouts must have a source.
 */
#include "content/builder/Files.h"
#include "content/layout/ShowScreen.h"
#include "content/pictures/Names.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

TEST(Screens, NothingIsCutOffOrOutOfReach) {
    content::BuildOptions options{.root = PROJECT_ROOT};
    EXPECT_THAT(content::mistakesInAllScreens(options), testing::ElementsAre());
}

TEST(Screens, EachPictureThatCodeOrLayoutsNameCanBePainted) {
    content::BuildOptions options{.root = PROJECT_ROOT};
    content::Sources sources(options);
    content::PictureBook book(sources);
    for (const auto& [name, where] : content::picturesNamedIn(sources, book)) {
        // Such pictures count only if their file already exists, so the result can depend on an
        // earlier build.
        bool drawn = std::filesystem::exists(options.root / "build/content" / name);  // by the build of a map
        EXPECT_TRUE(drawn || book.find(name)) << where.front() << ": no source and no rule speaks of " << name;
    }
}
