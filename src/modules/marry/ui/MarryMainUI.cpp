/*
 * Switches between the pages of the marriage window and marks the current step in the tabs.
 * build() binds and builds the pages in pages_, and updateSelect() shows one of them by name. A
 * page's listeners live in its shown scope, which ends on a switch and when the window hides.
 */
#include "modules/marry/ui/MarryMainUI.h"

#include "core/ui/Inks.h"
#include "core/utils/Lang.h"
#include "modules/marry/Marry.h"
#include "modules/master/Master.h"
#include "modules/settings/Settings.h"
#include "protocol/LoginProtocol.h"

static constexpr std::pair<const char*, int> marrySteps[] = {
    {"target", 120319}, {"wedding", 120316}, {"result", 120317}};

struct MarryStepTab : Bound {
    Child<DisplayObject> selected{this, "selected"};
    Child<Label> name{this, "name"};
};

void MarryMainUI::build() {
    for (auto [page, text] : marrySteps) rowOf<MarryStepTab>(*tabs->getChild(page)).name->setString(lang(text));
    for (auto& [name, page] : pages_) {
        page->bind(*getChild<Control>(name), name);
        page->build();
    }
}

void MarryMainUI::onShow(const std::string& page) {
    // A married player gets the result page whatever was asked for. An unknown name falls back to
    // "target", because updateSelect() uses at(), which throws for a missing key.
    if (Marry::hasMate()) updateSelect("result");
    else updateSelect(pages_.contains(page) ? page : "target");
}

void MarryMainUI::onHide() {
    for (auto& [name, page] : pages_) page->shown.end();
}

void MarryMainUI::updateSelect(const std::string& wanted) {
    for (auto& [name, page] : pages_) {
        // The wanted page is included: ending its scope first keeps a repeated selection from
        // registering its listeners twice.
        page->shown.end();
        page->node->setVisible(name == wanted);
    }
    pages_.at(wanted)->onShow();
    markStep(wanted);
}

void MarryMainUI::markStep(const std::string& current) {
    tabs->setVisible(current != "showUI");
    for (auto [page, text] : marrySteps) {
        MarryStepTab& tab = rowOf<MarryStepTab>(*tabs->getChild(page));
        tab.selected->setVisible(page == current);
        tab.name->setFontColor(ink::ofTab(page == current));
    }
}

// ---- shared by the pages

bool MarryPage::isMan() { return master().attributes().sex == SEX_MAN; }

void MarryPage::showOwnHead(Image& head) {
    head.setTexture(Settings::getAvatarTextureUrl(master().attributes().avatar, master().attributes().sex));
}

void MarryPage::showPartnerHead(Image& head, int avatar) {
    // MarryPartner holds no sex, so the partner's is taken as the opposite of the player's.
    head.setTexture(Settings::getAvatarTextureUrl(avatar, isMan() ? SEX_WOMAN : SEX_MAN));
}
