/*
 * Helpers that dress the login screens: a background fitted to the window, looping figures and
 * effects, falling leaves and the version text. The add functions attach what they create to the
 * given parent and also return it, so that callers can adjust it.
 */
#include "modules/login/ui/Backdrop.h"

#include "core/Config.h"
#include "core/base/Stage.h"
#include "core/ui/EffectManager.h"
#include "core/utils/Lang.h"
#include "core/utils/Random.h"
#include "modules/download/DownloadLogic.h"

static constexpr Size paintedSize{1280, 720};
static constexpr int leaves[] = {34060, 34061, 34062, 34063};
static constexpr float fallSeconds = 5, beyond = 100;

Ref<Image> createBackdrop(std::string name, const std::string& path) {
    Ref<Image> picture = Image::createWithFile(std::move(name), path);
    // The larger ratio covers the window in both directions, and what is too much hangs over on
    // the left. A window of 960 x 720 gives a scale of 1 and x = -320; 1600 x 720 gives 1.25 and x
    // = 0.
    float scale = std::max(stage().width() / paintedSize.width, stage().height() / paintedSize.height);
    picture->setContentSize({paintedSize.width * scale, paintedSize.height * scale});
    picture->setPositionX(stage().width() - paintedSize.width * scale);
    return picture;
}

// The layout is centred, so half of the extra size lies on each side: a screen 100 wider than the
// design gives x = 50.
Vec2 layoutOrigin(const Control& screen) {
    Size size = screen.getContentSize();
    return Vec2{size.width - Stage::designSize.width, size.height - Stage::designSize.height} * 0.5f;
}

Ref<Spine> addFigure(Control& parent, const char* name, const std::string& skeleton, Vec2 place, int zOrder) {
    auto figure = create<Spine>(name, skeleton + ".json", skeleton + ".atlas");
    figure->setAnimation(0, "animation", Loop::yes);
    figure->setPosition(place);
    parent.addChild(figure, zOrder);
    return figure;
}

Ref<FrameAnimation> addLoopingEffect(Control& parent, const char* name, int effect, Vec2 place, int zOrder) {
    auto made = EffectManager::createEffectById(name, effect, ResourceLoader::PRIORITY_UI_HIGH);
    made->playAnimation(Loop::yes);
    made->setPosition(place);
    parent.addChild(made, zOrder);
    return made;
}

// One fall from above the window to below it, after a pause of 0 to 2 seconds. The last step calls
// this again with new random places, so the leaf falls for as long as its actions run.
static void fall(FrameAnimation& leaf) {
    using namespace engine;
    Size view = stage().winSize();
    float x = float(dice().between(200, int(view.width)));
    leaf.setPosition(x, view.height + beyond);
    Vec2 end{x - float(dice().between(0, 400)), -3 * beyond};
    leaf.runAction(
        sequence(delay(float(dice().between(0, 10)) / 5), moveTo(fallSeconds, end), call([&leaf] { fall(leaf); })));
}

void letLeavesFall(Control& screen) {
    for (int i = 0; i < int(std::size(leaves)); ++i) {
        std::string name = "leaf" + std::to_string(i + 1);
        fall(*addLoopingEffect(screen, name.c_str(), leaves[i], {0, -4 * beyond}, 100));
    }
}

std::string versionText() {
    constexpr int textVersion = 100351;
    const Config& built = config();
    // ShowVersion, if set, replaces the package's version as the last part.
    return lang(textVersion, built.MajorVersion, built.MidVersion, built.MinorVersion,
                built.ShowVersion.value_or(hotUpdate().packageVersion()));
}
