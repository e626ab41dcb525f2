#include "modules/login/ui/LoadingUI.h"

#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/scene/MainScene.h"
#include "core/utils/Lang.h"
#include "modules/dup/Dup.h"
#include "modules/login/LoadingLogic.h"
#include "modules/login/ui/Backdrop.h"
#include "qkgame/WorldScreens.h"

static constexpr int LOADINGTIPS_MIN = 101, LOADINGTIPS_MAX = 102;  // in the table system_param
static constexpr int paintings = 3, firstLoadPainting = 4;
static constexpr float fadeSeconds = 0.4f;
// The bar follows the loaded share. If nothing arrives it slowly moves on, but never reaches the end.
static constexpr double pursuit = 12, creep = 0.06;

// Each half of the gate is anchored at its inner edge.
struct Door {
    const char* name;
    const char* path;
    Vec2 anPos;
};
static constexpr Door LOADING_ANI_IMG_INFO[] = {{"door1", "ui/login/door1.png", {1, 0.5f}},
                                                {"door2", "ui/login/door2.png", {0, 0.5f}}};
// From the window's middle, in halves of its width.
static constexpr float LOADING_ANI_BG_POS1[] = {0, 0}, LOADING_ANI_BG_POS2[] = {-1.02f, 1.02f};  // closed, open
static constexpr float doorJolt = 5;

struct Paintings {
    bool isFirst = true;  // the first loading screen in this run has a fixed painting
};

void LoadingUI::build() {
    bool isFirst = std::exchange(kept<Paintings>().isFirst, false);
    paintingFile_ =
        "ui/login/LoadingUIBg" + std::to_string(isFirst ? firstLoadPainting : dice().between(1, paintings)) + ".jpg";
    guarded("tip", [this] {  // the update screen has to come although a table is damaged
        setTips(lang(dice().between(conf::systemParam(LOADINGTIPS_MIN), conf::systemParam(LOADINGTIPS_MAX))));
    });
    progresshead->setAnchorPointInplace(0.5f, 0.5f);
}

void LoadingUI::initLayout() {
    Panel::initLayout();
    bottom->anchorToBottom();
    bottomRight->anchorToRightBottom();
    Ref<engine::Texture> atOnce =
        textures().loadNow(paintingFile_);  // otherwise the first frames would show the screen below
    painting_ = addChild(createBackdrop("bg", paintingFile_), -30);
}

void LoadingUI::onShow(const Loading& loading) {
    callBack_ = loading.callBack;
    for (Control* part : {bottom.get(), bottomRight.get()}) part->setVisible(!loading.isDoor);
    for (DisplayObject* part : {painting_.get(), words.get()}) part->setVisible(!loading.isDoor);
    if (loading.isDoor) return playDoors();
    loaded_ = 0;
    setProgress(0);
    updateVersion();
    // These screens stay open until the world has loaded, but must be hidden.
    for (const char* below : {Screen::LoginUI.name, Screen::CreatePlayerUI.name}) {
        if (Panel* screen = uiManager().getOpenedUI(below)) screen->setVisible(false);
    }
    openFrameEvent();
}

void LoadingUI::setTips(const std::string& text) { tipstxt->setString(text); }
void LoadingUI::updateVersion() { version->setString(versionText()); }

void LoadingUI::playDoors() {
    using namespace engine;
    audioEngineManager().playEffect(Sound::LOADING_DOOR);
    Size view = getContentSize();
    auto at = [view](float halves) { return Vec2{view.width / 2 * (1 + halves), view.height / 2}; };
    for (int i : {0, 1}) {
        const Door& leaf = LOADING_ANI_IMG_INFO[i];
        removeChildByName(leaf.name);
        // loaded at once, because the gate must hide what happens behind it
        Ref<engine::Texture> picture = textures().loadNow(leaf.path);
        Ref<Image> door = Image::createWithFile(leaf.name, leaf.path);
        Size size{float(picture->width()), float(picture->height())};
        float scale = std::max(view.width / 2 / size.width, (view.height + 2 * doorJolt) / size.height);
        door->setContentSize({size.width * scale, size.height * scale});
        door->setAnchorPoint(leaf.anPos.x, leaf.anPos.y);
        door->setPosition(at(LOADING_ANI_BG_POS2[i]));
        addChild(door, 2 - i);
        Call<void()> behind, opened;
        if (i == 1) {
            behind = [this] {
                std::exchange(callBack_, {})();
                uiManager().closeSilently(Screen::DupUI);
            };
            opened = [this] { uiManager().closeSilently(*this); };
        }
        door->runAction(sequence(moveTo(0.16f, at(LOADING_ANI_BG_POS1[i])), moveBy(0.04f, {0, doorJolt}),
                                 moveBy(0.08f, {0, -doorJolt}), delay(0.01f), call(behind), delay(0.5f),
                                 moveTo(0.5f, at(LOADING_ANI_BG_POS2[i])), call(opened)));
    }
}

void LoadingUI::start(Call<void()> finished) {
    callBack_ = std::move(finished);
    sceneResLoader().prepare();
    sceneResLoader().start([this] { finish(); }, [this](double part) { loaded_ = std::max(loaded_, part); });
}

// Fades out the background above the world, which is already open.
static void letFade(const std::string& file) {
    using namespace engine;
    Ref<Image> painting = createBackdrop("leaving", file);
    painting->runAction(sequence(fadeOut(fadeSeconds), removeSelf()));
    mainScene().uiEffectLayer().addChild(painting);
}

void LoadingUI::finish() {
    Ref<LoadingUI> self = this;
    guarded("after loading", [&] { std::exchange(callBack_, {})(); });
    if (dead()) return;
    letFade(paintingFile_);
    uiManager().closeSilently(*this);
}

void LoadingUI::onFrame(double seconds) {
    double crept = (1 - shown_) * std::min(1.0, creep * seconds);
    double pursued = (loaded_ - shown_) * std::min(1.0, pursuit * seconds);
    setProgress(shown_ + std::max(crept, pursued));
}

void LoadingUI::setProgress(double part) {
    shown_ = part;
    progress->setPercent(part * 100);
    Rect bar = progressbg->getBoundingBox();
    progresshead->setPosition(bar.x + bar.width * float(part), bar.y + bar.height / 2);
}

// After a return to the title or a kick, the load's callback mustn't run.
void LoadingUI::onHide() {
    callBack_ = {};
    sceneResLoader().onDisConnect();
    gameResLoader().clearSkeletonResList();
}
