/*
 * Records what windows request and sends it again when the connection is back or the answers are
 * stale. Each Requests object holds the packets of one type for one window. Listeners in the
 * window's scope own it, while the shared Opening refers to it only weakly, so it ends with the
 * window.
 */
#include "core/net/WindowRequests.h"

#include "core/Kept.h"
#include "core/base/EventDispatcher.h"
#include "core/net/Network.h"
#include "platform/base/Change.h"

namespace {

// A window's requests of one type, the latest at the end.
struct Requests : Counted {
    Requests(Scope& window, const PacketType& type) : window(window), type(type) {}

    void add(const std::string& packet) {
        // If only the latest answer counts, older packets go. Otherwise a packet that is sent
        // again moves to the end and isn't stored twice.
        if (type.answer) packets.clear();
        std::erase(packets, packet);
        packets.push_back(packet);
    }
    void repeat() const;

    Scope& window;
    PacketType type;
    std::vector<std::string> packets;
};

struct Opening {
    Scope* window = nullptr;
    std::vector<WeakRef<Requests>> requests;  // of all open windows, the latest at the end
    bool isRepeating = false;
};

}
static Opening& opening() { return kept<Opening>(); }

void Requests::repeat() const {
    Temporarily repeating(opening().isRepeating, true);  // or another window's request would be replaced by this one
    for (const std::string& packet : packets) network().send(type, packet, {});
}

OpeningWindow::OpeningWindow(Scope& shown) : outer_(std::exchange(opening().window, &shown)) {}
OpeningWindow::~OpeningWindow() { opening().window = outer_; }
bool OpeningWindow::isCurrent() { return opening().window; }

static void recordNew(Scope& window, const PacketType& type, const std::string& packet) {
    Ref<Requests> requests = make<Requests>(window, type);
    requests->add(packet);
    opening().requests.push_back(requests);
    eventBus().listen<Event::ConnectionIsBack>(window, [requests](const auto&) { requests->repeat(); });
    eventBus().listen<Event::AnswersAreStale>(window, [requests](const auto&) { requests->repeat(); });
}

void OpeningWindow::noteRequest(const PacketType& type, const std::string& packet) {
    // Packets of these kinds log in, tell the player's position, or change something.
    bool isQuestion = !(type.kind & (BEFORE_ENTER | FREQUENT | ONCE | KEPT));
    if (!isQuestion || opening().isRepeating) return;
    // While a window opens, its packets get a record of their own, even if another window has one
    // of that type.
    if (opening().window) return recordNew(*opening().window, type, packet);
    auto& all = opening().requests;
    // Records of closed windows are null by now and must go before isSame() looks into them.
    std::erase_if(all, [](const auto& some) { return !some; });
    auto isSame = [&](const auto& some) { return some->type.id == type.id; };
    // Searched from the end, so the latest window that has requested this type gets the packet.
    if (auto* same = findIf(std::views::reverse(all), isSame)) return (*same)->add(packet);
    if (type.answer && !all.empty()) recordNew(all.back()->window, type, packet);
}
