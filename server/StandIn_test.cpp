#include "modules/master/Master.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/WebLogic.h"
#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/engine/Files.h"
#include "platform/engine/Http.h"
#include "platform/zr/Digest.h"
#include "platform/zr/PacketFrames.h"
#include "protocol/SystemProtocol.h"
#include "tests/TestServers.h"

#include <gmock/gmock.h>

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

using testing::HasSubstr;
using State = zr::Transport::State;

namespace {

// Owns a plain socket, to send bytes that the game's own transport wouldn't. Don't copy it, as
// each copy would close the same descriptor.
struct RawSocket {
    explicit RawSocket(int socket) : socket(socket) {}
    ~RawSocket() { close(socket); }

    // Needs no game.until(): the system completes a connection to a listening port on this machine
    // before the server accepts it. The caller has to close the socket.
    static int to(int port) {
        int socket = ::socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(std::uint16_t(port))};
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        return socket;
    }
    // Without MSG_NOSIGNAL, sending to a peer that has already closed would end the whole test
    // program with SIGPIPE.
    void say(const std::string& bytes) const { send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
    // Ends only the sending direction. The other side sees the end of the stream, while
    // wasClosed() can still read.
    void finish() const { shutdown(socket, SHUT_WR); }
    // Doesn't wait: EAGAIN means that the connection is open but silent, 0 that the peer has
    // closed it, and another error, such as a reset, also counts as closed. Each call swallows one
    // byte, so an answer sent before the end only takes more calls.
    bool wasClosed() const {
        char byte = 0;
        ssize_t count = recv(socket, &byte, 1, MSG_DONTWAIT);
        return count == 0 || (count < 0 && errno != EAGAIN);
    }

    int socket;
};

std::string framed(const std::string& packet) {
    std::string stream;
    zr::writeFrame(stream, packet);
    return stream;
}

struct StandInTest : testing::Test {
    // Stays before `game`, which is built with its path and must be destroyed first.
    TempFolder folder;
    TestServers game{folder.path};
    server::StandIn& standIn = game.standIn;

    engine::HttpReply ask(const std::string& path, std::optional<std::string> body = {}) {
        std::optional<engine::HttpReply> answer;
        auto request = http().send({.url = standIn.web.address() + path, .body = body},
                                   [&](const engine::HttpReply& reply) { answer = reply; });
        EXPECT_TRUE(game.until([&] { return answer.has_value(); })) << path;
        // Without an answer, the check above has already failed, and an empty reply lets the test
        // go on.
        return answer.value_or(engine::HttpReply());
    }

    // Returns as soon as the attempt is decided, which may also mean State::Refused. Callers that
    // need an open connection must check it.
    std::unique_ptr<zr::Transport> connect() {
        auto peer = zr::connectTcp("127.0.0.1", standIn.gamePort());
        EXPECT_TRUE(game.until([&] { return peer->state() != State::Opening; }));
        return peer;
    }
    // Throws away packets of other types until the wanted one comes. So a test must ask for
    // packets in the order in which they are sent, or it loses the one it asks for later.
    template <class Packet> Packet next(zr::Transport& peer) {
        std::optional<Packet> packet;
        EXPECT_TRUE(game.until([&] {
            peer.state();
            // Stops at the wanted packet, so that those behind it stay for the next call.
            for (std::string bytes; !packet && peer.receive(bytes);) {
                Reader in(bytes);
                PacketId id = 0;
                read(in, id);
                if (id == packetType<Packet>().id) packet = readPacket<Packet>(in);
            }
            return packet.has_value();
        })) << packetType<Packet>().name;
        return packet.value_or(Packet());
    }
    // Sends both packets without waiting for an answer between them. What the server sends before
    // SC_PLAYER_END_DATA is dropped.
    std::unique_ptr<zr::Transport> enter(const std::string& name) {
        auto peer = connect();
        peer->send(packetBytes(CS_ACCOUNT_LOGIN{.account = name}));
        peer->send(packetBytes(CS_CREATE_PLAYER{name, SEX_MAN}));
        next<SC_PLAYER_END_DATA>(*peer);
        return peer;
    }

    // Counts line breaks, so a single message of two lines would count as two.
    template <class Run> long countErrorLines(Run run) {
        testing::internal::CaptureStderr();
        run();
        return std::ranges::count(testing::internal::GetCapturedStderr(), '\n');
    }
};

}

TEST_F(StandInTest, SignedCallsNeedAValidSignature) {
    for (const char* path : {"/Api/ClientServer/loginStepLogs/g/2", "/Api/ClientServer/clientBugLogs/g/2",
                             "/ApiServer/getHotUpdateInfo/g/2", "/Api/Bulletin/getLoginBulletin/g/2",
                             "/ApiServer/getPfSrvList/g/2", "/User/Login/g/2/pf/1", "/Pay/order/g/2/pf/1"}) {
        std::string body = webLogic().makeUrlData({{"account_id", "李白"}, {"itemId", "gold"}});
        EXPECT_EQ(parseJson(ask(path, body).body)["status"], Value(1)) << path;
        // Changes the signed text but not its signature. The next call has no signature at all.
        body.replace(body.find("gold"), 4, "free");
        EXPECT_EQ(parseJson(ask(path, body).body)["errorcode"], Value("SIGN")) << path;
        EXPECT_EQ(parseJson(ask(path, "").body)["errorcode"], Value("SIGN")) << path;
    }
}

TEST_F(StandInTest, ThereIsNoUpdateUntilOneIsProvided) {
    Value version = parseJson(ask("/update/version.json").body);
    EXPECT_EQ(version["fileMapMd5"], Value(zr::MD5(ask("/update/fileMap.txt").body)));
    EXPECT_EQ(version["extList"]["ext1"], Value(zr::MD5(ask("/update/ext/fileMap_ext1.txt").body)));
    Value newer = version;
    newer.set("packageVersion", 2);
    // From now on the file in the folder is served, without a restart, while the path under /ahead
    // keeps its answer.
    engine::writeFile(folder / "update/version.json", toJson(newer));
    EXPECT_EQ(parseJson(ask("/update/version.json").body), newer);
    EXPECT_EQ(parseJson(ask("/ahead/android/version.json").body), version);
    // %2F is an encoded slash, so the path would lead from the update folder up to the database.
    // That file exists, so the 404 doesn't just mean that nothing was found.
    EXPECT_EQ(ask("/update/..%2Fplayers.db").status, 404);
}

TEST_F(StandInTest, AVoiceClipComesBackAsItWasSent) {
    // The length is given because the clip contains a zero byte, where a plain literal would end.
    // Its line breaks and dashes resemble the borders between the parts of a form.
    const std::string clip("OggS\0\r\n\r\n--\xff", 12);
    engine::writeFile(folder / "clip", clip);
    bool uploaded = false;
    // The space and the ampersand must be encoded on the way, or the name would break off in the
    // address.
    webLogic().uploadVoice(folder / "clip", "1 & 2.ogg", [&](bool ok) { uploaded = ok; });
    EXPECT_TRUE(game.until([&] { return uploaded; }));
    EXPECT_EQ(ask("/warehouse/1%20%26%202.ogg").body, clip);
    EXPECT_EQ(ask("/warehouse/3.ogg").status, 404);
    EXPECT_EQ(ask("/upload.php?file=3.ogg", "no form").status, 400);
}

TEST_F(StandInTest, AServerOpensOnItsAnnouncedDayByThePlayersClock) {
    // Requests the list anew each time, so that isOpen follows the clock.
    auto server = [this](int id) {
        bool isTold = false;
        webLogic().requestServerList([&] { isTold = true; });
        EXPECT_TRUE(game.until([&] { return isTold; }));
        return master().servers().serverList.at(id);
    };
    standIn.game.skip(3 * secondsOfDay);
    EXPECT_TRUE(server(8).isOpen);
    EXPECT_FALSE(server(5).isOpen);
    // Kept to show that the announced time stays the same when the day comes, and isn't counted
    // from the current time.
    const std::string said = server(5).openTime;
    game.client.clock.advance(2 * secondsOfDay);
    EXPECT_TRUE(server(5).isOpen);
    EXPECT_EQ(server(5).openTime, said);
}

TEST_F(StandInTest, FaultCommandsWork) {
    auto peer = enter("李白");
    standIn.command("error 6500 甲 乙");
    EXPECT_EQ(next<SC_SYS_ERROR>(*peer), (SC_SYS_ERROR{6500, {"甲", "乙"}}));
    // All three run before anything is read, so their packets wait in this order: 77 health, the
    // death, and the revival with more health than that.
    for (const char* words : {"set 1 77", "die", "relive"}) standIn.command(words);
    EXPECT_EQ(next<SC_PLAYER_UPDATE_ATTR>(*peer).list, list(AttrUpdate{UPDATE_HP, 77}));
    next<SC_PLAYER_DEAD>(*peer);
    EXPECT_GT(next<SC_PLAYER_RELIVE>(*peer).hp, 77);
    // The kick must still arrive on a slowed connection, and its packet must come before the
    // connection closes.
    standIn.command("slow 100");
    standIn.command("kick 2");
    EXPECT_EQ(next<SC_SYS_KICK>(*peer).kind, 2);
    EXPECT_TRUE(game.until([&] { return peer->state() == State::Closed; }));

    standIn.command("well");
    standIn.command("refuse enter 3");
    peer = connect();
    peer->send(packetBytes(CS_ACCOUNT_LOGIN{.account = "杜甫"}));
    peer->send(packetBytes(CS_CREATE_PLAYER{"杜甫", SEX_MAN}));
    EXPECT_EQ(next<SC_ENTER_GAME>(*peer).result, Refused(3));

    for (const char* words : {"lift 100", "well"}) standIn.command(words);
    EXPECT_TRUE(game.until([&] { return peer->state() == State::Closed; })) << "what it has sent meanwhile is lost";
    peer = connect();

    standIn.command("away 100");  // also works for a connection that isn't in the game yet
    EXPECT_TRUE(game.until([&] { return peer->state() == State::Closed; }));
    // connect() also returns for a refused attempt, which is what is expected here.
    EXPECT_EQ(connect()->state(), State::Refused);
    // Uses up the rest of the absence in one step.
    standIn.pass(100);
    EXPECT_EQ(connect()->state(), State::Open);
    // One lacks its number, one has a word in its place, and one is no command.
    for (const char* words : {"kick", "slow soon", "dance"}) EXPECT_THROW(standIn.command(words), Error) << words;
}

TEST_F(StandInTest, ABrokenStreamIsReportedOnceAndDisconnected) {
    const std::string ping = framed(packetBytes(CS_SYS_PING{}));
    // Each stream is sent to the server and then to the client. The truncated one lacks only its
    // last byte, so it is just incomplete until finish() ends the stream.
    const std::pair<const char*, std::string> streams[] = {{"oversized", "\xff\xff\xff\x7f"},
                                                           {"a length without an end", std::string(20, '\xff')},
                                                           {"truncated", ping.substr(0, ping.size() - 1)}};
    auto other = enter("李白");
    zr::TcpListener badServer;
    for (const auto& [what, bytes] : streams) {
        SCOPED_TRACE(what);
        RawSocket badClient(RawSocket::to(standIn.gamePort()));
        badClient.say(bytes);
        badClient.finish();
        EXPECT_EQ(countErrorLines([&] { EXPECT_TRUE(game.until([&] { return badClient.wasClosed(); })); }), 1);

        int reason = 0;
        // Connecting should do nothing more here, as the other end is a bare socket and no game
        // server.
        network().connection.onConnect = {};
        network().connection.onDisconnect = [&](int why) { reason = why; };
        network().connect("127.0.0.1", badServer.port());
        int accepted = -1;
        // Once a socket is accepted, the first condition keeps acceptSocket() from being called
        // again and replacing it.
        ASSERT_TRUE(game.until([&] { return accepted >= 0 || (accepted = badServer.acceptSocket()) >= 0; }));
        RawSocket toClient(accepted);
        toClient.say(bytes);
        toClient.finish();
        EXPECT_EQ(countErrorLines([&] { EXPECT_TRUE(game.until([&] { return reason != 0; })); }), 1);
    }
    // The player who entered before the broken streams must still be served.
    other->send(packetBytes(CS_SYS_PING{}));
    EXPECT_EQ(next<SC_SYS_PING>(*other).serverTime, gameClock().time());

    int webPort = std::stoi(standIn.web.address().substr(standIn.web.address().rfind(':') + 1));
    // The first is no HTTP, and the second announces a body of nearly 100 GB that never comes.
    // There is no finish() here, so the server has to close the connection by itself.
    for (const char* request : {"\x16\x03\x01\r\n\r\n", "POST / HTTP/1.1\r\nContent-Length: 99999999999\r\n\r\n"}) {
        RawSocket browser(RawSocket::to(webPort));
        browser.say(request);
        EXPECT_EQ(countErrorLines([&] { EXPECT_TRUE(game.until([&] { return browser.wasClosed(); })); }), 1);
    }
    EXPECT_TRUE(ask("/update/version.json").ok());
}

// The log includes the packets, as in debug mode.
TEST_F(StandInTest, LoginSecretsReachNeitherTheLogNorTheDatabase) {
    Log::open(folder / "log", false);
    network().debug = true;
    network().connection.sendInstead = nullptr;
    testing::internal::CaptureStdout();
    sdkInfo().userId = "李白";
    // Token and ticket both begin with "platformT", so the search at the end finds either with one
    // text.
    sdkInfo().loginToken = std::string("platformToken");
    sdkInfo().loginExt = Value::Object{{"ticket", "platformTicket"}};
    Call<void()> retry;
    // Keeps the retry that the player would be offered, so the test can wait for it and run it.
    webLogic().hooks.showTopTipsOnlyConfirm = [&](const std::string&, Call<void()> again) { retry = again; };
    LoginState& state = master().login();
    standIn.command("web fail 3");
    webLogic().requestLogin();
    EXPECT_TRUE(game.until([&] { return bool(retry); }));
    // Empties `retry` before running it, so that a value in it later means a new failure.
    std::exchange(retry, {})();
    EXPECT_TRUE(game.until([&] { return master().servers().serverList.contains(8); }));

    standIn.game.create(standIn.game.store.account("李白"), "青莲", SEX_MAN);
    auto stranger = connect();
    // Knowing the account's name must not be enough to log in to it.
    stranger->send(packetBytes(CS_ACCOUNT_LOGIN{.account = "李白"}));
    EXPECT_NE(next<SC_ACCOUNT_LOGIN>(*stranger).result, 0);
    state.serverId = 8;
    network().connect("127.0.0.1", standIn.gamePort());
    EXPECT_TRUE(game.until([&] { return bool(state.session); }));
    // Makes the next request fail for good, so that the client logs an error while it holds real
    // tokens.
    standIn.web.switches.failNext = 1000;
    webLogic().requestServerList([] {});
    EXPECT_TRUE(game.until([&] { return bool(retry); }));
    standIn.pass(2);  // saves

    std::string output = testing::internal::GetCapturedStdout() + engine::readFile(folder / "log");
    // Shows that logins and errors were logged at all. Otherwise finding no secrets would prove
    // nothing.
    EXPECT_THAT(output, testing::AllOf(HasSubstr("CS_ACCOUNT_LOGIN"), HasSubstr("SC_ENTER_GAME"),
                                       HasSubstr("requestLogin error WL1==>>"), HasSubstr("login_code=")));
    // Fresh changes may still be in the -wal journal and not in the database file, so both are
    // searched.
    output += engine::readFile(folder / "players.db") + engine::readFile(folder / "players.db-wal");
    // A secret that was never set would be empty, be found at position 0 and fail the check, so
    // this also proves that each one was in use.
    for (const std::string& secret : {state.token.reveal(), state.access_token.reveal(), state.session.reveal(),
                                      config().WebKey.reveal(), std::string("platformT")}) {
        EXPECT_EQ(output.find(secret), output.npos) << secret;
    }
}
