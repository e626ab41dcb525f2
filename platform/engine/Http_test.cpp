/*
 * Tests Http against small web servers that run inside the test. A reply is delivered by
 * Background::poll(), so get() sends a request and polls until its callback has run. The server
 * functions choose an answer by the request's text; some also record that text or cut the answer
 * short, and the tests then compare what was sent, received and saved.
 */
#include "platform/engine/Http.h"

#include "platform/base/Scope.h"
#include "platform/engine/Files.h"
#include "platform/zr/Digest.h"
#include "tests/RealTime.h"
#include "tests/TempFolder.h"
#include "tests/WebServer.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace std::chrono_literals;

struct HttpTest : testing::Test {
    // A request that went through this proxy would end at port 1 and not at the test's server.
    HttpTest() { setenv("http_proxy", "http://127.0.0.1:1", 1); }  // some players' systems set a proxy
    ~HttpTest() override { unsetenv("http_proxy"); }

    // Dropping the result of send() doesn't cancel the request; that takes a clear(). If the wait
    // ends without a reply, the caller gets status 0 and an error, so its expectations fail with a
    // readable text.
    HttpReply get(HttpRequest request) {
        std::optional<HttpReply> reply;
        http.send(std::move(request), [&](const HttpReply& came) { reply = came; });
        until([&] { return bool(reply); });
        return reply.value_or(HttpReply{.error = "nothing came"});
    }
    void until(std::function<bool()> reached) {
        untilReally([this] { background.poll(); }, reached);
    }

    TempFolder temp;
    Background background;
    // Declared after `background`, to which it keeps a reference, so it is destroyed first.
    Http http{background};
};

TEST_F(HttpTest, SendsRequestsAndReturnsReplies) {
    engine::writeFile(temp / "voice.ogg", "OggS...");
    std::string seen;
    WebServer server([&](const std::string& request) {
        seen = request;
        if (request.starts_with("GET /moved")) return WebServer::reply("", "Location: /new\r\n", "302 Found");
        if (request.starts_with("GET /missing")) return WebServer::reply("no", "", "404 Not Found");
        // The blanks around the value must be removed and the one inside kept: "  a b " is
        // expected as "a b".
        return WebServer::reply("好", "X-Kind:  a b \r\n");
    });
    HttpReply reply = get({.url = server.url("/a?b=1"), .body = "data=1%26", .headers = {"X-Token: 7"}});
    EXPECT_TRUE(reply.ok()) << reply.error;
    EXPECT_EQ(reply.body, "好");
    EXPECT_EQ(reply.headers["x-kind"], "a b");
    EXPECT_TRUE(seen.starts_with("POST /a?b=1 HTTP/1.1\r\n")) << seen;
    EXPECT_NE(seen.find("X-Token: 7\r\n"), seen.npos);
    EXPECT_NE(seen.find("application/x-www-form-urlencoded"), seen.npos);
    // The body must arrive as it was given: %26 is neither decoded nor escaped again.
    EXPECT_TRUE(seen.ends_with("\r\n\r\ndata=1%26"));

    // /new matches neither special case of the server, so it gets the last answer; receiving that
    // text shows that the redirect was followed.
    EXPECT_EQ(get({.url = server.url("/moved")}).body, "好");
    // A 404 is a whole reply: it keeps its status, and only ok() is false.
    EXPECT_EQ(get({.url = server.url("/missing")}).status, 404);
    EXPECT_TRUE(get({.url = server.url("/up"), .uploadField = "inputfile", .uploadFile = temp / "voice.ogg"}).ok());
    // The form names the file without its folder.
    EXPECT_NE(seen.find("name=\"inputfile\"; filename=\"voice.ogg\""), seen.npos);
    EXPECT_NE(seen.find("OggS..."), seen.npos);
}

TEST_F(HttpTest, ErrorsAreRepliesToo) {
    WebServer server([](const std::string& request) {
        if (request.starts_with("GET /silent")) return std::string();
        if (request.starts_with("GET /elsewhere"))
            return WebServer::reply("", "Location: file:///etc/passwd\r\n", "302 Found");
        // Headers and body together are cut to 50000 characters, so the body of 100000 can't
        // arrive whole. /large gets the same answer but passes its limit of 1000 bytes first.
        return WebServer::reply(std::string(100000, 'x')).substr(0, 50000);
    });
    // Some of these fail before anything is sent, some while connecting, and others in the middle
    // of a reply. The header with a line break would otherwise put a second header into the
    // request.
    HttpRequest wrong[] = {
        {.url = server.url("/cut?token=s3cret")},
        {.url = server.url("/large"), .limit = 1000},
        {.url = server.url("/silent"), .timeout = 0.1},
        {.url = server.url("/elsewhere")},
        {.url = "file:///etc/passwd"},
        {.url = "http://127.0.0.1:1/?token=s3cret"},
        {.url = server.url("/"), .headers = {"A: b\r\nHost: c"}},
        {.url = server.url("/"), .uploadField = "f", .uploadFile = temp / "missing"},
    };
    for (HttpRequest& request : wrong) {
        HttpReply reply = get(request);
        EXPECT_EQ(reply.status, 0) << request.url;
        EXPECT_EQ(reply.body, "");
        EXPECT_NE(reply.error, "");
        EXPECT_EQ(reply.error.find("s3cret"), std::string::npos);
    }
}

TEST_F(HttpTest, ARequestOfAnEndedScopeGetsNoReply) {
    WebServer server([](const std::string&) { return WebServer::reply("late"); });
    bool called = false;
    {
        Scope scope;
        scope.add(http.send({.url = server.url("/")}, [&](const HttpReply&) { called = true; }));
        std::this_thread::sleep_for(50ms);  // the answer has arrived, but poll() hasn't run yet
    }
    // This second request also makes poll() run, which gives the first callback its chance;
    // without it, the check below would prove nothing.
    EXPECT_EQ(get({.url = server.url("/")}).body, "late");
    EXPECT_FALSE(called);
}

// The thread may find the cancelled request and the next one for its file at the same moment.
TEST_F(HttpTest, ACancelledDownloadDoesNotBlockTheNextOne) {
    WebServer server([](const std::string&) { return WebServer::reply("ext"); });
    HttpRequest request{.url = server.url("/ext1.zip"), .saveTo = temp / "ext1.zip"};
    for (int times = 0; times < 20; ++times) {
        // Cleared right after sending, so the thread may see this request before, during or after
        // its start; the repetition covers several of these timings.
        http.send(request, {})->clear();
        HttpReply reply = get(request);
        ASSERT_TRUE(reply.ok()) << reply.error;
    }
}

TEST_F(HttpTest, ABrokenDownloadIsContinued) {
    std::string content;
    // 238890 digits and 50000 blanks make 288890 bytes. The numbers differ along the text, so a
    // part that is joined at the wrong place changes the checksum.
    for (int i = 0; i < 50000; ++i) content += std::to_string(i) + ' ';
    std::string tag = "\"one\"";
    std::vector<std::string> ranges;
    std::size_t cut = 100000;
    WebServer server([&](const std::string& request) {
        std::size_t at = request.find("Range: bytes="), from = 0;
        // Skips the 13 characters of "Range: bytes=" and reads to the end of the line, such as
        // "188890-". An If-Range line doesn't match the search, since a tag follows its colon.
        ranges.push_back(at == request.npos ? "" : request.substr(at + 13, request.find('\r', at) - at - 13));
        // Continues only if the client's tag is the current one; otherwise `from` stays 0 and the
        // whole content is sent with status 200.
        bool same = request.find("If-Range: " + tag + "\r\n") != request.npos;
        if (same) from = std::stoul(ranges.back());
        std::string headers = "ETag: " + tag + "\r\n";
        if (same)
            headers +=
                "Content-Range: bytes " + std::to_string(from) + "-" + std::to_string(content.size() - 1) + "/x\r\n";
        std::string answer = WebServer::reply(content.substr(from), headers, same ? "206 Partial Content" : "200 OK");
        // Drops the last `cut` bytes after the headers were made for the full content, so the
        // connection ends too early.
        return answer.substr(0, answer.size() - cut);
    });

    std::string path = temp / "ext/ext1.zip";
    HttpRequest request{.url = server.url("/ext1.zip"), .saveTo = path};
    EXPECT_EQ(get(request).status, 0);
    EXPECT_FALSE(std::filesystem::exists(path));
    cut = 0;
    std::int64_t done = 0, total = 0;
    HttpReply reply;
    http.send(request, [&](const HttpReply& came) { reply = came; }, [&](std::int64_t d, std::int64_t t) {
        done = d;
        total = t;
    });
    until([&] { return reply.status; });
    EXPECT_EQ(readFile(path), content);
    EXPECT_EQ(reply.md5, zr::MD5(content));
    // Progress includes the part kept from the first try: it ends at 288890, not at the 100000
    // bytes fetched now.
    EXPECT_EQ(done, std::int64_t(content.size()));
    EXPECT_EQ(total, done);
    // The first answer lost 100000 of 288890 bytes, so the second request asks for "188890-". The
    // list also shows that there were exactly two requests.
    EXPECT_EQ(ranges, (std::vector<std::string>{"", std::to_string(content.size() - 100000) + "-"}));

    cut = 100000;
    EXPECT_EQ(get(request).status, 0);
    cut = 0;
    tag = "\"two\"";  // the file on the server has changed
    // Reversing keeps the size, so only the content can show whether old and new data were mixed.
    std::reverse(content.begin(), content.end());
    EXPECT_EQ(get(request).md5, zr::MD5(content));
    EXPECT_EQ(readFile(path), content);

    writeFile(path + ".part", "x");
    // The tag is invalid: the download must start anew
    writeFile(path + ".part.tag", std::string(5000, 't'));
    EXPECT_EQ(get(request).md5, zr::MD5(content));
    // Neither the partial data nor its tag may remain beside the finished file.
    EXPECT_EQ(listFiles(temp.path), std::vector<std::string>{"ext/ext1.zip"});
}
