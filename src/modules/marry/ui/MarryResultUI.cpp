/*
 * Shows the couple with portraits, names, wedding costumes, ring and marriage title. build()
 * creates the two figures, which onShow() dresses later. partner() supplies the other half of the
 * couple, and showTitle() runs again when the player's titles change.
 */
#include "modules/marry/ui/MarryResultUI.h"

#include "modules/marry/Marry.h"
#include "modules/marry/ui/MarryMainUI.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/title/Title.h"

void MarryResultUI::build() {
    ring->setIcon(MarryDefine::MARRY_WEDDING_RING_ID);
    ownFigure_ = ownPlace->add(createFigurePortrait());
    mateFigure_ = matePlace->add(createFigurePortrait());
    ownFigure_->moveToCenter();
    mateFigure_->moveToCenter();
}

void MarryResultUI::onShow() {
    ownName->setString(master().attributes().playerName);
    showOwnHead(*ownHead);

    MarryPartner mate = partner();
    mateName->setString(mate.name);
    showPartnerHead(*mateHead, mate.avatar);
    // With neither a mate nor a chosen partner the id is None, and the head set above stays
    // hidden.
    mateHead->setVisible(mate.id != PlayerId::None);

    showTitle();
    eventBus().listen<Event::PlayerTitleUpdate>(shown, [this](const auto&) { showTitle(); });
    ownFigure_->updateFigure(MarryDefine::dressOf(isMan()));
    mateFigure_->updateFigure(MarryDefine::dressOf(!isMan()));
}

MarryPartner MarryResultUI::partner() const {
    // Until the player's own data names a mate, the partner chosen in ChooseTargetUI is shown.
    if (!Marry::hasMate()) return window.target.getTarget();
    return {master().attributes().mateRoleId, master().attributes().mateName, master().state().mateAvatar};
}

void MarryResultUI::showTitle() {
    auto* found = findIf(master().state().titleList, MarryDefine::isMarryTitle);
    Title::showPicture(*title, found ? *found : 0);
}
