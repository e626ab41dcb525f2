// What the servers do wrong when they are asked to, by word.

#include "core/utils/Common.h"
#include "modules/gm/GmServer.h"
#include "protocol/RechargeProtocol.h"
#include "protocol/SystemProtocol.h"
#include "server/StandIn.h"

#include <charconv>

namespace server {

namespace {

// The words behind the verb.
struct Words {
    std::vector<std::string> all;

    double number(std::size_t place = 0) const {
        require(place < all.size(), "a number is missing");
        const std::string& word = all[place];
        double number = 0;
        auto [stop, error] = std::from_chars(word.data(), word.data() + word.size(), number);
        require(error == std::errc() && *stop == 0 && number >= 0 && number < 2e9, "not a number: " + word);
        return number;
    }
    int whole(std::size_t place = 0) const { return int(number(place)); }
};

struct Fault {
    std::string verb;
    void (*run)(StandIn&, const Words&);
};

template <class Packet> void tellAll(StandIn& standIn, const Packet& packet) {
    for (Player* player : standIn.game.online()) player->send(packet);
}

const Fault faults[] = {
    {"refuse login", [](StandIn& at, const Words& result) { at.game.switches.refuseLogin = result.whole(); }},
    {"refuse create", [](StandIn& at, const Words& result) { at.game.switches.refuseCreate = result.whole(); }},
    {"refuse enter", [](StandIn& at, const Words& result) { at.game.switches.refuseEnter = result.whole(); }},
    {"silent", [](StandIn& at, const Words&) { at.game.switches.silent = true; }},
    {"slow", [](StandIn& at, const Words& by) { at.game.switches.slow = at.web.switches.slow = by.number(); }},
    {"drop", [](StandIn& at, const Words&) { at.game.dropAll(); }},
    {"away", [](StandIn& at, const Words& seconds) { at.goAway(seconds.number()); }},
    {"kick",
     [](StandIn& at, const Words& words) {
    int kind = words.whole();
    for (Player* player : at.game.online()) at.game.kick(*player->session, kind);
}},
    {"error",
     [](StandIn& at, const Words& words) {
    int code = words.whole();
    tellAll(at, SC_SYS_ERROR{code, {words.all.begin() + 1, words.all.end()}});
}},
    {"goods", [](StandIn& at, const Words&) { tellAll(at, SC_RECHARGE_GOODS_DIRTY{}); }},
    {"set",
     [](StandIn& at, const Words& words) {
    int key = words.whole(0), value = words.whole(1);
    for (Player* player : at.game.online()) player->set(AttrKey(key), value);
}},
    {"die",
     [](StandIn& at, const Words&) {
    for (Player* player : at.game.online()) player->data.hp = 0;
    tellAll(at, SC_PLAYER_DEAD{.killerName = "无名刺客"});
}},
    {"relive",
     [](StandIn& at, const Words&) {
    for (Player* player : at.game.online()) {
        PlayerData& data = player->data;
        player->send(SC_PLAYER_RELIVE{int(data.x), int(data.y), data.hp = data.maxHp});
    }
}},
    {"gm",
     [](StandIn& at, const Words& off) {
    for (Player* player : at.game.online()) setGameMaster(*player, off.all.empty());
}},
    {"web fail", [](StandIn& at, const Words& times) { at.web.switches.failNext = times.whole(); }},
    {"web silent", [](StandIn& at, const Words&) { at.web.switches.silent = true; }},
    {"web malformed", [](StandIn& at, const Words&) { at.malformedServer = true; }},
    {"well",
     [](StandIn& at, const Words&) {
    at.game.switches = {};
    at.web.switches = {};
    at.malformedServer = false;
    at.goAway(0);
}},
};

}

void StandIn::command(std::string_view words) {
    std::string known;
    for (const Fault& fault : faults) {
        if (words == fault.verb) return fault.run(*this, {});
        if (words.starts_with(fault.verb + " ")) {
            return fault.run(*this, {Common::split(words.substr(fault.verb.size() + 1), " ")});
        }
        known += (known.empty() ? "" : ", ") + fault.verb;
    }
    fail("the server can't " + std::string(words) + ", only " + known);
}

}
