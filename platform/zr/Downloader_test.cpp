/*
 * Tests archives on their own, then downloads from a local web server into a temporary folder. The
 * fixture's until() polls the background work and ends frames until a condition holds, so
 * callbacks can arrive while a test waits.
 */
#include "platform/zr/Downloader.h"

#include "platform/base/Errors.h"
#include "platform/engine/Archive.h"
#include "platform/engine/Files.h"
#include "platform/zr/Digest.h"
#include "tests/RealTime.h"
#include "tests/TempFolder.h"
#include "tests/WebServer.h"

#include <gtest/gtest.h>
#include <zip.h>

using namespace engine;
using namespace std::chrono_literals;

// libzip reads the buffers only in zip_close(), so `files` must live until then.
static std::string zipped(const std::string& path, const std::map<std::string, std::string>& files) {
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (const auto& [name, content] : files) {
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, content.data(), content.size(), 0), 0);
    }
    zip_close(archive);
    return readFile(path);
}

TEST(Archive, ReadsAndUnpacksOnlyValidFiles) {
    TempFolder temp;
    std::string noise;
    // Noise has nothing for packing to shorten, so its bytes can be found in the archive below.
    // The fixed start value makes it the same in each run.
    for (unsigned i = 0, x = 1; i < 100000; ++i) noise += char((x = x * 1103515245 + 12345) >> 16);
    std::string bytes = zipped(temp / "a.zip", {{"ui/a.txt", "好"}, {"noise", noise}, {"empty", ""}});
    Archive archive(temp / "a.zip");
    EXPECT_EQ(archive.read("ui/a.txt"), "好");
    EXPECT_THROW(archive.read("b"), Error);
    EXPECT_THROW(archive.read("noise", 1000), Error);
    EXPECT_THROW(archive.unpack(temp / "out", {}, 1000), Error);
    EXPECT_TRUE(archive.unpack(temp / "out"));
    EXPECT_EQ(readFile(temp / "out/noise"), noise);
    EXPECT_EQ(listFiles(temp / "out"), (std::vector<std::string>{"empty", "noise", "ui/a.txt"}));

    // Flips one bit in the middle of the content, far from the headers, so that only the checksum
    // can reveal it.
    bytes[bytes.find(noise.substr(50000, 20)) + 5] ^= 1;
    writeFile(temp / "damaged.zip", bytes);
    EXPECT_THROW(Archive(temp / "damaged.zip").unpack(temp / "again"), Error);
    EXPECT_FALSE(std::filesystem::exists(temp / "again/noise"));
    // A zip file has its directory at the end, so each of these cuts loses it. The first length,
    // 0, gives an empty file.
    for (std::size_t length = 0; length < bytes.size(); length += 7777) {
        writeFile(temp / "cut.zip", bytes.substr(0, length));
        EXPECT_THROW(Archive(temp / "cut.zip").unpack(temp / "cut"), Error) << length;
    }

    zipped(temp / "outside.zip", {{"a", "a"}, {"../outside", "b"}});
    EXPECT_THROW(Archive(temp / "outside.zip").unpack(temp / "in"), Error);
    // Not even the harmless "a" may be written when another name leads out of the folder.
    EXPECT_EQ(listFiles(temp / "in"), std::vector<std::string>());
}

struct DownloaderTest : testing::Test {
    void until(std::function<bool()> reached) {
        auto pass = [this] {
            background.poll();
            endFrame();
        };
        untilReally(pass, reached);
    }

    // The order matters: http uses background, so it is declared later and destroyed earlier.
    TempFolder temp;
    Background background;
    Http http{background};
};

TEST_F(DownloaderTest, AHandlerMayRetryAndDestroyTheDownloader) {
    int asked = 0;
    WebServer server([&](const std::string& request) {
        if (request.starts_with("GET /f3 ") && asked++ == 0) return WebServer::reply("", "", "503 Busy");
        // Answers with the name from the request: "GET /f7 " gives "f7".
        return WebServer::reply(request.substr(5, request.find(' ', 5) - 5));
    });
    auto downloader = make<zr::Downloader>(http);
    WeakRef<zr::Downloader> alive = downloader;
    std::map<std::string, bool> ended;
    downloader->registerScriptHandler([&](const zr::DownloadRecord& record) {
        if (record.status == 0) return;
        ended[record.filename] = record.ret;
        // Pushes the file again from within the handler, while the downloader is still dealing
        // with the failure.
        if (!record.ret) downloader->pushFile(record.filename, server.url("/f3"));
        EXPECT_EQ(record.md5, record.ret ? zr::getFileMD5(record.filename) : "");
        if (ended.size() == 10 && ended[temp / "p/f3"]) {
            // Ten files of two bytes; the failed answer adds nothing.
            EXPECT_EQ(record.downloadedSize, 20);
            // Drops the owner's reference during the downloader's own callback; `alive` shows
            // whether it is really gone.
            downloader = nullptr;
        }
    });
    downloader->start();
    for (int i = 0; i < 10; ++i) {
        std::string name = "f" + std::to_string(i);
        downloader->pushFile(temp / ("p/" + name), server.url("/" + name));
    }
    until([&] { return !alive; });
    EXPECT_FALSE(alive);
    EXPECT_EQ(listFiles(temp / "p").size(), 10u);
}

TEST_F(DownloaderTest, AnArchiveIsFetchedAndUnpackedWhereItLies) {
    std::map<std::string, std::string> files;
    for (int i = 0; i < 50; ++i) files["res/" + std::to_string(i)] = std::string(20000, char('a' + i % 26));
    std::string content = zipped(temp / "made.zip", files);
    WebServer server([&](const std::string&) { return WebServer::reply(content); });

    auto downloader = make<zr::DownloaderZip>(http, background);
    std::string path = temp / "package/ext1.zip";
    std::pair<int, int> last;
    auto fetch = [&] {
        last = {};
        downloader->pushFile(path, server.url("/ext1.zip"));
        // `last` starts as {0, 0}, which is equal too, hence the test for more than 0.
        until([&] { return last.second < 0 || (last.first > 0 && last.first == last.second); });
    };
    downloader->registerScriptHandler([&](const zr::DownloadRecord& record) {
        if (record.status == 1) downloader->unCompress(record.filename);
    });
    downloader->registerUnCompressHandler([&](int num, int total) { last = {num, total}; });
    downloader->start();
    fetch();
    EXPECT_GT(last.first, 0);
    // 50 and not 51, as the archive itself is deleted after unpacking.
    EXPECT_EQ(listFiles(temp / "package").size(), 50u);
    EXPECT_EQ(readFile(temp / "package/res/7"), files["res/7"]);

    // The half archive downloads without error, so the failure comes from unpacking.
    content.resize(content.size() / 2);
    fetch();
    EXPECT_EQ(last.second, -1);
}
