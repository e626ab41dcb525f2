/*
 * Fills two equal halves, each with a title, a scrolling text and a check box, and ties the
 * confirm button to both boxes. Any change of a box runs refreshButton() again, which decides anew
 * from both. Confirming stores the consent, closes the screen and then hands control to the
 * callback given when the screen was opened.
 */
#include "modules/userProtocol/ui/UserProtocolUI.h"

#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/ScrollView.h"
#include "modules/userProtocol/UserProtocol.h"

// Texts with sample terms: each edition of the client brings its own.
static constexpr int UseProtocal = 50168001, PersonProtocol = 50168002;
static constexpr int textAgreeToBoth = 50168003;

struct UserProtocolUI::Side : Bound {
    Child<Label> title{this, "title"}, content{this, "protocol/inner/content"};
    Child<ScrollView> protocol{this, "protocol"};
    Child<CheckBox> agree{this, "agree"};
};

void UserProtocolUI::build() {
    constexpr int textUserAgreement = 132300, textAgree = 132304;
    title->setString(lang(textUserAgreement));  // 用户协议
    btnSure->setString(lang(textAgree));        // 同意并继续
    showText(rowOf<Side>(*left), 132301, UseProtocal);
    showText(rowOf<Side>(*right), 132302, PersonProtocol);
    btnSure->onClick = [this] { confirm(); };
    // Sets the button's first state, before any box has changed.
    refreshButton();
}

// Keeps the background of the update screen, which has just closed.
void UserProtocolUI::initLayout() {
    Panel::initLayout();
    const char* painting = "ui/login/LoadingUIBg4.jpg";
    // Loaded at once and held here, because the scale below needs the real size of the painting.
    Ref<engine::Texture> atOnce = textures().loadNow(painting);
    Ref<Image> picture = Image::createWithFile("bg", painting);
    Size room = getContentSize(), painted = picture->getContentSize();
    picture->setAnchorPoint(0.5f, 0.5f);
    // The larger ratio makes the painting cover the whole room. With a room of 1280x720 and a
    // painting of 1000x500 the ratios are 1.28 and 1.44; 1.44 gives 1440x720, and the sides stick
    // out.
    picture->setScale(std::max(room.width / painted.width, room.height / painted.height));
    picture->setPosition(room.width / 2, room.height / 2);
    addChild(picture, -30);
}

void UserProtocolUI::showText(Side& side, int title, int text) {
    constexpr int textHaveRead = 132303;
    side.title->setString(lang(title));
    side.agree->label()->setString(lang(textHaveRead));  // 我已阅读并同意
    side.agree->onChange = [this](bool) { refreshButton(); };

    Size room = side.protocol->getContentSize();
    // Fixes the width so that the text wraps; the height of 0 leaves it free to grow, and it is
    // measured below.
    side.content->setDimensions(room.width, 0);
    side.content->setString(lang(text));
    // At least as high as the view, so that a short text starts at the top: in a view of 300, a
    // text of 120 gets an inner height of 300 and one of 900 gets 900.
    float height = std::max(room.height, side.content->getContentSize().height);
    side.protocol->setInnerContentSize({room.width, height});
    side.content->setAnchorPoint(0, 1);
    side.content->setPosition(0, height);
    side.protocol->jumpToTop();
}

void UserProtocolUI::refreshButton() {
    if (rowOf<Side>(*left).agree->getSelected() && rowOf<Side>(*right).agree->getSelected()) enable(*btnSure);
    else disable(*btnSure, [] { refuse(textAgreeToBoth); });
}

void UserProtocolUI::confirm() {
    // Moved into a local first, so that the call after closeUI() doesn't depend on the panel's
    // members.
    Call<void()> goOn = std::exchange(finishCallback_, {});
    UserProtocol::agreeProtocol();
    closeUI();
    goOn();
}
