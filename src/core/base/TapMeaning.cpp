#include "core/base/TapMeaning.h"

#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/base/TapTarget.h"
#include "core/base/TouchedAt.h"
#include "core/base/UserAction.h"
#include "platform/base/Change.h"

namespace {

struct Harmless {
    bool isSo = false;
};

}

void setTapTarget(DisplayObject& node, std::int64_t thing) { node.ext<TapTarget>().thing = thing; }

void setHarmless(DisplayObject& button, bool isSo) { button.ext<Harmless>().isSo = isSo; }

void setPrice(DisplayObject& button, std::int64_t thing, std::int64_t price) {
    TapTarget& now = button.ext<TapTarget>();
    bool isFirst = now.soldThing == 0, isOther = changeTo(now.soldThing, thing),
         costsOther = changeTo(now.price, price);
    if ((isOther || costsOther) && !isFirst) usedItemChanged(button);
}

void usedItemChanged(DisplayObject& button) {
    Scene* scene = stage().currentScene();
    bool isPlayersChoice = UserAction::isCurrent();
    button.ext<TapTarget>().isAutoChosen = !isPlayersChoice;
    if (scene && !isPlayersChoice) scene->tapGuard().noteChoiceChanged();
}

void requireReading(DisplayObject& question) {
    if (Scene* scene = stage().currentScene()) scene->tapGuard().appeared(question, TapGuard::secondsToRead);
}

static void mix(std::uint64_t& sum, std::uint64_t value) { sum = (sum ^ value) * 1099511628211u; }

// Leaves out digits and brackets: 领取(5) is still the same button when its countdown or price changes.
static void mixWords(std::uint64_t& sum, const std::string& words) {
    for (char letter : words) {
        bool isOfNumber = (letter >= '0' && letter <= '9') || letter == '(' || letter == ')';
        if (!isOfNumber) mix(sum, std::uint8_t(letter));
    }
}

static std::uint64_t sumOfWords(DisplayObject& touched) {
    std::uint64_t sum = 14695981039346656037u;
    if (touched.ext<TapTarget>().soldThing == 0) mixWords(sum, touched.words());
    return sum;
}

static void mixName(std::uint64_t& sum, const DisplayObject& node) {
    mix(sum, std::hash<std::string>{}(node.getName()));
}

static void mixUse(std::uint64_t& sum, const TapTarget& now) {
    mix(sum, std::uint64_t(now.thing) * 2 + now.isGrey);
    mix(sum, std::uint64_t(now.soldThing));
    mix(sum, std::uint64_t(now.price));
}

// Hashes the nodes' names, not their addresses, because lists create their rows again.
std::uint64_t meaningOf(DisplayObject& touched) {
    std::uint64_t sum = sumOfWords(touched);
    for (DisplayObject* node = &touched; node; node = node->getParent()) {
        mixName(sum, *node);
        mixUse(sum, node->ext<TapTarget>());
    }
    return sum;
}

std::uint64_t meaningIn(const Control& list, DisplayObject& touched) {
    std::uint64_t sum = sumOfWords(touched), sumOfRow = 0;
    for (DisplayObject* node = &touched; node && node != &list; node = node->getParent()) {
        const TapTarget& now = node->ext<TapTarget>();
        mixUse(sum, now);
        if (now.thing != 0) sumOfRow = sum;  // leaves out the row's own name, which is only its number in the list
        mixName(sum, *node);
    }
    return sumOfRow;
}

// A disabled button only shows why it is disabled. It still doesn't count as harmless: if a tap disables the button, a
// hurried second one mustn't show that message.
static bool isHarmless(DisplayObject& button) {
    return (button.ext<Harmless>().isSo || saysClaim(button.words())) && !button.ext<TapTarget>().isGrey;
}

bool isGround(const DisplayObject& touched) { return touched.getParent() == stage().currentScene(); }

// A tap between a window's buttons costs nothing.
bool mayCost(DisplayObject& touched) {
    DisplayObject* button = touchHandlerOf(touched);
    return button ? !isHarmless(*button) : isGround(touched);
}
