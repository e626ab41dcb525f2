/*
 * Repeats a window's requests after a reconnect. While an OpeningWindow exists, noteQuestion()
 * adds a listener to that window's scope for each packet that qualifies, and the listener sends
 * the stored bytes again.
 */
#include "core/net/WindowQuestions.h"

#include "core/Client.h"

namespace {
struct Opening {
    Scope* window = nullptr;
};
}
static Scope*& openingWindow() { return kept<Opening>().window; }

// Remembers the window that was opening before, so that openings can be nested.
OpeningWindow::OpeningWindow(Scope& shown) : outer_(std::exchange(openingWindow(), &shown)) {}
OpeningWindow::~OpeningWindow() { openingWindow() = outer_; }

void OpeningWindow::noteQuestion(const PacketType& type, const std::string& packet) {
    bool isQuestion = !(type.kind & (BEFORE_ENTER | FREQUENT));  // others tell where he stands, as a talk stops him
    if (!openingWindow() || !isQuestion) return;
    eventBus().listen<Event::ConnectionIsBack>(*openingWindow(),
                                               [type, packet](const auto&) { network().send(type, packet); });
}
