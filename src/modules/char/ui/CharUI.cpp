/*
 * Runs the character window: its tabs, their red dots and the figure that several pages share. The
 * figure is made when the first page that needs it is shown, then hidden or shown again as pages
 * change. Pages reach it through previewBeside() rather than owning it.
 */
#include "modules/char/ui/CharUI.h"

#include "modules/achieve/Achieve.h"
#include "modules/char/CharDefine.h"
#include "modules/dress/Dress.h"
#include "modules/dress/DressInfo.h"
#include "modules/heroSkill/HeroSkill.h"
#include "modules/master/Bag.h"

// One below the pages, so that the figure lies behind their controls.
static constexpr int SHAPE_VIEW_ZORDER = FrameBigTabUI::CHILD_ZORDER - 1;

void CharUI::onShow(const std::string& pageName, std::optional<int> chosen) {
    TabFrame::onShow(pageName, chosen ? std::any(*chosen) : std::any());
}

std::vector<TabCnf> CharUI::getTabList() { return CharDefine::tabs(); }

CharShapePreviewUI& CharUI::previewBeside(const Panel& page) {
    // The page must be a direct child of a CharUI, or the cast throws. The preview must exist
    // already, as the pointer isn't checked.
    return *dynamic_cast<CharUI&>(*page.getParent()).getShapePreviewUI();
}

void CharUI::setPageVisible(int index, bool visible, const std::any& argument) {
    bool showsFigure = visible && tab(index).pageName != "skill";
    if (showsFigure && !shapePreview_) {
        Ref<CharShapePreviewUI> preview = create<CharShapePreviewUI>(loadLayout("ui/char/CharShapePerviewUISkin"));
        preview->setName("preview");
        addChild(preview, SHAPE_VIEW_ZORDER);
        // A weak reference: the window's child list keeps the preview alive.
        shapePreview_ = preview;
    }
    if (shapePreview_) {
        shapePreview_->setVisible(showsFigure);
        // Each change of page takes the title away, and the title page sets its own again.
        shapePreview_->refreshTitle(0);
        shapePreview_->makeRoomForDetails(tab(index).pageName != "char");
    }
    // Comes after the preview was made and reset, since a page may draw on it as soon as it is
    // shown. A later reset would wipe the title that the page had just set.
    FrameBigTabUI::setPageVisible(index, visible, argument);
    if (Panel* shown = page()) shown->isClickThrough = true;
}

void CharUI::addEvents() {
    listen<Event::UpdateSkillRed, Event::AchieveDataChange, Event::RefreshDressRedPoint>(&CharUI::showRedDots);
    listen<Event::BagRefresh, Event::DressRefresh>(&CharUI::showRedDots);
}

void CharUI::refreshView() {
    FrameBigTabUI::refreshView();
    showRedDots();
}

void CharUI::showRedDots() {
    setRedPointByPageName("char", AchieveInterface::checkRedDot());
    setRedPointByPageName("skill", HeroSkill::getIsCanLevelSkill().has_value());
    setRedPointByPageName("dress", dressInfo().checkDressRedDot());
}
