/*
 * Shows gains as icons that fly to the bag, to the hero or to a counter. The nodes are put on the
 * main scene's effect layer, and targets come from the front screen, the main scene or
 * flightLooks(). Coins, level-ups and experience without a starting place wait in the popUps()
 * queue, and their targets are looked up when their turn comes. The other flights start at once.
 * Without a target the flight is left out.
 */
#include "core/ui/Flights.h"

#include "core/Kept.h"
#include "core/base/Stage.h"
#include "core/managers/UIManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/CoinBarUI.h"
#include "core/ui/Effects.h"
#include "core/ui/InSight.h"
#include "core/ui/Messages.h"
#include "core/ui/Motions.h"
#include "core/ui/PopUps.h"
#include "core/ui/Purse.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/Random.h"

static constexpr int handful = 7;
static constexpr double iconSeconds = 0.8, lightSeconds = 1;  // until the next icon may start
static constexpr const char* bagOverWindow = "_bagIcon";
static constexpr float copySeconds = 2;  // the bag's copy stays for the icon's flight, and while "×3" shows
static constexpr float spread = 70, iconSize = 56;

static Ref<Image> picture(const std::string& look) {
    // A look with a slash is a file's path, any other a frame's name.
    bool file = look.find('/') != look.npos;
    auto made = file ? Image::createWithFile("flying", look) : Image::createWithFrame("flying", look);
    made->setAnchorPoint(0.5f, 0.5f);
    return made;
}

static Ref<DisplayObject> placed(Ref<DisplayObject> node, Vec2 at) {
    addTemporary(mainScene().uiEffectLayer(), node, at);
    return node;
}

Ref<DisplayObject> flyItemToTarget(DisplayObject& target, int itemTId, std::int64_t count, Vec2 from,
                                   Call<void()> onEnd) {
    auto icon = picture(flightLooks().itemIcon(itemTId));
    icon->setContentSize({iconSize, iconSize});
    // The callback refers to `target` directly, so it relies on not being called after the target
    // is destroyed. A count of 1 shows no number, nor does a covered target, but onEnd is called
    // in both cases.
    flyEffectToTarget(target, placed(icon, from), [&target, count, end = std::move(onEnd)] {
        if (count > 1 && !uiManager().isCovered(target)) showMsgOnNode("×" + std::to_string(count), target);
        if (end) end();
    });
    showWhileInSight(*icon, target);
    return icon;
}

// The copy lies in front of the screens, but behind the flying icons.
static Ref<DisplayObject> copyOfBag(DisplayObject& bag) {
    auto copy = create<Control>(bag.getSkin());
    copy->setName(bagOverWindow);
    copy->enabled = false;
    copy->noBoundingBox = true;
    mainScene().addChild(copy, 15);
    copy->setAnchorPoint(0.5f, 0.5f);
    // The copy has another parent than the bag, so the bag's middle is converted by way of world
    // coordinates.
    copy->setPosition(mainScene().convertToNodeSpace(bag.convertToWorldSpace(bag.centerInner())));
    return copy;
}

// Returns the button itself if it is uncovered, or if it has no skin from which a copy could be
// made. Otherwise an existing copy is found by its name and used again: its actions are stopped
// and its time starts anew, so several gains in a row share one copy, even if it was already
// fading.
DisplayObject* bagInSight() {
    DisplayObject* bag = mainScene()._bagIcon.get();
    if (!bag || !uiManager().isCovered(*bag) || !bag->getSkin()) return bag;
    DisplayObject* copy = mainScene().getChild(bagOverWindow);
    if (!copy) copy = copyOfBag(*bag).get();
    copy->stopAllActions();
    copy->setOpacity(255);
    copy->runAction(engine::sequence(engine::delay(copySeconds), engine::fadeOut(0.2f), engine::removeSelf()));
    // Hidden during a presentation: on the dark screen it would look like something to tap.
    auto look = [copy] { copy->setVisible(uiManager().foreground() != Foreground::presentation); };
    // The copy runs this check itself, so the plain pointer in `look` lasts as long as the action.
    // The direct call below sets the right state before the first frame.
    copy->runAction(engine::repeatForever(engine::sequence(engine::call(look), engine::delay(0.1f))));
    look();
    return copy;
}

void flyItemToBag(int itemTId, std::int64_t count, Vec2 from, Call<void()> onEnd) {
    // Without a bag onEnd is called at once, so a caller that waits for it can go on.
    if (DisplayObject* bag = bagInSight()) flyItemToTarget(*bag, itemTId, count, from, std::move(onEnd));
    else if (onEnd) onEnd();
}

void flyEffect(Vec2 from, Vec2 to, Call<void()> onArrive) {
    auto spark = EffectManager::createEffectById("spark", effects::sparks);
    spark->playAnimation(Loop::yes);
    flyTo(placed(spark, from), to, std::move(onArrive));
}

void flyEffectToMainPlayer(Ref<DisplayObject> node, Call<void()> onEnd) {
    if (flightLooks().mainPlayer) return flyTo(std::move(node), flightLooks().mainPlayer(), std::move(onEnd));
    // The node was handed over to this function, so it is removed here if there is no hero to fly
    // to.
    node->removeFromParent();
    if (onEnd) onEnd();
}

// ---- several at a time

static void scatter(const std::string& look, Vec2 from, DisplayObject& to) {
    for (int i = 0; i < handful; ++i) {
        // Twice as wide as high: a fraction of 0 shifts the icon by -70 across and -35 in height,
        // 0.5 not at all.
        Vec2 aside{float(dice().fraction() - 0.5) * spread * 2, float(dice().fraction() - 0.5) * spread};
        auto one = placed(picture(look), from + aside);
        // The target's screen may close before the icon starts, so the target is held weakly and
        // the icon then just fades out. The icon runs this action itself and needs no reference of
        // its own.
        auto fly = [one = one.get(), target = WeakRef<DisplayObject>(&to)] {
            if (!target) return fadeOutAndRemoveSelf(*one, 0.1f);
            flyEffectToTarget(*target.get(), one);
            showWhileInSight(*one, *target.get());
        };
        one->setOpacity(0);
        // The icons follow each other at 0.05 s: the seventh waits 0.3 s, fades in for 0.1 s and
        // flies off after 0.4 s.
        one->runAction(engine::sequence(engine::delay(0.05f * float(i)), engine::fadeIn(0.1f), engine::call(fly)));
    }
}

// Returns the front screen's own counter, or else the main screen's, unless a window covers it.
static DisplayObject* counterOf(std::string_view kind) {
    // Only the first screen in front of the world is asked, not those behind it. If it has no such
    // counter and still covers the world, the result is null and nothing flies.
    std::vector<Panel*> screens = uiManager().frontToBack();
    auto isOverTheWorld = [](Panel* screen) { return uiManager().foregroundBy(*screen) != Foreground::world; };
    if (Panel* front = findIf(screens, isOverTheWorld)) {
        auto bar = front->getChild<CoinBarUI>("coinBar");
        DisplayObject* own = bar ? bar->slotOf(kind) : nullptr;
        if (kind == "gold" && !own) own = front->find("top/gold");
        if (kind == "bindGold" && !own) own = front->find("top/bindgold");
        if (own) return own;
    }
    bool isInSight = uiManager().foreground() == Foreground::world;
    return isInSight ? flightLooks().counterOf(kind) : nullptr;
}

static Vec2 middleOfWindow() { return {stage().width() / 2, stage().height() / 2}; }

// Shows no number, because a message (showMsg) does.
static void flyToCounter(const std::string& kind, const std::string& look, Vec2 from) {
    if (DisplayObject* to = counterOf(kind)) scatter(look, from, *to);
}

void goldEffect(std::string_view kind, std::int64_t gain) {
    const CoinKind* coin = Purse::find(kind);
    if (!coin || gain <= 0) return;
    // `kind` is copied, since the view's text may be gone when the queue gets here. The counter is
    // sought only then, as another window may be in front by that time.
    auto fly = [kind = std::string(kind), look = coin->img] { flyToCounter(kind, look, middleOfWindow()); };
    popUps().add({.kind = "coins " + std::string(kind),
                  .turn = Turn::gain,
                  .max = Foreground::window,
                  .inFights = true,
                  .seconds = iconSeconds,
                  .show = fly});
}

static void shineAroundPlayer() {
    // Checked when the light's turn comes, not when it is queued.
    if (!flightLooks().mainPlayer) return;
    auto light = EffectManager::createEffectById("levelUp", effects::heroLevelUp);
    placed(light, flightLooks().mainPlayer());
    light->playAnimation(Loop::no, [light = light.get()] { light->removeFromParent(); });
}

// A gain with a starting place flies at once, because that place may soon be gone from the screen;
// one without it is queued. The light is queued independently of the gain, and once only, even for
// several level-ups.
void expEffect(int levelUps, std::int64_t gain, std::optional<Vec2> from) {
    constexpr const char* flask = "qk.img.exp";
    if (gain > 0 && from) flyToCounter("exp", flask, *from);
    else if (gain > 0) {
        auto fly = [] { flyToCounter("exp", flask, middleOfWindow()); };
        popUps().add({.kind = "exp", .turn = Turn::gain, .inFights = true, .seconds = iconSeconds, .show = fly});
    }
    if (levelUps > 0)
        popUps().add({.kind = "level up",
                      .turn = Turn::gain,
                      .inFights = true,
                      .seconds = lightSeconds,
                      .show = shineAroundPlayer});
}

void showStaminaEffect(Vec2 from, int oldStamina, int maxStamina, int gain) {
    // Only what fits below the maximum counts: with 95 of 100 and a gain of 20, `taken` is 5, and
    // that is the number shown. With 120 of 100 there is no room, so nothing appears.
    int taken = std::min(gain, std::max(0, maxStamina - oldStamina));
    DisplayObject* to = taken > 0 ? counterOf("stamina") : nullptr;
    if (!to) return;
    scatter("qk.img.expup", from, *to);
    showPowerUp(*to, taken);
}
