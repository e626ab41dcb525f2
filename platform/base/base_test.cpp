/*
 * Tests object lifetimes, lists and scopes that change while in use, call stacks, and package
 * files. Thing serves the lifetime tests: it counts its destructions in a number that the test
 * owns. Dropped objects wait for endFrame(), so that number must live until then.
 */
#include "platform/base/Call.h"
#include "platform/base/CallStack.h"
#include "platform/base/Errors.h"
#include "platform/base/LiveList.h"
#include "platform/base/PackageFile.h"
#include "platform/base/Scope.h"
#include "platform/formats/Layout.h"

#include <gtest/gtest.h>

struct Thing : Counted {
    explicit Thing(int& gone) : gone(gone) {}
    ~Thing() override { ++gone; }
    int& gone;
    Call<void()> run;
};

// The lambda drops the last reference to the object that holds it. The object is dead at once, so
// the weak reference is empty, but it is deleted only by endFrame().
TEST(Ref, LivesUntilTheEndOfTheFrameThatDropsTheLastOne) {
    int gone = 0;
    auto thing = make<Thing>(gone);
    WeakRef<Thing> weak = thing;
    thing->run = [&, self = thing.get()] {
        thing = nullptr;
        self->run = {};  // removes the lambda that is running
        EXPECT_FALSE(weak);
        EXPECT_EQ(gone, 0);
    };
    thing->run();
    endFrame();
    EXPECT_EQ(gone, 1);
}

TEST(LiveList, MayChangeWhileItIsWalked) {
    static int gone = 0;  // the objects are destroyed in a later test's frame
    LiveList<Thing> list;
    std::vector<Ref<Thing>> things;
    for (int i = 0; i < 4; ++i) {
        things.push_back(make<Thing>(gone));
        list.add(things.back());
    }
    std::string seen;
    // Item 0 removes 1, ends 2 and adds a new one. The walk then skips the hole and the dead item,
    // visits 3, and stops at the old count: "03".
    list.each([&](Thing& thing) {
        seen += char('0' + std::size_t(std::find(things.begin(), things.end(), &thing) - things.begin()));
        list.remove(things[1].get());
        things[2]->clear();
        list.add(make<Thing>(gone));
        // Fails if the walk also reaches the items that are added on the way.
        EXPECT_LT(seen.size(), 5u);
    });
    EXPECT_EQ(seen, "03");
}

TEST(Scope, ResettingItCancelsItsTasks) {
    static int gone = 0;
    auto task = make<Thing>(gone);
    Scope scope;
    scope.add(task);
    scope = {};
    // The test still holds a reference, so the task exists and can be asked.
    EXPECT_TRUE(task->dead());
}

namespace nested {
namespace {
// Kept out of line so that it has a frame of its own in the call stack.
[[noreturn, gnu::noinline]] void giveUp() { fail("given up"); }
}
}

TEST(CallStack, NamesFunctionsOfUnnamedNamespaces) {
    static std::string calls;
    setErrorListener([](const std::string&) { calls = callStackOfError().text(); });
    guarded("test", [] { nested::giveUp(); });
    setErrorListener(nullptr);
    EXPECT_NE(calls.find("    nested::giveUp\n"), calls.npos) << calls;
}

TEST(PackageFile, RefusesWhatIsDamaged) {
    LayoutNode screen{.name = "shop", .width = 1280, .apx = 0.5f, .children = {{.name = "a"}, {.name = "b"}}};
    std::string bytes = packed(screen);
    EXPECT_EQ(unpacked<LayoutNode>(bytes, "shop"), screen);
    // Tries every shorter length, from the empty text to one byte less than the whole.
    for (std::size_t length = 0; length < bytes.size(); ++length) {
        EXPECT_THROW(unpacked<LayoutNode>(bytes.substr(0, length), "shop"), Error) << length;
    }
    // The mark is right here, but the hash belongs to another type.
    EXPECT_THROW(unpacked<StateSkin>(bytes, "shop"), Error);
    std::string huge = bytes;  // gets an invalid bool near the end
    // The mark and the type's hash stay intact, so the refusal has to come from reading the
    // fields.
    huge.replace(huge.size() - 3, 3, "\xff\xff\x7f");
    EXPECT_THROW(unpacked<LayoutNode>(huge, "shop"), Error);
}
