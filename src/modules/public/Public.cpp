/*
 * Turns the server's numbers into what the player reads: a return code into a message, an
 * attribute's number and raw value into a name and an amount. The meaning of the numbers comes
 * from retCodeOf() and attCnf(). The attribute functions get it through known(), which requires
 * that the attribute exists.
 */
#include "modules/public/Public.h"

#include "config/SkillRow.h"
#include "core/Client.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/utils/Lang.h"
#include "modules/public/PublicDefine.h"
#include "platform/base/Utf8.h"
#include "platform/engine/Fonts.h"

constexpr int textAllSkills = 93000;

static int retText(RetCode code) {
    switch (code) {
    case ITEM_NOT_ENOUGH: return 100422;
    case BAG_FULL: return 100423;
    case MAX_STRENGTH: return 100424;
    case ITEM_NOT_EXEIST: return 100425;
    case DRUG_BAG_FULL: return 100426;
    case STRENGTH_OK: return 100427;
    case STRENGTH_FAIL: return 100428;
    case GOLD_NOT_ENOUGH: return 100429;
    case BINDGOLD_NOT_ENOUGH: return 100430;
    case MAX_BUY: return 100431;
    case RET_UNKNOWN: break;
    }
    return 0;
}

void Public::retCode(int code) {
    // 0 stands for no text, so unknown codes stay silent.
    if (int text = retText(retCodeOf(code))) refuse(text);
}

bool Public::isShowableOrSay(std::string_view name) {
    constexpr int textCannotBeShown = 50172001;
    // Counts characters from 1, not bytes, and stops at the first that the font lacks. An empty
    // name passes.
    for (int place = 1; const std::string& character : utf8::split(name)) {
        if (!fonts().canShow(character)) {
            refuse(textCannotBeShown, place);
            return false;
        }
        ++place;
    }
    return true;
}

static AttCnf known(int id) {
    auto attribute = attCnf(id);
    require(bool(attribute), "no attribute " + std::to_string(id));
    return *attribute;
}

double Public::getAttValue(int id, std::int64_t raw) {
    // Indexed by AttUnitDefine, which starts at 1, so the first element only fills the place of 0.
    constexpr double parts[] = {1, 1, 100, 1000, 10000};
    return double(raw) / parts[known(id).unit];
}

std::string Public::getAttVal(int id, std::int64_t raw) {
    AttUnitDefine unit = known(id).unit;
    if (unit == numerial) return "+" + std::to_string(raw);
    // Brings the raw value to percent: 1234 ten-thousandths divided by 100 give "+12.34%".
    double percent = double(raw) / (unit == percentage ? 1 : unit == perthousand ? 10 : 100);
    return "+" + numberText(percent) + "%";
}

std::string Public::getAttName(int id, const std::vector<int>& skills) {
    int text = known(id).langId;
    if (text == 0) return "";
    if (skills.empty()) return lang(text);
    // One skill is named itself, several are summed up as all skills.
    if (skills.size() > 1) return lang(text, lang(textAllSkills));
    const SkillRow* skill = conf::skill().find(skills[0]);
    return lang(text, skill ? skill->name : std::string());
}
