/*
 * Carries the life of a play from its spots and monsters to its one end. Places come from the
 * world by map, with the play passed as owner, and monsters are marked with the play that spawned
 * them. So players are found through the owner of their place, but monsters through their own
 * mark, which also holds on maps that several plays share. Ending first stops the timers, then
 * calls the hooks of the derived play, then removes the monsters.
 */
#include "modules/guild/GuildServer.h"
#include "server/World.h"

namespace server {

Play::Play(Game& game) : game(game) {}
Play::~Play() = default;

Spot Play::spot(int mapId, Vec2 at) { return {&world(game).place(game, mapId, this), at}; }

Spot Play::spot(int mapId, std::string_view name) {
    Place& place = world(game).place(game, mapId, this);
    return {&place, place.pointNamed(name)};
}

Spot commonSpot(Game& game, int mapId, Vec2 at) { return {&world(game).place(game, mapId, nullptr), at}; }

Spot commonSpot(Game& game, int mapId, std::string_view name) {
    Place& place = world(game).place(game, mapId, nullptr);
    return {&place, place.pointNamed(name)};
}

Monster& Play::spawn(int tid, Spot spot, int count, int camp) {
    // At least one monster is needed, because the first one is returned by reference.
    require(count > 0, "no monster to spawn");
    const MonsterRow& row = conf::monster().at(tid);
    // The radius grows with the root of the count, so each monster keeps about the same area: for
    // a volume of 20, one gets 50 and four get 100.
    float room = 2.5f * float(row.volume) * std::sqrt(float(count));
    int group = world(game).newGroup();
    Monster* first = nullptr;
    for (int i = 0; i < count; ++i) {
        // Clients see a new monster only after showNewMonsters(), so its play, camp and group can
        // still be set below.
        Monster& monster = spot.place->add(row, i == 0 ? spot.at : spot.place->freePointNear(spot.at, room));
        monster.play = this;
        monster.data.camp = camp;
        monster.body->group = group;
        if (!first) first = &monster;
    }
    return *first;
}

std::vector<Monster*> Play::livingMonsters(int tid) {
    std::vector<Monster*> found;
    for (Place* place : world(game).places()) {
        for (Monster* monster : place->monsters()) {
            if (monster->play == this && !monster->isDead() && (tid == 0 || monster->tid == tid))
                found.push_back(monster);
        }
    }
    return found;
}

std::vector<Player*> Play::players() {
    std::vector<Player*> found;
    for (Place* place : world(game).places()) {
        if (place->owner == this) found.insert(found.end(), place->players.begin(), place->players.end());
    }
    return found;
}

void Play::after(double seconds, TimerCall run) { game.timers.after(scope_, seconds, std::move(run)); }
void Play::every(double seconds, TimerCall run) { game.timers.every(scope_, seconds, std::move(run)); }

std::vector<Player*> freeBots(Player& like, int minLevel) {
    std::vector<Player*> free = like.game.bots();
    std::erase_if(free, [&](Player* one) {
        bool isEscorting = one->data.convoyLevel > 0;  // a fight would hit the lady that the bot escorts, and rob her
        // currentPlay() also returns a play that has ended, so a bot that still stands in its copy
        // of a map isn't free yet.
        return one == &like || one->currentPlay() || isEscorting || isAwayBot(*one) || one->data.level < minLevel;
    });
    // The distance counts in both directions: for a strength of 1000, a bot with 900 comes before
    // one with 1300.
    std::ranges::stable_sort(free, {}, [&](Player* one) { return std::abs(one->data.fight - like.data.fight); });
    return free;
}

void Play::fillWithBots(int upTo, Player& like, const Call<void(Player&)>& bring) {
    if (like.isBot()) return;
    // Players can't attack bots below minLevelToBeAttacked.
    for (Player* bot : freeBots(like, like.data.level >= minLevelToBeAttacked ? minLevelToBeAttacked : 1)) {
        // Counted anew for each bot, because bringing one may fail; then the next in line gets the
        // chance.
        if (std::ssize(players()) >= upTo) return;
        bring(*bot);
    }
}

void Play::end() { close(true); }
void Play::breakOff() { close(false); }

void Play::close(bool isDecided) {
    // overAt_ is set before the hooks run, so a hook that ends the play again returns here.
    if (isOver()) return;
    overAt_ = game.now();
    isDecided_ = isDecided;
    fighting = false;
    scope_.end();
    if (isDecided) guarded("the result of a play", [&] { onDecided(); });
    guarded("the end of a play", [&] { onEnd(); });
    // Last, so that both hooks can still count the monsters that survived.
    for (Monster* monster : livingMonsters()) monster->remove();
}

void Play::onExit(Player& player, const SceneExit& exit) {
    // The exit's target counts from the picture's corner, and only the place can convert it, so
    // the place is fetched first with a dummy point.
    Spot there = spot(exit.sid, Vec2{});
    travel(player, {there.place, there.place->onGrid({exit.tx, exit.ty})});
}

bool Play::areEnemies(Actor& one, Actor& other) { return areEnemiesByRule(one, other); }

Spot Play::reliveAt(Player& player) {
    Place* place = player.where().place;
    return {place, place->relivePoint(player)};
}

}
