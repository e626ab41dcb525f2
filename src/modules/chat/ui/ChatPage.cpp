/*
 * Opens a page within the scope that its listeners share, and offers small helpers for badges,
 * heads and marks beside names.
 */
#include "modules/chat/ui/ChatPage.h"

#include "core/net/WindowRequests.h"
#include "modules/settings/Settings.h"

void ChatPage::open() {
    OpeningWindow opening(shown_);
    show();
}

void showCountBadge(Control& badge, std::int64_t count) {
    badge.setVisible(count > 0);
    badge.noBoundingBox = true;
    badge.getChildByType<Label>("Label")->setString(count > 99 ? "99+" : std::to_string(count));
}

void changeHead(Image& picture, int headId, int sex) {
    picture.setTexture(Settings::getSmallAvatarTextureUrl(headId, sex));
}

void placeRightOf(DisplayObject& mark, Label& name, float gap) {
    // Width 0 lifts the fixed width, so the size below is that of the text. A name at 50 that is
    // 80 wide puts the mark at 140.
    name.setDimensions(0, name.getDimensions().height);
    mark.setPositionX(name.getPositionX() + name.getContentSize().width + gap);
}
