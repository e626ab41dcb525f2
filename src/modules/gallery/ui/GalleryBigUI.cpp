/*
 * Builds the gallery's progress page and tells four frames which pages they hold. Three frames
 * answer with a list of tabs and one with a single page, and these answers are plain data in which
 * a PageKind stands for the page to be made. The progress page keeps one percentage: both buttons
 * and onShow go through change, which limits it and sends it to the bars. The rest of the page is
 * set up in build and needs no later call: two clipped pictures in endless motion and a row of
 * shader samples.
 */
#include "modules/gallery/ui/GalleryBigUI.h"

#include "core/base/Shader.h"
#include "modules/gallery/ui/GalleryCellsPage.h"
#include "modules/gallery/ui/GalleryFightPage.h"
#include "modules/gallery/ui/GalleryFigurePage.h"
#include "modules/gallery/ui/GalleryListsUI.h"

// The cell must be a Control that holds a Label called "name": the cast is unchecked and the
// result of find is dereferenced at once.
static Label& nameIn(DisplayObject& cell) { return *static_cast<Control&>(cell).find<Label>("name"); }

void GalleryBarPage::build() {
    btnLess->onClick = [this] { change(-20); };
    btnMore->onClick = [this] { change(20); };

    clip->clipToBounds();
    mask->clipToMask("ui/gallery/star.png");
    for (Control* frame : {clip.get(), mask.get()}) {
        // Both frames get the same picture with the same motion, so the only difference to be seen
        // is the shape that cuts it.
        auto picture = Image::createWithFrame("picture", "icon.hero");
        picture->setAnchorPoint(0.5f, 0.5f);
        picture->setScale(4);
        frame->addChild(picture);
        picture->moveToCenter();
        using namespace engine;
        // The steps add up to zero (60 - 120 + 60), so the picture swings between 60 right and 60
        // left of the middle without drifting. Each step covers 30 per unit of time, which keeps
        // the speed even.
        picture->runAction(repeatForever(sequence(moveBy(2, {60, 0}), moveBy(4, {-120, 0}), moveBy(2, {60, 0}))));
    }

    using namespace Shader;
    // The order here is the order of the cells: the twelve entries go to shade1 up to shade12, so
    // a new look also needs a new cell in the skin.
    static constexpr std::pair<const char*, const char*> looks[] = {{"", "原色"},
                                                                    {SHADER_TYPE_GRAY, "灰"},
                                                                    {SHADER_TYPE_FROZEN, "冰冻"},
                                                                    {SHADER_TYPE_ICE, "寒冰"},
                                                                    {SHADER_TYPE_POISON, "中毒"},
                                                                    {SHADER_TYPE_STONE, "石化"},
                                                                    {SHADER_TYPE_BANISH, "放逐"},
                                                                    {SHADER_TYPE_RELIEF, "浮雕"},
                                                                    {SHADER_TYPE_NEGATIVE, "反相"},
                                                                    {SHADER_TYPE_BLACKWHITE, "黑白"},
                                                                    {SHADER_TYPE_HIGHLIGHT, "高亮"},
                                                                    {SHADER_TYPE_RED, "受击"}};
    for (int i = 0; auto [program, name] : looks) {
        auto shade = shades->getChild<Control>("shade" + std::to_string(++i));
        nameIn(*shade).setString(name);
        nameIn(*shade).setHAlign();
        // The same threshold is handed over with each program, so the table needs no column for
        // parameters.
        shade->find<PictureBase>("picture")->shader(program, {{"u_threshold", {0.4f}}});
    }
}

void GalleryBarPage::change(double by) {
    // Clamping the stored value, not just the shown one, makes a step back count at once: from 65
    // two steps up give 85 and then 100, and one step down gives 80, not 85.
    percent_ = std::clamp(percent_ + by, 0.0, 100.0);
    for (auto* bar : {dial.get(), health.get(), anger.get(), energy.get()}) bar->progressTo(0.4f, percent_);
}

std::vector<TabCnf> GalleryWindowUI::getTabList() {
    return {{.pageName = "list", .tabName = "列表", .page = galleryAwardPage(), .showRedDot = [] { return true; }},
            {.pageName = "text", .tabName = "文字", .page = galleryChatPage()}};
}

std::vector<TabCnf> GalleryBigUI::getTabList() {
    return {
        {.pageName = "turn", .tabName = "翻页", .page = galleryPagerPage(), .bg = "ui/qk/qkjpg/qk.jpg.map02.jpg"},
        {.pageName = "bar",
         .tabName = "进度",
         .page = pageKind<GalleryBarPage>("gallery/GalleryBarPageSkin"),
         .bg = "ui/qk/qkjpg/qk.jpg.forge01.jpg"},
        {.pageName = "figure", .tabName = "人物", .page = pageKind<GalleryFigurePage>("gallery/GalleryFigurePageSkin")},
        {.pageName = "fight", .tabName = "演武", .page = pageKind<GalleryFightPage>("gallery/GalleryFightPageSkin")}};
}

WindowData GallerySingleUI::getWindowData() {
    return {.page = pageKind<GalleryCellsPage>("gallery/GalleryCellsPageSkin"),
            .name = "物品格",
            .coinList = {"gold", "honor"},
            .bg = {}};
}

// The same two pages as in GalleryWindowUI, but here the second tab carries the red mark.
std::vector<TabInfo> GalleryWeekUI::getTabInfos() {
    return {{.key = "list", .name = "列表", .page = galleryAwardPage()},
            {.key = "text", .name = "文字", .page = galleryChatPage(), .isRed = [] { return true; }}};
}
