/*
 * Damages or cuts off a server's saved data in many ways, and checks after a restart that what the
 * player was told he has is still there. In several tests a Visit plays one player on a server in
 * a temporary folder; the folder is copied while that server still runs, which imitates a kill,
 * and another server starts on the copy. Other tests start or save while writes fail, or start
 * from the bytes that were last synced. The limit on file size and syncedFiles apply to the whole
 * process, so each is set just for the span that needs it.
 */
#include "config/ShopRow.h"
#include "core/utils/Time.h"
#include "modules/bag/BagServer.h"
#include "modules/dup/team/TeamServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildRecords.h"
#include "modules/master/Master.h"
#include "modules/sdk/WebLogic.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "platform/engine/Http.h"
#include "platform/zr/Sqlite.h"
#include "protocol/DupTeamProtocol.h"
#include "protocol/OfflineGuajiProtocol.h"
#include "protocol/ShopProtocol.h"
#include "protocol/SystemProtocol.h"
#include "protocol/WelfareHallProtocol.h"
#include "server/StandIn.h"
#include "tests/Peer.h"
#include "tests/TestClient.h"

#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {

// Compared as a whole before and after a step: creation changes the name, a purchase changes gold
// and things, and a payment changes gold.
struct Possessions {
    std::string name;
    std::int64_t gold = 0, things = 0;
    RECORD(name, gold, things)
};

// Buying and counting both use this row, the first that is sold for gold. The result of the search
// is dereferenced at once, so the shop must have such a row.
const ShopRow& goods() { return *std::ranges::find(conf::shop_data().rows(), ShopTab::gold, &ShopRow::category_id); }

// The loop returns in its first pass, so only the first stored player is looked at; the tests that
// use this have one player of interest.
Possessions possessionsIn(server::Game& game) {
    for (PlayerId id : game.store.allPlayers()) {
        server::Player& player = *game.find(id);
        return {player.data.playerName, player.data.gold, server::countItem(player, goods().item_id)};
    }
    // Before the first step there is no player, and the empty value serves as the state to compare
    // with.
    return {};
}

// Each of the player's three steps returns whether the server confirmed it.
struct Visit {
    explicit Visit(const std::string& folder) : standIn(folder) {
        standIn.announce(config());
        peer.login("a");
    }

    // No answer at all counts as not confirmed, like an answer with another result.
    bool create() {
        auto created = peer.ask<SC_CREATE_PLAYER>(CS_CREATE_PLAYER{"青莲", SEX_MAN});
        return created && created->result == CREATE_OK;
    }
    bool buy() { return peer.ask<SC_SHOP_BUY>(CS_SHOP_BUY{goods().id, 1}).has_value(); }
    // Separate from the payment, so that a test can stop the server between the two. The id of the
    // order is kept for recharge().
    void placeOrder() {
        std::string player = std::to_string(std::int64_t(standIn.game.store.allPlayers().at(0)));
        std::string request = webLogic().makeUrlData({{"itemId", "gold6"}, {"money", "6"}, {"player_id", player}}),
                    error;
        order = parseJson(post("/Pay/order/", request), &error)["data"]["order_id"].text();
    }
    // An order that is already set is paid as it is. So a Visit on a restarted server can pay an
    // order that an earlier Visit placed.
    bool recharge() {
        if (order.empty()) placeOrder();
        return post("/Pay/verify/", "money=6&order_id=" + order) == "success";
    }
    std::string post(const std::string& path, const std::string& body) {
        std::optional<std::string> answer;
        auto call = http().send({.url = standIn.web.address() + path, .body = body, .timeout = 20},
                                [&](const engine::HttpReply& reply) { answer = reply.body; });
        // The web server and the client of this request both run in this thread. The loop gives
        // each a turn until the callback has filled the answer; simply waiting would leave the
        // request unserved.
        for (; !answer; std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
            standIn.web.pass(0);
            background().poll();
        }
        return *answer;
    }

    // Declared before the peer, which is built from its game: members are built in this order and
    // destroyed in reverse.
    server::StandIn standIn;
    Peer peer{standIn.game};
    std::string order;
};

// The order matters: buying and paying need the player that the first step creates. A step's index
// is also the number in the test's trace.
constexpr bool (Visit::* steps[])() = {&Visit::create, &Visit::buy, &Visit::recharge};

// Imitates a full disk with a file size limit of zero: writes to ordinary files fail for the whole
// process, while reads and sockets still work.
struct FullDisk {
    FullDisk() {
        // By default this signal ends the process when a write exceeds the limit. Ignored, it lets
        // the write return an error that the server can handle.
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        // Only the soft limit becomes zero. The hard limit stays, because a process without
        // privileges couldn't raise it again in the destructor.
        rlimit none{0, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before); }
    rlimit before{};
};

// The act's result is computed while the limit holds; by the time the caller sees it, files can be
// written again.
template <class Act> auto onFullDisk(Act act) {
    FullDisk full;
    return act();
}

enum class Fault {
    killed,
    fullDisk,
    missingFile,
    truncatedFile,
    emptiedFile,
    garbageFile,
    damagedRecord,
    damagedField
};

// A killed program and a full disk need no change here. The faults of a file spoil it from
// outside, while the last two go through SQLite, so that the file stays a valid database with one
// bad record.
void damage(const std::string& file, Fault fault) {
    if (fault == Fault::missingFile) engine::removeAll(file);
    if (fault == Fault::truncatedFile) std::filesystem::resize_file(file, std::filesystem::file_size(file) / 2);
    if (fault == Fault::emptiedFile) std::filesystem::resize_file(file, 0);
    if (fault == Fault::garbageFile) engine::writeFile(file, std::string(5000, 'x'));
    if (fault != Fault::damagedRecord && fault != Fault::damagedField) return;
    zr::Sqlite disk;
    disk.open(file);
    for (auto& row : disk.find("records", {{"kind", "PlayerData"}})) {
        std::string bytes = row["bytes"].text(), name = "playerName";
        // For example, if the name starts at byte 20, its ten letters end before byte 30. Byte 30
        // is the length of the field, and byte 31 the length of the text, which is overwritten
        // below.
        std::size_t lengthOfText = bytes.find(name) + name.size() + 1;  // + 1: skips the length of the whole field
        if (fault == Fault::damagedField) bytes[lengthOfText] = '\x7f';
        else bytes = "\x7f";
        ASSERT_EQ(disk.update("records", {{"bytes", bytes}}, {{"kind", "PlayerData"}, {"owner", row["owner"]}}), 1);
    }
}

// Damaged data may be kept in two forms: as a record whose kind begins with "damaged", or as a
// whole file beside the database.
bool hasPutAside(const std::string& folder) {
    zr::Sqlite disk;
    disk.open(folder + "/players.db");
    return !disk.execute("select 1 from records where kind like 'damaged %'").empty() ||
           std::ranges::any_of(engine::listFiles(folder),
                               [](auto& name) { return name.starts_with("players.db.damaged"); });
}

}

// Runs eight faults at each of three steps. The steps before the chosen one only prepare; the
// chosen one must be confirmed, and its result must outlast the fault.
TEST(Losses, ConfirmedDataSurvivesEachFaultAtEachStep) {
    TestClient client;
    for (Fault fault : {Fault::killed, Fault::fullDisk, Fault::missingFile, Fault::truncatedFile, Fault::emptiedFile,
                        Fault::garbageFile, Fault::damagedRecord, Fault::damagedField}) {
        for (std::size_t last = 0; last < std::size(steps); ++last) {
            SCOPED_TRACE("fault " + std::to_string(int(fault)) + " at step " + std::to_string(last));
            TempFolder folder, killed;
            // Optional, so that this server can be ended in the middle of the test, before its
            // files are damaged.
            std::optional<Visit> visit(folder.path);
            for (std::size_t step = 0; step < last; ++step) ASSERT_TRUE((*visit.*steps[step])());
            Possessions before = possessionsIn(visit->standIn.game);
            if (fault == Fault::fullDisk) {
                // What can't be saved must be neither confirmed nor kept in memory. The same step
                // is then repeated below with room on the disk, and must succeed.
                bool isConfirmed = onFullDisk([&] { return (*visit.*steps[last])(); });
                EXPECT_FALSE(isConfirmed);
                EXPECT_EQ(possessionsIn(visit->standIn.game), before);
            }
            ASSERT_TRUE((*visit.*steps[last])());
            Possessions confirmed = possessionsIn(visit->standIn.game);
            EXPECT_NE(confirmed, before);

            // A killed program leaves what is on the disk at this moment.
            std::filesystem::copy(folder.path, killed.path, std::filesystem::copy_options::recursive);
            // An orderly end, which matters for the faults of whole files: they strike the folder
            // that this server has closed. The other faults use the copy made before.
            visit.reset();
            bool isRecord = fault == Fault::damagedRecord || fault == Fault::damagedField;
            bool isKilled = fault == Fault::killed || fault == Fault::fullDisk || isRecord;
            std::string next = isKilled ? killed.path : folder.path;
            damage(next + "/players.db", fault);
            // The temporary server ends with this statement, so the one below is the second start
            // after the damage.
            if (isRecord) server::StandIn{next};  // this start must not overwrite the record's good copy
            server::StandIn again(next);
            EXPECT_EQ(possessionsIn(again.game), confirmed);
            // Something is put aside when the file was truncated, emptied or filled with garbage,
            // or a record was damaged. A missing file leaves nothing to put aside, and after a
            // mere kill or full disk nothing is damaged.
            EXPECT_EQ(hasPutAside(next), (!isKilled && fault != Fault::missingFile) || isRecord);
            client.takeErrors();
        }
    }
}

// After a power cut, a file has the contents of its last sync. SQLite syncs with fdatasync().
static std::string syncedFiles;  // the folder for copies; "": none are made

// Takes the place of the C library's function within this program, so SQLite's syncs come through
// here. The file's path is found through its descriptor, and its contents at this moment are
// copied to the folder that imitates the disk after a power cut.
extern "C" int fdatasync(int file) {
    std::error_code ignored;
    std::filesystem::path path = std::filesystem::read_symlink("/proc/self/fd/" + std::to_string(file), ignored);
    // The write-ahead journal ends in "-wal" and is copied; a rollback journal is left out.
    if (!syncedFiles.empty() && !path.string().ends_with("-journal"))
        std::filesystem::copy_file(path, syncedFiles / path.filename(),
                                   std::filesystem::copy_options::overwrite_existing, ignored);
    // Goes straight to the kernel: a call of fdatasync() would enter this function again without
    // end.
    return int(syscall(SYS_fdatasync, file));
}

// The cut comes either between order and payment or after the payment. In both cases the player
// must end with exactly 120 gold more, paid for once.
TEST(Losses, APowerCutTakesNoGoldThatWasPaidFor) {
    TestClient client;
    for (bool isPaid : {false, true}) {
        SCOPED_TRACE(isPaid ? "after the payment" : "between order and payment");
        TempFolder folder, disk;
        syncedFiles = disk.path;
        Visit visit(folder.path);
        EXPECT_TRUE(visit.create());
        std::int64_t before = possessionsIn(visit.standIn.game).gold;
        if (isPaid) EXPECT_TRUE(visit.recharge());
        else visit.placeOrder();
        // The next server works in the folder of copies itself, so its syncs must no longer be
        // copied there.
        syncedFiles.clear();
        Visit next(disk.path);
        // The payment names the order from before the cut, so it succeeds only if the new server
        // still knows that order.
        next.order = visit.order;
        if (!isPaid) EXPECT_TRUE(next.recharge());
        EXPECT_EQ(possessionsIn(next.standIn.game).gold, before + 120);
    }
}

TEST(Losses, RewardsOfAFightAreSavedWhenTheProgramEndsInTheBackground) {
    TestClient client;
    TempFolder folder, killed;
    Visit visit(folder.path);
    ASSERT_TRUE(visit.create());
    server::Player& player = *visit.standIn.game.find(visit.standIn.game.store.allPlayers().at(0));
    player.set(UPDATE_GOLD, 4321);
    visit.standIn.pass(0.1);
    visit.standIn.saveAll();
    // Copied while the first server still runs, so nothing that its end might write can help: the
    // gold must be on the disk after saveAll().
    std::filesystem::copy(folder.path, killed.path, std::filesystem::copy_options::recursive);
    server::StandIn again(killed.path);
    EXPECT_EQ(possessionsIn(again.game).gold, 4321);
}

TEST(Losses, AfterAKillOfflineHuntingCountsAndTheTimeOnlineIsKept) {
    constexpr std::int64_t played = 600, away = 900;
    TestClient client;
    TempFolder folder, killed;
    std::int64_t now = Time::getZoreTime({std::time(nullptr)}).seconds + 12 * 3600;
    // The server reads its clock from the test's variable, so ten minutes of play and fifteen of
    // absence pass by mere addition.
    server::StandIn standIn(folder.path, [&now] { return now; });
    Peer peer{standIn.game};
    peer.login("a");
    auto created = peer.ask<SC_CREATE_PLAYER>(CS_CREATE_PLAYER{"青莲", SEX_MAN});
    ASSERT_TRUE(created);
    server::openFunction(*standIn.game.find(created->playerId), OFFLINE_GUAJI);
    now += played;
    standIn.pass(0.1);
    standIn.saveAll();
    std::filesystem::copy(folder.path, killed.path, std::filesystem::copy_options::recursive);
    // Added after the copy, so the last time that the saved data can know is now - away.
    now += away;
    // The second start comes at the same clock time, after the first has ended in order. It must
    // report the same 900 seconds away and 600 online: a start may neither use up nor double them.
    for (bool isSecondStart : {false, true}) {
        server::StandIn later(killed.path, [&now] { return now; });
        server::Player& player = *later.game.find(created->playerId);
        // Checked before the login, and only at the first start, since that login changes when the
        // player was last online.
        if (!isSecondStart) EXPECT_EQ(server::memberEntryOf(player, {}).lastOnlineTime, now - away);
        Peer again{later.game};
        again.login("a");
        auto report = again.ask<SC_OFFLINE_MONSTER_INFO>(CS_ACCOUNT_SELECT_PLAYER{created->playerId});
        ASSERT_TRUE(report);
        EXPECT_EQ(report->GJTime, away) << isSecondStart;
        auto online = again.next<SC_WELFARE_ONLINE>();
        ASSERT_TRUE(online);
        EXPECT_EQ(online->accOnlineTime, played);
    }
}

// The stamina is paid and saved, but the run never ends. The first start must give it back, and
// the second must find it still full.
TEST(Losses, StaminaIsReturnedIfTheProgramIsKilledInATeamDungeon) {
    TestClient client;
    TempFolder folder, killed;
    Visit visit(folder.path);
    ASSERT_TRUE(visit.create());
    PlayerId id = visit.standIn.game.store.allPlayers().at(0);
    server::payStaminaForRun(*visit.standIn.game.find(id));
    visit.standIn.pass(0.1);
    visit.standIn.saveAll();
    std::filesystem::copy(folder.path, killed.path, std::filesystem::copy_options::recursive);
    for (bool isSecondStart : {false, true}) {
        server::StandIn later(killed.path);
        Peer again{later.game};
        again.login("a");
        auto info = again.ask<SC_MULTIDUP_STAMINA_INFO>(CS_ACCOUNT_SELECT_PLAYER{id});
        ASSERT_TRUE(info);
        EXPECT_EQ(info->stamina.currStamina, info->stamina.maxStamina) << isSecondStart;
    }
}

// Opening the game may also repair the folder, so a second call on the same folder shows what the
// next start reports.
static bool saysThatTheJournalIsLost(const std::string& folder) {
    testing::internal::CaptureStderr();
    server::Game game(folder + "/players.db");
    return testing::internal::GetCapturedStderr().find("journal") != std::string::npos;
}

// The undamaged journal is the control: it must cause no report. Each of the others must cause one
// at the first start and none at the second.
TEST(Losses, ADamagedJournalIsReportedOnce) {
    TestClient client;
    const std::pair<const char*, Call<void(const std::string&)>> faults[] = {
        {"whole", [](auto&) {}},
        {"halved", [](auto& file) { damage(file, Fault::truncatedFile); }},
        {"missing", [](auto& file) { damage(file, Fault::missingFile); }},
        {"a flipped bit", [](auto& file) {
        std::string bytes = engine::readFile(file);
        // Changes the lowest bit of the middle byte and keeps the length, so only the contents can
        // give the damage away.
        bytes[bytes.size() / 2] ^= 1;
        engine::writeFile(file, bytes);
    }}};
    for (const auto& [name, spoil] : faults) {
        SCOPED_TRACE(name);
        TempFolder folder, killed;
        Visit visit(folder.path);
        // Two saved steps put data into the journal. The server stays open during the copy,
        // because closing the database could empty the journal into the file.
        ASSERT_TRUE(visit.create() && visit.buy());
        std::filesystem::copy(folder.path, killed.path, std::filesystem::copy_options::recursive);
        spoil(killed.path + "/players.db-wal");
        EXPECT_EQ(saysThatTheJournalIsLost(killed.path), std::string_view(name) != "whole");
        EXPECT_FALSE(saysThatTheJournalIsLost(killed.path));
    }
}

// Another program would empty the journal's index if nobody had locked it.
TEST(Losses, AfterAKillTheServerLocksItsFileAgainstOtherPrograms) {
    TestClient client;
    TempFolder folder, killed;
    Visit visit(folder.path);
    ASSERT_TRUE(visit.create());
    std::filesystem::copy(folder.path, killed.path, std::filesystem::copy_options::recursive);
    std::string index = killed.path + "/players.db-shm";
    server::Game game(killed.path + "/players.db");
    // The system doesn't show a process its own locks of this kind, and a child doesn't inherit
    // them. So a child has to ask whether its parent holds one.
    pid_t other = fork();
    if (other == 0) {
        constexpr off_t lockedByte = 128;
        struct flock lock{.l_type = F_WRLCK, .l_whence = SEEK_SET, .l_start = lockedByte, .l_len = 1, .l_pid = 0};
        fcntl(open(index.c_str(), O_RDWR), F_GETLK, &lock);
        // F_GETLK sets the type to F_UNLCK if the lock could be had; otherwise it describes the
        // lock in the way. _exit() skips destructors and exit handlers, which would act on the
        // child's copy of the parent's game.
        _exit(lock.l_type != F_UNLCK);
    }
    // Receives the whole wait status, not just the exit code: it is zero if the child exited with
    // 0, and nonzero if it exited with 1.
    int isHeld = 0;
    waitpid(other, &isHeld, 0);
    EXPECT_TRUE(isHeld);
}

TEST(Losses, AStartOnAFullDiskAfterAKillLosesNothingAndReportsNoLoss) {
    TestClient client;
    TempFolder folder, killed;
    Visit visit(folder.path);
    ASSERT_TRUE(visit.create());
    std::filesystem::copy(folder.path, killed.path, std::filesystem::copy_options::recursive);
    {
        // The game is built while writes fail, but it ends at the close of this block, when there
        // is room again.
        std::optional<server::Game> game;
        onFullDisk([&] { game.emplace(killed.path + "/players.db"); });
    }
    EXPECT_FALSE(saysThatTheJournalIsLost(killed.path));
    client.takeErrors();
}

TEST(Losses, WithoutACopyADamagedFileStillLetsTheServerStart) {
    TestClient client;
    TempFolder folder;
    engine::writeFile(folder / "players.db", std::string(5000, 'x'));
    // This server ends with the statement, so the check below opens a database that nobody else
    // uses.
    EXPECT_TRUE(Visit(folder.path).create());
    EXPECT_TRUE(hasPutAside(folder.path));
    client.takeErrors();
}

TEST(Losses, TheServerStartsOnAFullDiskAndSavesOnceThereIsRoom) {
    TestClient client;
    TempFolder folder;
    ASSERT_TRUE(Visit(folder.path).create());
    std::optional<server::StandIn> standIn;
    // The limit holds only during the start. The same server then goes on with room on the disk,
    // and must be able to create a player without a restart.
    onFullDisk([&] { standIn.emplace(folder.path); });
    EXPECT_EQ(possessionsIn(standIn->game).name, "青莲");
    EXPECT_TRUE(standIn->game.create(standIn->game.store.account("b"), "白露", SEX_WOMAN, 1));
    client.takeErrors();
}

TEST(Losses, ARefusedPurchaseShowsTheReason) {
    TestClient client;
    TempFolder folder;
    Visit visit(folder.path);
    visit.create();
    // Asks for the error message instead of the shop's reply. If none comes, value() throws below,
    // and the test fails.
    auto error = onFullDisk([&] { return visit.peer.ask<SC_SYS_ERROR>(CS_SHOP_BUY{goods().id, 1}); });
    EXPECT_EQ(error.value().code, 50101061);
    client.takeErrors();
}
