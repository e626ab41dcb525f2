#include "core/net/WindowQuestions.h"

#include "core/Client.h"

namespace {
struct Opening {
    Scope* window = nullptr;
    bool isOffline = false;
};
}
static Opening& opening() { return kept<Opening>(); }

OpeningWindow::OpeningWindow(Scope& shown)
    : outer_(std::exchange(opening().window, &shown)), isOffline_(!network().isEnterGame) {
    if (isOffline_)
        opening().isOffline = network().isEnterGame = true;  // else questions are dropped before they get here
}

OpeningWindow::~OpeningWindow() {
    opening().window = outer_;
    if (isOffline_) opening().isOffline = network().isEnterGame = false;
}

bool OpeningWindow::noteQuestion(const PacketType& type, const std::string& packet) {
    if (!opening().window || type.kind & BEFORE_ENTER) return true;
    auto askAgain = [packet](const auto&) {
        Network& to = network();
        if (to.transport) to.transport(packet);
        else to.connection.send(packet);
    };
    bool isQuestion = !(type.kind & FREQUENT);  // others only tell where he stands, as a talk stops him
    if (isQuestion) eventBus().listen<Event::ConnectionIsBack>(*opening().window, askAgain);
    return !opening().isOffline;
}
