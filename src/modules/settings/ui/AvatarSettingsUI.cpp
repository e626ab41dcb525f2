/*
 * Lets the player pick a picture from two lines and sends the choice to the server. Showing the
 * window starts from the present picture, a tap moves the mark through choose, which fills both
 * lines again, and confirm sends the result. Until then the choice lives in chosen_ alone.
 */
#include "modules/settings/ui/AvatarSettingsUI.h"

#include "config/SettingsRow.h"
#include "modules/master/Master.h"
#include "modules/master/Portrait.h"
#include "modules/settings/Settings.h"
#include "protocol/NoticeProtocol.h"
#include "protocol/PlayerProtocol.h"

struct AvatarCell : Bound {
    Child<Control> cell{this, "."}, picture{this, "picture"};
    Child<DisplayObject> select{this, "select"};
    int shownId = 0;
};

void AvatarSettingsUI::build() {
    constexpr int textChangeAvatar = 130720, textConfirm = 12468;
    title->setString(lang(textChangeAvatar));  // 更换头像
    ok->setString(lang(textConfirm));          // 确定
    ok->onClick = [this] { confirm(); };
    for (ListView* list : {line1.get(), line2.get()}) {
        list->setDirectionHorizontal();
        list->setBounceEnabled(false);
    }
}

void AvatarSettingsUI::onShow() { choose(master().attributes().avatar); }

void AvatarSettingsUI::choose(std::int64_t avatarId) {
    chosen_ = avatarId;
    showLine(*line1, 1);
    showLine(*line2, 2);
}

void AvatarSettingsUI::showLine(ListView& list, int line) {
    std::vector<int> ids;
    for (const AvatarRow& row : conf::avatar().rows()) {
        // The filter matches the server's check of sex and type, so a picture offered here is one
        // that the server takes.
        if (row.sex == master().attributes().sex && row.type == 0 && row.line == line) ids.push_back(row.id);
    }
    std::ranges::sort(ids);
    // Without a choice, the default picture is marked.
    const std::string chosen = Settings::getAvatarTextureUrl(chosen_, master().attributes().sex);
    fill(list, ids, [this, chosen](AvatarCell& row, int id, int) {
        // Each tap fills the lines again; a cell that keeps its id keeps its picture and changes
        // just the mark.
        if (row.shownId != id) {
            row.shownId = id;
            showPicture(*row.picture, Settings::getAvatarTextureUrl(id + Settings::roundAvatars));
        }
        row.select->setVisible(Settings::getAvatarTextureUrl(id) == chosen);
        onTap(*row.cell, [this, id] { choose(id); });
    }, {.jumpToTop = false});
}

void AvatarSettingsUI::confirm() {
    // An unchanged choice needs no request, so the window closes at once.
    if (chosen_ == master().attributes().avatar) return closeUI();
    // The callback names the screen and holds no pointer to this window.
    network().sendMsg(CS_UPDATE_AVATAR{int(chosen_)}, [] { uiManager().closeUI(Screen::AvatarSettingsUI); });
}
