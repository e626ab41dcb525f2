/*
 * Builds short animations out of engine actions and starts them on the nodes passed in; the calls
 * return while the actions still run. Sliding, endless bobbing and endless turning keep their
 * action in a record attached to the node, so that a later call can stop it or see that it still
 * runs. Flights take place in the main scene's effect layer and remove their node at the end.
 */
#include "core/ui/Motions.h"

#include "core/scene/MainScene.h"
#include "core/utils/Random.h"

using namespace engine;

static constexpr float rowStep = 0.05f, rowSeconds = 0.2f, traceSeconds = 0.15f, flightSeconds = 0.7f;

// The running animations of a node, so that two of the same kind never run at once.
struct Motions {
    Ref<Action> slide, bob, turn;
};

// The test for an empty callback is made when the action runs, so callers can put this into a
// sequence unconditionally.
static Ref<Action> atEnd(Call<void()> run) {
    return call([run] {
        if (run) run();
    });
}

void runMoveListItemAction(DisplayObject& row, int number, Call<void()> onEnd) {
    // Set at once, or the row would be visible during its delay. Row number 3 waits 3 * 0.05 =
    // 0.15 s. The width always ends at scale 1, while the height keeps its present scale.
    row.setOpacity(0);
    row.setScaleX(0.94f);
    auto grow = eased(Ease::sineOut, scaleTo(rowSeconds, 1, row.getScaleY()));
    row.runAction(sequence(delay(rowStep * float(number)), together({fadeIn(rowSeconds), grow}), atEnd(onEnd)));
}

void actItemShowWithDelay_FadeTo(DisplayObject& node, int order, float step, float seconds) {
    node.setOpacity(0);
    node.runAction(sequence(delay(float(order) * step), fadeIn(seconds)));
}

void fadeOutAndRemoveSelf(DisplayObject& node, float seconds) {
    node.runAction(sequence(fadeOut(seconds), removeSelf()));
}

void traceAction(DisplayObject& panel, bool show, float width, Motion how, Outside outside) {
    Motions& motions = panel.ext<Motions>();
    // Stopped first, or the old slide and the new one would both set the position.
    panel.stopAction(motions.slide);
    // Counted from home, not from the present position, so a reversal halfway still ends exactly:
    // with home at x = 10 and a width of 200, the panel goes out to -190.
    Vec2 to = panel.home() - Vec2{show ? 0 : width, 0};
    // The end state of both ways, animated or not. A panel going out is hidden only here, after
    // the slide.
    auto arrive = [&panel, to, seen = show || outside == Outside::visible] {
        panel.setPosition(to);
        panel.setVisible(seen);
    };
    if (how == Motion::none) return arrive();
    if (show) panel.setVisible(true);
    motions.slide = panel.runAction(sequence(eased(Ease::sineOut, moveTo(traceSeconds, to)), call(arrive)));
}

static void bob(DisplayObject& node, Vec2 by) {
    Ref<Action>& bobbing = node.ext<Motions>().bob;
    // Both directions share this one action, so a node that already bobs up and down doesn't start
    // moving sideways as well.
    if (bobbing && !bobbing->dead()) return;
    auto go = [](Vec2 way) { return eased(Ease::sineInOut, moveBy(0.6f, way)); };
    // The two relative moves cancel out, so the node is back where it started after every 1.2 s.
    bobbing = node.runAction(repeatForever(sequence(go(by), go(by * -1))));
}

void showUpAndDownAct(DisplayObject& node, float height) { bob(node, {0, height}); }
void showLeftAndRightAct(DisplayObject& node, float width) { bob(node, {width, 0}); }

void rotate(DisplayObject& node, float secondsPerTurn, float degrees) {
    Ref<Action>& turning = node.ext<Motions>().turn;
    if (!turning || turning->dead()) turning = node.runAction(repeatForever(rotateBy(secondsPerTurn, degrees)));
}

void trembleAction(DisplayObject& node, int times) {
    // The angles add up to 0 (10 - 20 + 16 - 6), so repeated shaking leaves the rotation
    // unchanged. One round takes 0.3 s.
    auto shake = sequence(rotateBy(0.05f, 10), rotateBy(0.1f, -20), rotateBy(0.1f, 16), rotateBy(0.05f, -6));
    node.runAction(repeat(shake, times));
}

void showRandomReshuffleAct2(const Cards& cards, float moveTime, float delayTime) {
    // Without cards, size() - 1 below would wrap round to a huge index.
    if (cards.empty()) return;
    std::vector<Vec2> places;
    Vec2 middle;
    for (auto& card : cards) {
        places.push_back(card->getPosition());
        // Adds up to the average position: cards at x = 100 and x = 300 meet at 200.
        middle += card->getPosition() / float(cards.size());
    }
    // Swaps the places, not the cards, so each place is still used exactly once.
    for (std::size_t i = places.size() - 1; i > 0; --i) {
        std::swap(places[i], places[std::size_t(dice().between(0, int(i)))]);
    }
    for (std::size_t i = 0; i < cards.size(); ++i) {
        cards[i]->runAction(sequence(eased(Ease::sineIn, moveTo(moveTime, middle)), delay(delayTime),
                                     eased(Ease::sineOut, moveTo(moveTime, places[i]))));
    }
}

void showCardFlipXAct(const Cards& cards, float moveTime, Call<void(DisplayObject&)> edgeOn) {
    for (auto& card : cards) {
        DisplayObject& node = *card;
        // Remembered now, because the card is narrowed to 0 and must return to its own scale,
        // which need not be 1.
        float across = node.getScaleX(), up = node.getScaleY();
        node.runAction(sequence(scaleTo(moveTime / 2, 0, up), call([edgeOn, &node] {
            if (edgeOn) edgeOn(node);
        }),
                                scaleTo(moveTime / 2, across, up)));
    }
}

static void setUniqueName(DisplayObject& node) {
    // Two nodes that exist at the same time have different addresses, and so different names.
    node.setName("passing" + std::to_string(reinterpret_cast<std::uintptr_t>(&node)));
}

void addTemporary(Control& layer, const Ref<DisplayObject>& node, Vec2 at, int z) {
    setUniqueName(*node);
    layer.addChild(node, z);
    node->setPosition(layer.convertToNodeSpace(at));
}

void flyTo(Ref<DisplayObject> node, Vec2 to, Call<void()> onEnd) {
    Control& over = mainScene().uiEffectLayer();
    setUniqueName(*node);
    if (node->getParent()) node->changeParent(over);
    else over.addChild(node);
    // Read after the node has joined the layer, so that both points are in the layer's
    // coordinates.
    Vec2 from = node->getPosition(), end = over.convertToNodeSpace(to);
    // Wider flights arch higher: 400 across gives a rise of 60 + 60 = 120 for both control points.
    Vec2 way = end - from, rise{0, 60 + std::abs(way.x) * 0.15f};
    auto fly = bezierTo(flightSeconds, from + way * 0.2f + rise, from + way * 0.7f + rise, end);
    // onEnd comes before the removal, so the node is still in the layer when it runs.
    node->runAction(sequence(eased(Ease::sineIn, fly), atEnd(std::move(onEnd)), removeSelf()));
    // Shrinks to half size over the last 0.28 s of the 0.7 s flight.
    node->runAction(sequence(delay(flightSeconds * 0.6f), scaleTo(flightSeconds * 0.4f, node->getScale() * 0.5f)));
}

void flyEffectToTarget(DisplayObject& target, Ref<DisplayObject> node, Call<void()> onEnd) {
    // The target's middle is taken once, at the start; the flight doesn't follow a target that
    // moves.
    flyTo(std::move(node), target.convertToWorldSpace(target.innerPoint(0.5f, 0.5f)),
          [target = WeakRef<DisplayObject>(&target), end = std::move(onEnd)] {
        if (target && end) end();
    });
}
