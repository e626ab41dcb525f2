/*
 * Opens the screen of a quest's song and lets NPCs hum verses of the newest song. A timer calls
 * humNext every 1.8 seconds, which picks a song, an NPC in view and a verse. The kept Humming
 * state links these calls: it holds the end of the chorus, the next verse and the last singer.
 */
#include "modules/task/Songs.h"

#include "config/SceneRow.h"
#include "config/SongRow.h"
#include "core/Client.h"
#include "core/base/Stage.h"
#include "core/utils/Random.h"
#include "modules/battleScene/Hud.h"
#include "modules/master/Master.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/Task.h"
#include "qkgame/model/util/MapTypeUtil.h"

namespace Task {

static constexpr double secondsBetweenTwo = 1.8, secondsOfChorus = 30;
static constexpr float secondsOfAVerse = 4.5f;
static constexpr int humOneIn = 12;  // after the chorus, NPCs use only one in 12 chances to hum

namespace {

struct Humming {
    double chorusUntil = 0;
    std::size_t verse = 0;
    int lastNpc = 0;
};

}

void singSongOf(int taskId) {
    for (const SongRow& song : conf::song().rows()) {
        // A song without a title opens no screen, but NPCs can still hum it.
        if (song.task == taskId && !song.title.empty()) uiManager().openUI(Screen::SongUI, song.id);
    }
}

void startChorus() { kept<Humming>().chorusUntil = timers().now() + secondsOfChorus; }

static const SongRow* newestSong() {
    const SongRow* newest = nullptr;
    std::optional<int> mainTask = taskInfo().getMainTaskId();
    for (const SongRow& song : conf::song().rows()) {
        // The last match wins, so the order of the rows decides which song is newest. A song
        // counts once the main quest's id is above its own; without a main quest, the last row is
        // taken.
        if (!mainTask || *mainTask > song.task) newest = &song;
    }
    return newest;
}

// NPCs in view without a quest mark, except the last one who hummed.
static std::vector<int> npcsWhoMaySing() {
    std::vector<int> npcs;
    constexpr float edge = 0.15f;  // where the main screen has its buttons
    Rect window{stage().width() * edge, stage().height() * edge, stage().width() * (1 - 2 * edge),
                stage().height() * (1 - 2 * edge)};
    const SceneRow* map = MapTypeUtil::isInNormalMap() ? conf::scene().find(master().getCurMapId()) : nullptr;
    if (!map) return npcs;
    for (const SceneNpc& npc : map->npc) {
        // lastNpc changes only when someone hums, so an NPC who is alone in view hums once and
        // then stays silent.
        bool isIdle = getNpcStatus(npc.id) == NPC_STATUS_NIL && npc.id != kept<Humming>().lastNpc;
        if (isIdle && window.contains(sceneProxy().toWindow({npc.posx, npc.posy}))) npcs.push_back(npc.id);
    }
    return npcs;
}

static void humNext() {
    constexpr int textHummed = 50157054, textForgotten = 50157055, forgetfulOneIn = 7;
    Humming& humming = kept<Humming>();
    const SongRow* song = newestSong();
    bool isChorus = timers().now() < humming.chorusUntil;
    // During the chorus each call goes on. Afterwards one in 12 does, on average every 12 * 1.8 =
    // 21.6 seconds.
    if (!song || (!isChorus && dice().between(1, humOneIn) > 1)) return;
    std::vector<int> npcs = npcsWhoMaySing();
    if (npcs.empty()) return;
    humming.lastNpc = npcs[std::size_t(dice().between(0, int(npcs.size()) - 1))];
    // The counter moves on only when a verse is really hummed, so none is skipped. With 3 verses,
    // a counter of 4 gives index 1.
    const std::string& verse = song->verses[humming.verse++ % song->verses.size()];
    int text = dice().between(1, forgetfulOneIn) == 1 ? textForgotten : textHummed;
    sceneProxy().npcSay(humming.lastNpc, lang(text, verse), secondsOfAVerse);
}

void startHummingTimer() { hud().every(secondsBetweenTwo, humNext); }

}
