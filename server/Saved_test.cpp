/*
 * Checks what is left of saved records when their types change or their bytes are damaged. The
 * same nested types exist in several versions: a test saves one with savedBytes() and reads it
 * into another with readSaved(). The last tests go through Store and Records, where an unreadable
 * record is also put aside and its copy may take its place.
 */
#include "platform/zr/Sqlite.h"
#include "server/Store.h"
#include "tests/TempFolder.h"

#include <gmock/gmock.h>

namespace {

namespace before {
struct Gift {
    int item = 0, count = 1;
    std::string wish;
    RECORD(item, count, wish)
};
struct Letter {
    std::string title;
    std::vector<Gift> gifts;
    std::optional<Gift> extra;
    float weight = 0;
    RECORD(title, gifts, extra, weight)
};
struct Box {
    std::vector<Letter> letters;
    std::map<int, Letter> kept;
    int next = 0;
    RECORD(letters, kept, next)
};
}

// The same types in a later version.
namespace now {
// Reordered, without the wish and with a new quality, so reading by position would mix up item and
// count.
struct Gift {
    int count = 1, item = 0, quality = 3;
    RECORD(count, item, quality)
};
struct Letter {
    std::string sender = "天机阁";
    std::optional<Gift> extra;
    std::vector<Gift> gifts;
    std::string title;
    RECORD(sender, extra, gifts, title)
};
struct Box {
    std::map<int, Letter> kept;
    std::vector<Letter> letters;
    RECORD(kept, letters)
};
}

// A later version in which the title is a number.
namespace changed {
struct Letter {
    int title = 17;
    std::vector<now::Gift> gifts;
    RECORD(title, gifts)
};
struct Box {
    std::vector<Letter> letters;
    RECORD(letters)
};
}

struct GiftList {
    std::vector<before::Gift> gifts;
    RECORD(gifts)
};
template <class Key> struct GiftsBy {
    std::map<Key, before::Gift> gifts;
    RECORD(gifts)
};

// Has just the fields of a map's entry, so its shape looks like one. StarredAttribute doesn't,
// which makes fits() compare the keys.
struct Attribute {
    int key = 0, value = 0;
    RECORD(key, value)
};
struct StarredAttribute {
    int key = 0, value = 0, stars = 3;
    RECORD(key, value, stars)
};
template <class Type> struct AttributeList {
    std::vector<Type> list;
    RECORD(list)
};

struct Friendship {
    int since = 7;
    std::int64_t intimacy = 0, id = 0;
    RECORD(since, intimacy, id)
};
struct Friends {
    std::vector<Friendship> friendships;
    RECORD(friendships)
};

const before::Letter letter{"贺礼", {{7, 2, "安"}, {8, 5, ""}}, before::Gift{9, 1, "康"}, 0.5f};
// The gifts of `letter` in the later version: {7, 2, "安"} becomes count 2, item 7 and the initial
// quality 3.
const std::vector<now::Gift> gifts{{2, 7, 3}, {5, 8, 3}};

}

TEST(Saved, FieldsAreFoundByNameAtEveryDepth) {
    const now::Letter expected{"天机阁", now::Gift{1, 9, 3}, gifts, "贺礼"};
    now::Box box;
    // With two letters in the list, a letter that takes too few or too many bytes would spoil the
    // next one.
    std::string bytes = server::savedBytes(before::Box{{letter, letter}, {{4, letter}}, 6});
    EXPECT_THAT(server::readSaved(bytes, box).fields, testing::IsEmpty());
    EXPECT_EQ(box, (now::Box{{{4, expected}}, {expected, expected}}));
}

TEST(Saved, AMapIsNotReadFromAListNorWithAnotherTypeOfKey) {
    const std::string list = server::savedBytes(GiftList{letter.gifts});
    const std::string map = server::savedBytes(GiftsBy<int>{{{7, letter.gifts[0]}, {8, letter.gifts[1]}}});
    // The list fails because its items have no key, the map because its key is a number and not a
    // text.
    for (const std::string& bytes : {list, map}) {
        GiftsBy<std::string> now;
        EXPECT_THAT(server::readSaved(bytes, now).fields, testing::ElementsAre("gifts"));
        EXPECT_THAT(now.gifts, testing::IsEmpty());
    }
}

TEST(Saved, ARecordWithTheFieldsOfAMapsEntryMayGainOthers) {
    AttributeList<StarredAttribute> now;
    EXPECT_THAT(server::readSaved(server::savedBytes(AttributeList<Attribute>{{{7, 520}}}), now).fields,
                testing::IsEmpty());
    EXPECT_EQ(server::bytesOf(now.list), server::bytesOf(std::vector<StarredAttribute>{{7, 520, 3}}));
}

TEST(Saved, RecordsOfTheFirstVersionsAreReadByNameToo) {
    const std::string bytes = "\x0b"
                              "friendships"
                              "\x0b\x02\xd6\xeem\x90\x08\xc4\xeem\x88\x04";  // as an early version wrote it
    // The record has no shape of its own, so firstShape() is asked for the name given here.
    const server::SavedType current{"server::Friends", server::shapeOf<Friends>()};
    std::set<std::string> changed;
    EXPECT_EQ(server::SavedRecord(bytes, current).field("friendships", changed),
              server::bytesOf(std::vector<Friendship>{{7, 520, 900011}, {7, 260, 900002}}));
    EXPECT_THAT(changed, testing::IsEmpty());
}

TEST(Saved, WithoutACopyADamagedRecordKeepsWhatCanBeRead) {
    server::Store store(":memory:");
    std::string bytes = server::savedBytes(Friendship{5, 520, 7});
    // This hits the field's own name, as the shape comes last and still lists intimacy: the field
    // counts as missing. The new name is as long as the old one, so the saved lengths stay right.
    bytes.replace(bytes.find("intimacy"), 8, "intimaci");
    // Writes the copy as well, so both are damaged and only since and id can be read.
    store.write(1, typeName<Friendship>(), bytes);
    testing::internal::CaptureStderr();
    EXPECT_EQ(server::Records(store, 1).get<Friendship>([](auto&) {}), (Friendship{5, 0, 7}));
    EXPECT_NE(testing::internal::GetCapturedStderr().find("has lost intimacy"), std::string::npos);
}

TEST(Saved, ADamagedRecordThatCantBePutAsideIsRestoredLater) {
    TempFolder folder;
    server::Store store(folder / "players.db");
    store.write(1, typeName<Friendship>(), server::savedBytes(Friendship{5, 520, 7}));
    zr::Sqlite disk;
    disk.open(folder / "players.db");
    disk.execute("update records set bytes = 'x'");
    // Putting the record aside inserts into records, which now fails. The table of copies still
    // has the good bytes.
    disk.execute("create trigger full before insert on records begin select raise(abort, 'the disk is full'); end");
    server::Records records(store, 1);
    auto read = [&] { return records.get<Friendship>([](auto&) {}); };
    testing::internal::CaptureStderr();
    // The failed load must not leave an entry in `records`, or the next read would return an empty
    // record instead of loading again.
    EXPECT_THROW(read(), Error);
    disk.execute("drop trigger full");
    EXPECT_EQ(read(), (Friendship{5, 520, 7}));
    testing::internal::GetCapturedStderr();
}

TEST(Saved, UnreadableRecordsAreReportedOnceAndKept) {
    server::Store store(":memory:");
    const std::string bytes = server::savedBytes(before::Box{{letter}, {}, 6});
    store.write(1, typeName<changed::Box>(), bytes);
    for (bool isFirst : {true, false}) {
        testing::internal::CaptureStderr();
        server::Records records(store, 1);
        // Only the title has another type and gets its initial 17. The gifts beside it are still
        // converted.
        EXPECT_EQ(records.get<changed::Box>([](auto&) {}), (changed::Box{{{17, gifts}}}));
        // Saves the record in its current shape, so the second round finds nothing to report.
        records.write();
        std::string output = testing::internal::GetCapturedStderr();
        std::size_t name = output.find("damaged ");
        ASSERT_EQ(name != output.npos, isFirst) << output;
        // The log quotes the name under which the old bytes are kept, from "damaged " up to the
        // last quotation mark.
        if (isFirst) EXPECT_EQ(store.read(1, output.substr(name, output.rfind('"') - name)), bytes);
    }
}
