/*
 * Sets up a client for tests and takes the place of its surroundings. The constructor diverts
 * outgoing packets into a list, counts heartbeats apart, and delivers the packets that make the
 * client behave as in the game. run() answers the heartbeats and advances the frames, while text()
 * and said() read what is on the screen.
 */
#include "tests/TestClient.h"

#include "app/ErrorTrap.h"
#include "config/FunctionOpenRow.h"
#include "core/scene/MainScene.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "protocol/FuncOpenProtocol.h"
#include "protocol/PlayerProtocol.h"
#include "protocol/SystemProtocol.h"
#include "tests/Camera.h"
#include "tests/InWindow.h"

const char* contentFolder() { return CONTENT_FOLDER; }

// The listener captures nothing and finds its list here. The client created last gets the errors,
// so tests should hold one at a time.
static std::vector<std::string>* told = nullptr;

TestClient::Errors::Errors() {
    ::told = &told;
    setErrorListener([](const std::string& text) {
        ::told->push_back(text);
        trapError(text);
    });
}

// `errors_` is the first member and thus destroyed last, so errors that the client reports while
// it ends count too. The listener is removed first, as it writes to `told`.
TestClient::Errors::~Errors() {
    setErrorListener(nullptr);
    for (const std::string& error : told) ADD_FAILURE() << "the client reported: " << error;
}

static SC_FUNCTION_OPEN_LIST allFunctions() {
    SC_FUNCTION_OPEN_LIST open;
    for (const FunctionOpenRow& row : conf::function_open().rows()) open.functionList.push_back(row.id);
    return open;
}

bool& useEarlierWorld() {
    // The environment is read at the first call only; later changes come through the returned
    // reference.
    static bool isEarlier = [] {
        const char* world = std::getenv("VELKARO_WORLD");
        return world && std::string_view(world) == "earlier";
    }();
    return isEarlier;
}

Size& windowOfTests() {
    static Size window = Stage::designSize;
    return window;
}

TestClient::TestClient()
    : client({.content = CONTENT_FOLDER,
              .userFolder = folder_.path,
              .window = Camera::window(),
              .clockByHand = true,
              .config = {.EnableNewScene = !useEarlierWorld()}}) {
    // Initialized once, from the first client's shelf; each later client gives up its own for this
    // one.
    static const std::shared_ptr<Tables::Shelf> shelf = client.tables.shelf;
    client.tables.shelf = shelf;  // all tests read the same tables
    if (Camera::exists()) hand.shot = [](const std::string& file) { Camera::current().save(file); };
    if (!Camera::exists()) client.stage.setFrameSize(windowOfTests());
    client.stage.replaceScene(make<MainScene>());
    client.network.isEnterGame = true;
    client.network.connection.sendInstead = [this](std::string packet) {
        if (packet == client.network.connection.heartBeat) ++beats_;
        else sent_.push_back(std::move(packet));
    };
    receive(SC_PLAYER_DATA{});
    receive(allFunctions());
    // Buttons marked setHarmless accept hurried taps, so their taps mustn't send packets that SPEND.
    addMsgWaitting = std::exchange(client.network.addMsgWaitting, [](const PacketType& type) {
        if (type.spends() && mainScene().tapGuard().lastTapCostsNothing())
            ADD_FAILURE() << type.name << " from a harmless button";
    });
}

void TestClient::run(double seconds) {
    // Heartbeats sent during the frames below wait for the next run().
    while (beats_ > 0) {
        --beats_;
        receive(SC_SYS_PING{gameClock().getServerTime().seconds});
    }
    // The last frame takes the rest: 0.05 s become one frame of 1/30 s and one of 1/60 s.
    for (constexpr double frame = 1.0 / 30; seconds > 0; seconds -= frame) client.frame(std::min(frame, seconds));
}

std::string TestClient::text(std::string_view path) const {
    DisplayObject& node = hand.find(path);
    auto* rich = dynamic_cast<RichText*>(&node);
    // The cast to a reference throws if the node is neither kind of text.
    return rich ? rich->getString() : dynamic_cast<Label&>(node).getString();
}

Said TestClient::said() const {
    Said lines;
    mainScene().messageLayer().eachChild([&](DisplayObject& message) {
        if (!message.getName().starts_with("centerMsg")) return;
        lines.push_back(dynamic_cast<RichText&>(*static_cast<Control&>(message).getChild("text")).getString());
    });
    return lines;
}

bool TestClient::hasSaid(int text) const { return contains(said(), lang(text)); }
