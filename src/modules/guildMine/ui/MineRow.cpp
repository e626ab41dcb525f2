/*
 * Holds what the rows of the mining pages share: sliding in, ore and award pictures, vertical
 * names and the call for help.
 */
#include "modules/guildMine/ui/MineRow.h"

#include "core/Client.h"
#include "core/ui/Helpers.h"
#include "modules/settings/Settings.h"
#include "platform/base/Utf8.h"

FillOptions mineSlide(bool slides) {
    constexpr int comeIn = 5;
    if (!slides) return {.atOnce = comeIn, .jumpToTop = false};
    return {.atOnce = comeIn, .fade = 0.25f, .step = 0.1f, .slide = stage().width()};
}

std::string verticalText(const std::string& text) {
    std::string lines;
    // Counts characters, not bytes: a name of two Chinese characters takes six bytes but gives two
    // lines. The size of the first i characters is the byte offset at which the next one starts,
    // here 3 for i = 1.
    for (int i = 0; i < int(utf8::count(text)); ++i) {
        if (i > 0) lines += '\n';
        lines += utf8::left(text.substr(utf8::left(text, i).size()), 1);
    }
    return lines;
}

static void showIn(Control& place, const std::string& picture) { place.find<Image>("picture")->setTexture(picture); }

void showHead(Control& place, int avatar) { showIn(place, Settings::getSmallAvatarTextureUrl(avatar)); }

void callForHelp(std::int64_t produceTime) {
    constexpr int textTooSoon = 100253;
    // getReqAssistCd() returns a moment in server time, not a duration; at exactly that moment the
    // request is allowed again. The check is repeated here because disabled buttons call this too.
    bool mustWait = guildMineInfo().getReqAssistCd(produceTime) > gameClock().getServerTime().seconds;
    if (mustWait) refuse(textTooSoon);
    else network().sendMsg(CS_GET_ASSIST{produceTime});
}

void MineAwardCells::showCells(Control& row, const Awards& awards) {
    constexpr float iconScale = 0.77f;
    // The cells are kept so that flyAwards() can start from them later.
    cells_ = showIn(cellsOf(row, "grid"), awards, iconScale);
}

void MineAwardCells::flyAwards() const { flyToBag(cells_); }

void MineRow::showKind(const MiningRow& kind, const Awards& awards) {
    txtMineName->setString(kind.name);
    txtMineName->setFontColor(GuildMineDefine::colorOf(kind));
    showIn(*panIcon, "ui/guildMine/icon/" + kind.icon + ".png");
    showCells(*self, awards);
}
