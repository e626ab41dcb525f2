/*
 * Keeps a row of numbered icons whose clicks all dispatch the same event, without the number. Each
 * change of the list ends in layOut(), which spaces the icons anew and adapts the row's size and
 * position.
 */
#include "modules/battleScene/entries/CenterFunIconsUI.h"

#include "core/base/Stage.h"

static constexpr float centreIconStep = 75, centreRowY = 150;

DisplayObject* CenterFunIconsUI::getIcon(int id) const {
    for (auto [known, icon] : icons_) {
        if (known == id) return icon;
    }
    return nullptr;
}

void CenterFunIconsUI::addIcon(int id, Ref<DisplayObject> icon) {
    if (getIcon(id)) return;
    icon->setName("icon" + std::to_string(id));
    icon->touchEnabled = true;
    bindClickEvent(*icon, [](const TouchRecord&) { eventBus().dispatch(Event::CenterFunIconClick{}); });
    icons_.emplace_back(id, addChild(icon).get());
    layOut();
}

void CenterFunIconsUI::removeIconByID(int id) {
    if (DisplayObject* icon = getIcon(id)) removeChild(*icon);
    // The list holds bare pointers, so the entry has to go before layOut() walks over them.
    std::erase_if(icons_, [id](const auto& listed) { return listed.first == id; });
    layOut();
}

void CenterFunIconsUI::clearIcons() {
    icons_.clear();
    removeAllChildren();
    layOut();
}

void CenterFunIconsUI::layOut() {
    float x = 0;
    for (auto [id, icon] : icons_) icon->setPositionX(x += centreIconStep);
    isClickThrough = true;
    // Three icons stand at 75, 150 and 225, which makes the row 300 wide.
    setContentSize({x + centreIconStep, centreIconStep});
    setPosition((stage().width() - x) / 2, centreRowY);
}
