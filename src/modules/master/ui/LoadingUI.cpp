/*
 * Covers a change of scene, either with a painting and a progress bar or with two closing doors.
 * The first way loads resources through sceneResLoader, runs the given callback and fades the
 * painting away over the open world. The doors load nothing here: they run the callback while
 * closed and then open again. Both ways move callBack_ out before calling it, so it runs at most
 * once for each showing.
 */
#include "modules/master/ui/LoadingUI.h"

#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/scene/MainScene.h"
#include "core/utils/Lang.h"
#include "modules/master/LoadingLogic.h"
#include "modules/master/ui/Backdrop.h"
#include "platform/zr/FrameAnimations.h"

static constexpr int LOADINGTIPS_MIN = 101, LOADINGTIPS_MAX = 102;      // in the table system_param
static constexpr int paintings = 3;
static constexpr double startDelay = 0.01;
static constexpr float fadeSeconds = 0.4f;
// The bar runs after what is loaded; while nothing comes it still creeps, ever slower, and never reaches its end.
static constexpr double pursuit = 12, creep = 0.25, ahead = 0.12;

void LoadingUI::build() {
    tipstxt->setString(lang(dice().between(conf::systemParam(LOADINGTIPS_MIN), conf::systemParam(LOADINGTIPS_MAX))));
    tipstxt->setHAlign();
    progresshead->setAnchorPointInplace(0.5f, 0.5f);
}

void LoadingUI::initLayout() {
    Panel::initLayout();
    bottom->anchorToBottom();
    bottomRight->anchorToRightBottom();
    // Kept for letFade, which makes the same painting again.
    file_ = "ui/master/LoadingUIBg" + std::to_string(dice().between(1, paintings)) + ".jpg";
    painting_ = createBackdrop("bg", file_);
    addChild(painting_, -30);
}

void LoadingUI::onShow(const Loading& loading) {
    callBack_ = loading.callBack;
    for (Control* part : {bottom.get(), bottomRight.get()}) part->setVisible(!loading.isDoor);
    for (DisplayObject* part : {painting_.get(), words.get()}) part->setVisible(!loading.isDoor);
    if (loading.isDoor) return playDoors();
    loaded_ = shown_ = 0;
    setProgress(0);
    const Config& built = config();
    version->setString(lang(100351, built.MajorVersion, built.MidVersion, built.MinorVersion,
        built.ShowVersion.value_or("1")));
    // They stay open until the world is there, but nobody sees them any more.
    for (const char* below : {"LoginUI", "CreatePlayerUI"}) {
        if (Panel* screen = uiManager().getOpenedUI(below)) screen->setVisible(false);
    }
    openFrameEvent();
    after(startDelay, [this] { start(); });
}

void LoadingUI::playDoors() {
    using namespace engine;
    audioEngineManager().playEffect(Sound::LOADING_DOOR);
    Size view = getContentSize();
    Vec2 closed{view.width / 2, view.height / 2};
    for (int side : {1, 2}) {                           // left, and behind it right
        std::string name = "door" + std::to_string(side);
        removeChildByName(name);
        // The extra 30 in height covers the later bounce by 5, and the extra 10 in width lies
        // beyond the window's edge. In a window 1280 wide a door is 650 wide, and the open doors
        // have their inner edges at -20 and 1300.
        auto door = Image9::createWithFrame(name, "window", {view.width / 2 + 10, view.height + 30});
        door->setAnchorPoint(side == 1 ? 1 : 0, 0.5f);
        Vec2 open = closed + Vec2{(side == 1 ? -1 : 1) * (view.width / 2 + 20), 0};
        door->setPosition(open);
        addChild(door, 3 - side);
        // The right door does the work for both. Its callback runs after 0.29 seconds, when the
        // doors have met and settled. The left one waits the same 0.01 to stay in step.
        Ref<Action> behind = side == 1 ? delay(0.01f) : sequence(delay(0.01f), call([this] {
            std::exchange(callBack_, {})();
            uiManager().closeUI("DupUI", true);
        }));
        Ref<Action> end = side == 1 ? delay(0) : call([this] { closeUI(); });
        door->runAction(sequence(moveTo(0.16f, closed), moveBy(0.04f, {0, 5}), moveBy(0.08f, {0, -5}), behind,
            delay(0.5f), moveTo(0.5f, open), end));
    }
}

void LoadingUI::start() {
    textureCache().clearScene();
    animations().removeUnusedAnimationDatas();
    prepareSceneRes();
    sceneResLoader().start([this] { finish(); }, [this](double part) { loaded_ = part; });
}

// The world is open already, and comes out from behind the painting.
static void letFade(const std::string& file) {
    using namespace engine;
    // A second picture in the main scene, since the screen's own goes with the screen.
    Ref<Image> painting = createBackdrop("leaving", file);
    painting->runAction(sequence(fadeOut(fadeSeconds), removeSelf()));
    mainScene().uiEffectLayer().addChild(painting);
}

void LoadingUI::finish() {
    // The callback may close this screen, so a reference keeps the object alive to the end, and
    // dead is asked before closing it here.
    Ref<LoadingUI> self = this;
    guarded("after loading", [&] { std::exchange(callBack_, {})(); });
    if (!dead()) {
        letFade(file_);
        closeUI();
    }
    loadCommonSceneRes();                               // what the title had no time for
}

void LoadingUI::onFrame(double seconds) {
    // With 0.5 loaded the bar creeps towards 0.62. The goal stops at 0.99 until more than that is
    // loaded.
    double goal = std::max(loaded_, std::min(loaded_ + ahead, 0.99));
    double speed = shown_ < loaded_ ? pursuit : creep;
    // At 60 frames a second a bar that lags makes up a fifth of the distance per frame. The limit
    // of 1 keeps a frame longer than a twelfth of a second from overshooting.
    shown_ += ((shown_ < loaded_ ? loaded_ : goal) - shown_) * std::min(1.0, speed * seconds);
    setProgress(shown_);
}

void LoadingUI::setProgress(double part) {
    progress->setPercent(part * 100);
    Rect bar = progressbg->getBoundingBox();
    progresshead->setPosition(bar.x + bar.width * float(part), bar.y + bar.height / 2);
}

// A return to the title, or a kick: what was to come after the load doesn't.
void LoadingUI::onHide() {
    callBack_ = {};
    sceneResLoader().onDisConnect();
}
