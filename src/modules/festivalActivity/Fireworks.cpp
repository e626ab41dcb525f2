/*
 * Plays a timed show of lights and bangs over the main scene, and offers a button that uses up a
 * firework from the bag. The button just sends a request to use the item; the show starts when
 * FireworkLit is heard. One show runs at a time: further requests are counted, and the end of a
 * show starts the next. The timers of a show belong to one scope, so that clearYanhua can drop
 * them together.
 */
#include "modules/festivalActivity/Fireworks.h"

#include "core/Client.h"
#include "core/Feature.h"
#include "core/Kept.h"
#include "core/SystemEvents.h"
#include "core/base/Stage.h"
#include "core/managers/AudioEngineManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/Effects.h"
#include "core/utils/Random.h"
#include "modules/battleScene/Hud.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/MapTypeUtil.h"

static constexpr Size drawnFor{1280, 720};
static constexpr Vec2 YANHUA_POS[] = {{60, 561},  {101, 371},  {200, 492},  {211, 299},  {381, 511},
                                      {369, 399}, {503, 271},  {540, 510},  {689, 492},  {731, 304},
                                      {856, 500}, {836, 340},  {281, 590},  {572, 390},  {856, 591},
                                      {959, 388}, {1021, 490}, {1040, 287}, {1192, 531}, {1171, 341}};

// Seconds. Each volley lights every point at a random moment.
static constexpr double YANHUA_DELAY = 1, volleySeconds = 2, showSeconds = 5;
static constexpr int volleys = 2;

struct FireworksInfo {
    Scope running;
    bool isPlaying = false;
    int waiting = 0;  // fireworks requested while others burn
    // Held weakly, as a light may be gone before the show ends; clearYanhua tests each one.
    std::vector<WeakRef<EffectAnimation>> lights;
    std::vector<int> sounds;
};

static FireworksInfo& fireworksInfo() { return kept<FireworksInfo>(); }

static double randomFraction() { return dice().fraction(); }
static float scatter() { return float(randomFraction() - 0.5) * 100; }

static void lightUp(Vec2 point) {
    if (uiManager().isInAWindow()) return;  // the fireworks would cover what the player reads
    Size view = stage().winSize();
    // Scales a point to the window: at 1920 x 1080, {60, 561} becomes {90, 841.5}, then moves by
    // up to 50 each way.
    Vec2 at{view.width / drawnFor.width * point.x + scatter(), view.height / drawnFor.height * point.y + scatter()};
    // two lights with the same name would end each other
    std::string name = "firework" + std::to_string(fireworksInfo().lights.size());
    auto light = createAutoreleaseEffect(mainScene().uiEffectLayer(), YANHUA_EFFECT_ID[dice().between(0, 2)], name);
    light->setPosition(at);
    light->setScale(float(0.8 + randomFraction() * 1.2));
    // The list has to grow with each light, as its size makes the next one's name.
    fireworksInfo().lights.push_back(light);
}

// isPlaying is cleared before the next show is asked for, or playYanhuaEffect would just count it
// as waiting again.
static void endShow() {
    fireworksInfo().isPlaying = false;
    fireworksInfo().lights.clear();
    fireworksInfo().sounds.clear();
    if (fireworksInfo().waiting == 0) return;
    --fireworksInfo().waiting;
    FestivalInterface::playYanhuaEffect();
}

void FestivalInterface::playYanhuaEffect() {
    if (fireworksInfo().isPlaying) {
        ++fireworksInfo().waiting;
        return;
    }
    fireworksInfo().isPlaying = true;
    auto later = [](double seconds, Call<void()> run) {
        timers().after(fireworksInfo().running, seconds, std::move(run));
    };
    for (int volley = 0; volley < volleys; ++volley) {
        for (Vec2 point : YANHUA_POS) {
            // With fractions from 0 to 1, the first volley falls between seconds 1 and 3 and the
            // second between 3 and 5, when endShow is due. A change to one of these times needs
            // the others to follow.
            later(YANHUA_DELAY + (volley + randomFraction()) * volleySeconds, [point] { lightUp(point); });
        }
    }
    auto bang = [] { fireworksInfo().sounds.push_back(audioEngineManager().playEffect(Sound::YANHUA)); };
    bang();
    later(volleySeconds, bang);
    later(showSeconds, endShow);
}

// The order matters: the timers end first, so no light is added later, and waiting is 0 before
// endShow, which would otherwise start the next show.
void FestivalInterface::clearYanhua() {
    fireworksInfo().running.end();
    for (const WeakRef<EffectAnimation>& light : fireworksInfo().lights) {
        if (light) light->removeFromParent();
    }
    for (int sound : fireworksInfo().sounds) audioEngineManager().stopEffect(sound);
    fireworksInfo().waiting = 0;
    endShow();
}

static void onBackLogin(const Event::BackLogin&) { FestivalInterface::clearYanhua(); }

// ---- the button in the capital, for players with fireworks in the bag

static constexpr int YANHUA_ITEMTID[] = {1290036, 1290037, 1290038, 1290039};

static int nextFirework() {
    auto* next = findIf(YANHUA_ITEMTID, [](int item) { return Bag::getCntByItemTId(item) > 0; });
    return next ? *next : 0;
}

// One handler for three events, since the bag and the map both decide whether the button shows.
template <class E> static void checkYanhuaBtn(const E&) {
    hud().showMessageIcon(MessageIcon::fireworks, MapTypeUtil::isInMainCity() && nextFirework() != 0);
}

// Uses the first kind in the order of the array. An empty list sends nothing.
static void lightNext() {
    std::vector<std::int64_t> units = Bag::getItemIdByItemTId(nextFirework());
    if (!units.empty()) eventBus().dispatch(Event::UseBagItem{units.front()});
}

static void onFireworkLit(const Event::FireworkLit&) { FestivalInterface::playYanhuaEffect(); }

static const Feature fireworks("fireworks", [](Client& client) {
    client.hear(onBackLogin);
    client.hear(onFireworkLit);
    client.hear(checkYanhuaBtn<Event::BagRefresh>);
    client.hear(checkYanhuaBtn<Event::EnterGameEnd>);
    client.hear(checkYanhuaBtn<Event::MapChangeEnd>);
    hud().addMessageIcon(MessageIcon::fireworks, lightNext);
});
