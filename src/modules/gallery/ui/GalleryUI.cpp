#include "modules/gallery/ui/GalleryUI.h"

#include "core/Client.h"

void GalleryUI::clicked(const std::string& what) { count->setString(what + " " + std::to_string(++clicks_)); }

void GalleryUI::build() {
    btnGold->onClick = [this] { clicked("强化"); };
    btnJade->onClick = [this] { commonUI().showCenterMsg("已确定"); };
    btnRed->onClick = [this] { hp->progressTo(0.5f, hp->getPercent() > 50 ? 25 : 100); };
    btnPlain->setState("disable");
    btnPlain->onDisableClick = [](Button&) { commonUI().showCenterMsg("该功能尚未开启"); };
    btnClose->onClick = [this] { closeUI(); };
    tabs->onChange = [this](RadioButton& tab) { clicked(tab.getName()); };
    hp->setPercent(75);
    mp->setPercent(45);
    clip->clipToBounds();
    using namespace engine;
    marquee->runAction(repeatForever(sequence(moveBy(3, {-120, 0}), moveBy(3, {120, 0}))));
}

void GalleryUI::onReady() { client().reach("gallery"); }
