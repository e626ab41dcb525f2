/*
 * Keeps the places and plays and moves them on with the game, whose pass reaches World::pass()
 * through the feature at the end. place() creates places on demand; a play's places name it as
 * owner, so two plays on the same map don't meet. Each pass ends plays first and then lets the
 * actors of watched places live. A play leaves through forget(), which empties its places before
 * it destroys them.
 */
#include "server/World.h"

namespace server {

constexpr std::int64_t secondsToLeave = 60;

Place& World::place(Game& game, int mapId, Play* asker) {
    const SceneRow& row = conf::scene().at(mapId);
    require(asker || isCommon(row), "map " + std::to_string(mapId) + " is only there for a play");
    Play* owner = isCommon(row) ? nullptr : asker;
    for (auto& place : places_) {
        if (place->row.id == mapId && place->owner == owner) return *place;
    }
    return *places_.emplace_back(std::make_unique<Place>(game, row, owner));
}

std::vector<Place*> World::places() const {
    std::vector<Place*> all;
    for (auto& place : places_) all.push_back(place.get());
    return all;
}

// The play is listed before onBegin() runs, so plays() already contains it there.
void World::start(std::shared_ptr<Play> play) {
    plays_.push_back(play);
    play->onBegin();
}

std::vector<Play*> World::plays() const {
    std::vector<Play*> all;
    for (auto& play : plays_) all.push_back(play.get());
    return all;
}

static void live(Actor& actor, double seconds, bool isNewSecond) {
    walk(actor, seconds);
    Player* player = actor.player();
    if (isNewSecond) passBuffs(actor);
    if (isNewSecond && player) recover(*player);
    // A connected player is steered by his client; bots and monsters think for themselves.
    if (player && player->session) updateGathering(*player);
    else think(actor);
}

void World::pass(Game& game, double seconds) {
    bool isNewSecond = game.timers.now() >= nextSecond_;
    // Counted from now, so a long pass isn't made up for: one of 5 seconds is one new second.
    if (isNewSecond) nextSecond_ = game.timers.now() + 1;
    endPlays(game);
    for (Place* place : places()) {
        bool isSeen = !place->watchers().empty();
        if (isSeen || isNewSecond) place->updateMonsters();
        if (!isSeen) continue;
        place->showNewMonsters();
        for (Actor* actor : place->actors()) {
            // An actor handled earlier in this loop may have removed this one or sent it
            // elsewhere.
            bool isStillThere = actor->body->place == place && actor->body->isShown && !actor->body->isGone;
            if (isStillThere) live(*actor, seconds, isNewSecond);
        }
    }
}

void World::endPlays(Game& game) {
    for (Play* play : plays()) {
        if (play->endTime != 0 && game.now() >= play->endTime) play->end();
        if (!play->isOver()) continue;
        // Also true without any players, so an ended play that everybody has left is forgotten at
        // once.
        bool onlyBotsLeft = std::ranges::all_of(play->players(), &Player::isBot);
        if (onlyBotsLeft || game.now() >= play->overAt_ + secondsToLeave) forget(*play);
    }
}

void World::forget(Play& play) {
    // The order matters: players and monsters leave before their places are destroyed, and the
    // play goes last, because its places point to it as their owner.
    for (Player* player : play.players()) goHome(*player);
    for (Monster* monster : play.livingMonsters()) monster->remove();
    for (auto& place : places_) place->updateMonsters();
    std::erase_if(places_, [&](auto& place) { return place->owner == &play; });
    std::erase_if(plays_, [&](auto& one) { return one.get() == &play; });
}

void World::close(Game& game) {
    game.dropAll();
    game.pass(0);
    while (!plays_.empty()) {
        Play& play = *plays_.front();
        play.breakOff();
        forget(play);
    }
    for (auto& place : places_) {
        // Players outlive the places, so their bodies are reset, which drops the pointers to a
        // place; just the titles are kept.
        for (Player* player : place->players) *player->body = {.titles = player->body->titles};
    }
    places_.clear();
}

void Game::start(std::shared_ptr<Play> play) { server::world(*this).start(std::move(play)); }

std::vector<Play*> Game::plays() {
    std::vector<Play*> running = server::world(*this).plays();
    std::erase_if(running, [](Play* play) { return play->isOver(); });
    return running;
}

Play* Player::currentPlay() const { return body->place ? body->place->owner : nullptr; }

static const Feature worldFeature("world", [](Game& game) {
    game.onPass([](Game& game, double seconds) { world(game).pass(game, seconds); });
});

}
