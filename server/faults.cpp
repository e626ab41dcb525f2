/*
 * Makes the running server misbehave on demand, by commands given as lines of text.
 * StandIn::command() looks for the line's verb first in the table of faults, then among the
 * commands that the features have hooked into the game. Some faults act at once on whoever is
 * online, others leave a switch set in the game or its web side, and "well" puts the switches
 * back.
 */
#include "modules/gm/GmServer.h"
#include "protocol/RechargeProtocol.h"
#include "protocol/SystemProtocol.h"
#include "server/StandIn.h"

namespace server {

namespace {

struct Fault {
    std::string verb;
    void (*run)(StandIn&, const CommandArgs&);
};

template <class Packet> void tellAll(StandIn& standIn, const Packet& packet) {
    for (Player* player : standIn.game.online()) player->send(packet);
}

void kick(StandIn& at, const CommandArgs& words) {
    int kind = words.whole();
    for (Player* player : at.game.online()) at.game.kick(*player->session, kind);
}

void tellError(StandIn& at, const CommandArgs& words) {
    int code = words.whole();
    // The first word is the code and the rest become the message's list: for the words 12 a b the
    // client gets code 12 with a and b.
    tellAll(at, SC_SYS_ERROR{code, {words.all.begin() + 1, words.all.end()}});
}

void setAttribute(StandIn& at, const CommandArgs& words) {
    int key = words.whole(0), value = words.whole(1);
    for (Player* player : at.game.online()) player->set(AttrKey(key), value);
}

// Any word behind the verb takes the rights away, no word gives them.
void makeGameMasters(StandIn& at, const CommandArgs& off) {
    for (Player* player : at.game.online()) setGameMaster(*player, off.all.empty());
}

void endFaults(StandIn& at, const CommandArgs&) {
    // This must come before the reset below, which wipes the blackout it asks about.
    if (at.game.switches.blackout > 0) at.game.dropAll();
    at.game.switches = {};
    at.web.switches = {};
    at.malformedServer = false;
    at.goAway(0);
}

// The table is searched from the top, so the earlier entry wins if two verbs fit a line.
const Fault faults[] = {
    {"refuse login", [](StandIn& at, const CommandArgs& result) { at.game.switches.refuseLogin = result.whole(); }},
    {"refuse create", [](StandIn& at, const CommandArgs& result) { at.game.switches.refuseCreate = result.whole(); }},
    {"refuse enter", [](StandIn& at, const CommandArgs& result) { at.game.switches.refuseEnter = result.whole(); }},
    {"silent", [](StandIn& at, const CommandArgs&) { at.game.switches.silent = true; }},
    {"slow", [](StandIn& at, const CommandArgs& by) { at.game.switches.slow = at.web.switches.slow = by.number(); }},
    {"drop", [](StandIn& at, const CommandArgs&) { at.game.dropAll(); }},
    // as for a phone in a lift
    {"lift", [](StandIn& at, const CommandArgs& seconds) { at.game.switches.blackout = seconds.number(); }},
    {"away", [](StandIn& at, const CommandArgs& seconds) { at.goAway(seconds.number()); }},
    {"kick", kick},
    {"error", tellError},
    {"goods", [](StandIn& at, const CommandArgs&) { tellAll(at, SC_RECHARGE_GOODS_DIRTY{}); }},
    {"set", setAttribute},
    {"gm", makeGameMasters},
    {"web fail", [](StandIn& at, const CommandArgs& times) { at.web.switches.failNext = times.whole(); }},
    {"web silent", [](StandIn& at, const CommandArgs&) { at.web.switches.silent = true; }},
    {"web malformed", [](StandIn& at, const CommandArgs&) { at.malformedServer = true; }},
    {"well", endFaults},
};

}

void StandIn::command(std::string_view line) {
    std::string known;
    for (const Fault& fault : faults) {
        if (auto words = CommandArgs::behind(fault.verb, line)) return fault.run(*this, *words);
        known += (known.empty() ? "" : ", ") + fault.verb;
    }
    for (const auto& [verb, run] : game.hooks.commands) {
        // The match only finds the owner. Game::command() gets the whole line, verb included.
        if (CommandArgs::behind(verb, line)) return game.command(line);
        known += ", " + verb;
    }
    fail("the server can't " + std::string(line) + ", only " + known);
}

}
