/*
 * Keeps on the server what a player refuses, which picture he has and the feedback sent to the
 * developers. The Feature at the end ties the handlers to entering the game, to the start at a
 * level and to three client messages. Refusals belong to a player, while feedback is one list for
 * the whole world. The client gets its switches on entering and again after each accepted change.
 */
#include "config/SettingsRow.h"
#include "modules/settings/SettingsServer.h"
#include "protocol/NoticeProtocol.h"
#include "server/Game.h"

namespace server {

static constexpr std::size_t feedbackKept = 100;

// A key in the list means refused and a missing one allowed, so an empty list refuses nothing.
struct Refusals {
    std::vector<int> keys;
    RECORD(keys)
};

struct Feedback {
    std::vector<CS_ADVICE_FEEDBACK> latest;
    RECORD(latest)
};

bool refuses(Player& player, SysServerSetting what) { return contains(player.get<Refusals>().keys, what); }

int avatarOf(const Player& player) {
    // With picture 0, the first row of the player's sex wins, so the order of the table decides
    // the default.
    for (const AvatarRow& row : conf::avatar().rows()) {
        if (player.data.avatar == 0 && row.sex == player.data.sex) return row.id;
    }
    return int(player.data.avatar);
}

static void sendSettings(Player& player) {
    SC_PLAYER_SETTING settings;
    for (SysServerSetting id : SynServerSettingData) settings.list.push_back({id, refuses(player, id)});
    player.send(settings);
}

static void onCSPlayerSetting(Player& player, const CS_PLAYER_SETTING& request) {
    // A key outside 1 to the number of switches is dropped without an answer.
    if (request.key < 1 || request.key > std::ssize(SynServerSettingData)) return;
    std::vector<int>& keys = player.get<Refusals>().keys;
    // Erasing first keeps a key in the list at most once, however often it is switched on.
    std::erase(keys, request.key);
    if (request.value > 0) keys.push_back(request.key);
    sendSettings(player);
}

static void onCSUpdateAvatar(Player& player, const CS_UPDATE_AVATAR& request) {
    const AvatarRow* row = conf::avatar().find(request.avatarId);
    if (row && row->sex == player.data.sex && row->type == 0 && row->line != 0) player.set(UPDATE_AVATER, row->id);
}

static void onCSAdviceFeedback(Player& player, const CS_ADVICE_FEEDBACK& feedback) {
    bool fits = feedback.content.size() >= feedback.shortest && feedback.content.size() <= feedback.longest;
    if (!fits) return player.send(SC_ADVICE_FEEDBACK{Refused::yes});
    std::vector<CS_ADVICE_FEEDBACK>& latest = player.game.world<Feedback>().latest;
    // At 100 entries the oldest makes room, so the list stays at that size.
    if (latest.size() >= feedbackKept) latest.erase(latest.begin());
    latest.push_back(feedback);
    player.send(SC_ADVICE_FEEDBACK{Refused::no});
}

// Gives bots different pictures.
static void chooseAvatar(Player& player, int) {
    if (!player.isBot()) return;
    std::vector<int> fitting;
    for (const AvatarRow& row : conf::avatar().rows()) {
        if (row.sex == player.data.sex && row.line > 0) fitting.push_back(row.id);
    }
    // Halving gives two neighbouring ids the same picture: with four fitting ones, ids 10 and 11
    // take index 1, ids 12 and 13 index 2.
    player.data.avatar = fitting.at(std::size_t(player.id) / 2 % fitting.size());
}

static const Feature settings("settings", [](Game& game) {
    game.onEnter(sendSettings);
    game.on(onCSPlayerSetting);
    game.on(onCSUpdateAvatar);
    game.onStartAtLevel(chooseAvatar);
    game.on(onCSAdviceFeedback);
});

}
