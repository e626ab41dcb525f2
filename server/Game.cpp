#include "server/Game.h"

#include "platform/base/Log.h"
#include "protocol/SystemProtocol.h"

#include <ctime>
#include <set>

namespace server {

constexpr int mostPacketsAtOnce = 1000;  // of one connection in one pass; the rest waits

Game::Game(const std::string& file, Clock clock) : store(file), clock_(std::move(clock)), world_(store, 0) {
    if (!clock_) clock_ = [] { return std::int64_t(std::time(nullptr)); };
    std::set<std::string_view> names;
    for (const Feature* feature = Feature::first; feature; feature = feature->next) {
        require(names.insert(feature->name).second, std::string("the server has two features ") + feature->name);
        feature->add(*this);
    }
}

void Game::answerWeb(Web& web) {
    for (const Feature* feature = Feature::first; feature; feature = feature->next) feature->answer(web, *this);
}

Game::~Game() { save(); }

void Game::addAnswer(const PacketType& type, Answer answer) {
    if (!answers_.try_emplace(type.id, std::move(answer)).second) fail(std::string(type.name) + " has two answers");
}

Session& Game::accept(std::unique_ptr<zr::Transport> transport) {
    sessions_.push_back(std::make_unique<Session>());
    sessions_.back()->transport = std::move(transport);
    return *sessions_.back();
}

void Game::pass(double seconds) {
    time_ += seconds;
    for (std::size_t i = 0; i < sessions_.size(); ++i) serve(*sessions_[i]);
    timers.pass(seconds);
    turnDay();
    for (auto& session : sessions_) {
        for (auto& unsent = session->unsent; !unsent.empty() && unsent.front().first <= time_; unsent.pop_front()) {
            session->transport->send(unsent.front().second);
        }
        if (session->over) leave(*session);
    }
    std::erase_if(sessions_, [](auto& session) { return session->over; });
    if (time_ - saved_ >= 1) save();
}

void Game::turnDay() {
    std::int64_t before = std::exchange(day_, dayStart());
    if (before == 0 || before == day_) return;
    for (Player* player : online()) {
        for (auto* tell : newDay_) guarded("a new day", [&] { tell(*player); });
    }
}

void Game::serve(Session& session) {
    auto state = session.transport->state();
    std::string packet;
    for (int left = mostPacketsAtOnce; !session.over && session.transport->receive(packet);) {
        try {
            Reader in(packet);
            PacketId id = 0;
            read(in, id);
            auto found = answers_.find(id);
            if (found != answers_.end()) found->second(session, in);
        } catch (const Error& error) {
            Log::problem(std::string("a player's connection ends: broken packet: ") + error.what());
            session.over = true;
        }
        if (--left == 0) return;
    }
    session.over |= state == zr::Transport::State::Closed || state == zr::Transport::State::Broken;
}

void Game::sendBytes(Session& session, std::string bytes) {
    if (!switches.silent) session.unsent.emplace_back(time_ + switches.slow, std::move(bytes));
}

void Game::drop(Session& session) { session.over = true; }

void Game::dropAll() {
    for (auto& session : sessions_) drop(*session);
}

void Game::kick(Session& session, int kind) {
    session.unsent.assign({{time_, packetBytes(SC_SYS_KICK{kind})}});  // however slow the rest is
    leave(session);
    drop(session);
}

void Game::leave(Session& session) {
    Player* player = std::exchange(session.player, nullptr);
    if (!player) return;
    for (auto* leave : leave_) guarded("leaving", [&] { leave(*player); });
    player->session = nullptr;
}

Player* Game::find(PlayerId id) {
    auto known = players_.find(id);
    if (known != players_.end()) return known->second.get();
    if (store.accountOf(id) == AccountId::None) return nullptr;
    return players_.emplace(id, std::make_unique<Player>(*this, id)).first->second.get();
}

std::vector<Player*> Game::online() const {
    std::vector<Player*> online;
    for (auto& session : sessions_) {
        if (session->player && !session->over) online.push_back(session->player);
    }
    return online;
}

void Game::save() {
    saved_ = time_;
    auto each = [this](void (Records::*run)()) {
        (world_.*run)();
        for (auto& [id, player] : players_) (player->records_.*run)();
    };
    try {
        store.together([&] { each(&Records::save); });
    } catch (...) {
        reportError("saving players");
        each(&Records::saveFailed);
    }
}

}
