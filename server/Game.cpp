/*
 * Runs the server's connections, clock, hooks, packets and saving. pass() drives it all: it moves
 * the time on, answers what clients sent, runs timers and hooks, saves when needed, and then hands
 * the waiting packets to the transports. answer() runs a handler inside commit(), which either
 * keeps all its changes or takes them back together with the packets it queued; walking and
 * fighting skip this and are saved by a later pass. drop() merely marks a session, and pass()
 * removes it.
 */
#include "server/Game.h"

#include "core/StartCheck.h"
#include "platform/base/Change.h"
#include "platform/base/Log.h"
#include "protocol/SystemProtocol.h"
#include "server/Calendar.h"
#include "server/Newcomers.h"
#include "server/Request.h"

#include <ctime>

namespace server {

constexpr int maxPacketsAtOnce = 1000;  // per connection and pass; the rest waits
constexpr int textNotSaved = 50101061, textNotDone = 50101062;
constexpr double secondsUnsaved = 15;  // at most this much movement and fighting is lost if the program is killed

// How far skip() has moved the clock. It is saved with the world, so that a restart goes on from
// there.
struct Skipped {
    std::int64_t seconds = 0;
    RECORD(seconds)
};

// The map puts the features in the order of their names. Their linked list can't give a fixed
// order, because C++ leaves open in which order static objects of different source files are
// built.
static std::map<std::string_view, const Feature*> featuresByName() {
    std::map<std::string_view, const Feature*> features;
    for (const Feature* feature = Feature::first; feature; feature = feature->next) {
        bool isNew = features.emplace(feature->name, feature).second;
        require(isNew, std::string("the server has two features ") + feature->name);
    }
    return features;
}

Game::Game(const std::string& file, Clock clock) : store(file), clock_(std::move(clock)), world_(store, 0) {
    if (!clock_) clock_ = [] { return std::int64_t(std::time(nullptr)); };
    skipped_ = world<Skipped>().seconds;
    for (auto [name, feature] : featuresByName()) feature->add(*this);
    // Must come after all features have been added. A packet that needs no reaction still has to
    // be named to ignore().
    for (std::string_view packet : declaredPackets()) {
        if (!packet.starts_with("CS_") || answers_.contains(packetId(packet))) continue;
        guarded("start-up check", [&] { fail("the server has no answer to " + std::string(packet)); });
    }
}

void Game::answerWeb(Web& web) {
    for (auto [name, feature] : featuresByName()) feature->answer(web, *this);
}

Game::~Game() { save(); }

void Game::addAnswer(Answer answer) {
    PacketType type = answer.type;
    if (!answers_.try_emplace(type.id, std::move(answer)).second) fail(std::string(type.name) + " has two answers");
}

void Game::ignore(const char* packet) {
    // FREQUENT keeps the packet out of commit(), and clearing the rest marks it as read to the
    // end.
    addAnswer({{packetId(packet), packet, FREQUENT}, [](Reader& in) -> Received {
        in.rest = {};
        return {};
    }});
}

void Game::addCommand(const char* verb, void (*run)(Player&, const CommandArgs&)) {
    require(hooks.commands.emplace(verb, run).second, std::string("the server has two commands named ") + verb);
}

void Game::command(std::string_view line) {
    // Goes backwards, so that "activity end" is found before "activity".
    for (auto word = hooks.commands.rbegin(); word != hooks.commands.rend(); ++word) {
        std::optional<CommandArgs> words = CommandArgs::behind(word->first, line);
        if (!words) continue;
        // With nobody online, a known command does nothing and is no error.
        for (Player* player : online()) word->second(*player, *words);
        return;
    }
    fail("the server can't " + std::string(line));
}

void Game::skip(std::int64_t seconds) {
    world<Skipped>().seconds = skipped_ += seconds;
    noteTime();
    for (Player* player : online()) player->send(dateOf(*this));
    turnDay();
}

Session& Game::accept(std::unique_ptr<zr::Transport> transport) {
    // Sessions are held by pointer, so the returned reference survives the vector's growth, until
    // pass() removes the session.
    sessions_.push_back(std::make_unique<Session>());
    sessions_.back()->transport = std::move(transport);
    return *sessions_.back();
}

void Game::pass(double seconds) {
    time_ += seconds;
    followClock();
    if (switches.blackout > 0 && (switches.blackout -= seconds) <= 0) dropAll();
    // An index still works if sessions_ grows during the loop.
    for (std::size_t i = 0; i < sessions_.size(); ++i) serve(*sessions_[i]);
    timers.pass(seconds);
    turnDay();
    // Clock hooks run first, because they open and close activities; the hooks of each pass then tell the players.
    for (ClockHook& hook : hooks.clock) {
        // With hook.seconds at 60, now() = 119 gives 1 and 120 gives 2, so the hook runs at 120.
        // After a jump over several periods it runs once.
        if (changeTo(hook.seen, now() / hook.seconds)) guarded("the server's clock", [&] { hook.look(*this); });
    }
    for (auto* pass : hooks.pass) guarded("the server's time", [&] { pass(*this, seconds); });
    // Comes before the sending below, so that clients hear of a change only after the attempt to
    // save it.
    if (hasNews_ || time_ - savedAt_ >= secondsUnsaved) reportIfNotSaved(save());
    for (auto& session : sessions_) {
        for (auto& unsent = session->unsent; !unsent.empty() && unsent.front().first <= time_; unsent.pop_front()) {
            session->transport->send(unsent.front().second);
        }
        if (session->over) leave(*session);
    }
    std::erase_if(sessions_, [](auto& session) { return session->over; });
}

void Game::turnDay() {
    int before = std::exchange(day_, today());
    // A day_ of 0 means that no day was known before, so there is no change to tell.
    if (before == 0 || before == day_) return;
    for (Player* player : online()) tellNewDay(*player);
}

void Game::serve(Session& session) {
    // Asked before the packets are read: if the connection closes meanwhile, the next pass still
    // reads what arrived last.
    auto state = session.transport->state();
    std::string packet;
    for (int left = maxPacketsAtOnce; !session.over && session.transport->receive(packet);) {
        // Packets are still taken from the transport, but thrown away.
        if (switches.blackout > 0) continue;
        try {
            answer(session, packet);
        } catch (const Error& error) {
            Log::problem(std::string("a player's connection ends: broken packet: ") + error.what());
            session.over = true;
        }
        // This also skips the check of the state, so a closed connection stays until its remaining
        // packets are read.
        if (--left == 0) return;
    }
    session.over |= state == zr::Transport::State::Closed || state == zr::Transport::State::Broken;
}

const Game::Answer* Game::answerTo(Reader& packet) const {
    PacketId id = 0;
    read(packet, id);
    return findIn(answers_, id);
}

static bool isWalkingOrFighting(const PacketType& type) {
    return type.kind & FREQUENT || type.name == "CS_MAP_ENTER" || type.name == "CS_MAP_LEAVE" ||
           type.name == "CS_ADVANCED_STATE";
}

void Game::answer(Session& session, const std::string& packet) {
    Reader in(packet);
    const Answer* answer = answerTo(in);
    if (!answer) return;
    const PacketType& type = answer->type;
    // Read before commit() starts, so a malformed packet throws through to serve(), which ends the
    // connection.
    const Received received = answer->read(in);
    auto run = [&] { received.handle(session); };
    if (isWalkingOrFighting(type)) return guarded(type.name, run);
    Player* player = session.player;
    Place* place = player ? player->where().place : nullptr;
    bool isAsked = !session.transport;  // sent by Player::ask, not by a client
    if (player && !isAsked && type.kind & KEPT) ++player->unsaved<KeptReceived>().count;
    Temporarily handling(unsaved<Request>(), isAsked ? Request() : Request{player, type});
    std::size_t sent = session.unsent.size();
    bool isDone = commit(run, type.name);
    // If nothing was sent, the purchase wasn't possible any more, and the feature gave no reason.
    if (isDone && !isAsked && player && received.spends && session.unsent.size() == sent) player->sayError(textNotDone);
    if (isDone || isAsked) return;
    send(session, SC_SYS_ERROR{textNotSaved, {}});
    // A change of maps can't be rolled back. So the player is disconnected, and gets all data again when he reconnects.
    if (session.player != player || (player && player->where().place != place)) drop(session);
}

void Game::sendBytes(Session& session, std::string packet, bool isNews) {
    // Noted even if `silent` or a blackout swallows the packet, since the change behind it still
    // needs saving.
    hasNews_ |= isNews;
    if (!switches.silent && switches.blackout <= 0)
        session.unsent.emplace_back(time_ + switches.slow, std::move(packet));
}

void Game::drop(Session& session) { session.over = true; }

void Game::dropAll() {
    for (auto& session : sessions_) drop(*session);
}

void Game::kick(Session& session, int kind) {
    session.unsent.assign({{time_, packetBytes(SC_SYS_KICK{kind})}});  // sent at once, even if `slow` is set
    // Detaches the player now; when pass() calls leave() again, it finds no player and does
    // nothing.
    leave(session);
    drop(session);
}

void Game::leave(Session& session) {
    Player* player = std::exchange(session.player, nullptr);
    if (!player) return;
    for (auto* leave : hooks.leave) guarded("leaving", [&] { leave(*player); });
    // Cleared after the hooks, which can still reach the session through the player.
    player->session = nullptr;
}

std::vector<Player*> Game::online() const {
    std::vector<Player*> online;
    for (auto& session : sessions_) {
        if (session->player && !session->over) online.push_back(session->player);
    }
    return online;
}

// ---- saving

std::vector<Records*> Game::records() {
    std::vector<Records*> all{&world_};
    for (auto& [id, player] : players_) all.push_back(player.get());
    return all;
}

// A change that no request has caused, such as a dungeon's award, can't be rolled back. If saving fails, players are
// told once that such changes may be lost.
void Game::reportIfNotSaved(bool isSaved) {
    bool wasTold = std::exchange(isNotSaved_, !isSaved);
    if (isSaved || wasTold) return;
    for (auto& session : sessions_) {
        if (session->player) send(*session, SC_SYS_ERROR{textNotSaved, {}});
    }
    // The messages above may have set this again, and the next pass would then save at once
    // instead of waiting for secondsUnsaved.
    hasNews_ = false;
}

bool Game::commit(const Call<void()>& change, std::string_view what) {
    // A nested commit joins the outer one, which alone decides whether to save or roll back. Here
    // true means only that the change ran.
    if (committing_) {
        change();
        return true;
    }
    for (Records* some : records()) some->savepoint();
    std::vector<std::size_t> sentBefore;
    for (auto& session : sessions_) sentBefore.push_back(session->unsent.size());
    bool isWhole = false;
    committing_ = true;
    guarded(what, [&] {
        change();
        isWhole = true;
    });
    committing_ = false;
    auto changed = [](Records* some) { return some->hasChanged(); };
    // records() is asked anew, because the change may have added players.
    if (isWhole && (std::ranges::none_of(records(), changed) || save())) return true;
    for (Records* some : records()) some->rollBack();
    for (std::size_t i = 0; i < sentBefore.size(); ++i) {
        auto& unsent = sessions_[i]->unsent;
        // Takes back what the change queued: with 3 packets before and 5 now, 2 are cut. min()
        // keeps resize() from filling up a queue that kick() has shortened.
        unsent.resize(std::min(unsent.size(), sentBefore[i]));
    }
    return false;
}

bool Game::save() {
    // Set before trying, so that a failing store is tried again after secondsUnsaved or at the
    // next news, not in each pass.
    savedAt_ = time_;
    hasNews_ = false;
    try {
        store.transaction([this] {
            for (Records* some : records()) some->write();
        });
    } catch (...) {
        reportError("saving players");
        return false;
    }
    // Must wait for the transaction to succeed: after a failure the records stay unmarked, and the
    // next save tries them again.
    for (Records* some : records()) some->markSaved();
    return true;
}

}
