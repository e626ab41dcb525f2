/*
 * Builds the scenery of the screens before the world: a painting scaled over the window, a ledge
 * at its left, looping effects and falling leaves. Sizes are read from the stage or the screen
 * when a piece is made, and a leaf starts its own next fall when one ends.
 */
#include "modules/master/ui/Backdrop.h"

#include "core/base/Stage.h"
#include "core/managers/EffectManager.h"
#include "core/utils/Random.h"

static constexpr Size paintedSize{1280, 720};
static constexpr int leaves[] = {34060, 34061, 34062, 34063};
static constexpr float ledgeHidden = 300;              // of its picture, in a window of the layout's size
static constexpr float fallSeconds = 5, beyond = 100;

Ref<Image> createBackdrop(std::string name, const std::string& path) {
    Ref<Image> picture = Image::createWithFile(std::move(name), path);
    // The larger of both ratios covers the window: at 1600 by 720 it is 1.25, and the picture
    // becomes 1600 by 900.
    float scale = std::max(stage().width() / paintedSize.width, stage().height() / paintedSize.height);
    picture->setContentSize({paintedSize.width * scale, paintedSize.height * scale});
    return picture;
}

float besideLayout(const Control& screen) { return (screen.getContentSize().width - Stage::designSize.width) / 2; }

void addLedge(Control& screen, const std::string& path) {
    auto ledge = Image::createWithFile("ledge", path);
    ledge->setPosition(besideLayout(screen) - ledgeHidden, 0);
    screen.addChild(ledge, -20);
}

Ref<FrameAnimation> playOn(Control& screen, const char* name, int effect, Vec2 place, int zOrder) {
    auto made = EffectManager::createEffectById(name, effect, ResourceLoader::PRIORITY_UI_HIGH);
    made->playAnimation(true);
    made->setPosition(place);
    screen.addChild(made, zOrder);
    return made;
}

static void fall(FrameAnimation& leaf) {
    using namespace engine;
    Size view = stage().winSize();
    float x = float(dice().between(200, int(view.width)));
    leaf.setPosition(x, view.height + beyond);
    // Ends well below the window and up to 400 to the left. A pause of 0 to 2 seconds before the
    // fall keeps the leaves apart.
    Vec2 end{x - float(dice().between(0, 400)), -3 * beyond};
    leaf.runAction(sequence(delay(float(dice().between(0, 10)) / 5), moveTo(fallSeconds, end),
        call([&leaf] { fall(leaf); })));
}

void letLeavesFall(Control& screen) {
    for (int i = 0; i < int(std::size(leaves)); ++i) {
        std::string name = "leaf" + std::to_string(i + 1);
        // fall moves the leaf above the window at once, so the place given here doesn't last.
        fall(*playOn(screen, name.c_str(), leaves[i], {0, -4 * beyond}, 100));
    }
}
