// The signs of the font for numbers and buffs. It has the ten digits in several colours, and words for some kinds of
// hits; content/fonts/painted.fonts says what each sign shows.

#include "config/BuffRow.h"
#include "qkgame/view/flyText/FlyTexts.h"

namespace FlySigns {

// The place in a string is the digit that the sign stands for, so each string needs exactly ten
// signs.
constexpr const char *plain = "0123456789", *critical = "k#$%&l()*+", *pet = "<=>?@ABCDE", *magicWeapon = "abcdefghij",
                     *hurt = "FGHIJKLMNO";
constexpr const char *criticalWord = "!", *petWord = ";", *petCriticalWord = ";:", *magicWeaponWord = "`",
                     *dodgeWord = ",", *jumpDodgeWord = "-", *shieldWord = ".";
constexpr char gainsWord = '|', suffersWord = '}';
// One sign stands for a buff's whole name. Buffs that aren't listed here show no text.
constexpr std::pair<int, char> buffNames[] = {{1101, 'm'}, {1201, 'n'}, {1301, 'o'}, {2101, 'p'}, {2102, 'q'},
                                              {2103, 'r'}, {2104, 's'}, {2201, 't'}, {2202, 'u'}, {2203, 'v'},
                                              {2204, 'w'}, {2401, 'x'}, {2402, 'y'}, {2404, 'z'}, {4008, '{'}};

// Puts the number's signs after the word. A minus is left out, so -305 and 305 look the same: with
// "." and the magicWeapon digits both give ".daf".
static std::string write(std::string word, std::int64_t value, const char* digits) {
    for (char digit : std::to_string(value)) {
        if (digit != '-') word += digits[digit - '0'];
    }
    return word;
}

}

// Decides which numbers FlyTexts::add() counts against its limit for plain hits. Those of
// companions, criticals and hits on the main player don't count.
bool FlyNumber::isPlainHit() const {
    using namespace BattleDefine;
    bool plain = hurt.hurtType == BATTLE_HURT_TYPE_NORMAL || hurt.hurtType == BATTLE_HURT_TYPE_FIXED;
    return plain && kind == FlySource::Player && !onMainPlayer;
}

// FlyTexts uses the answer as the drawing order, so important numbers have order 1 and lie above
// the others at 0.
bool FlyNumber::isImportant() const {
    return onMainPlayer || (hurt.hurtType == BattleDefine::BATTLE_HURT_TYPE_CRIT && kind == FlySource::Player);
}

std::optional<std::string> FlyNumber::text() const {
    using namespace BattleDefine;
    using FlySigns::write;
    const BattleHurtType type = hurt.hurtType;
    const std::int64_t value = hurt.hurtValue;
    // Dodges are tested first, because they show a word whoever is hit, and no value.
    if (type == BATTLE_HURT_TYPE_DODGE) return FlySigns::dodgeWord;
    if (type == BATTLE_HURT_TYPE_JUMP_DODGE) return FlySigns::jumpDodgeWord;
    // A shield that absorbed nothing shows nothing.
    if (type == BATTLE_HURT_TYPE_SHIELD_ABSORB && value == 0) return {};
    if (type == BATTLE_HURT_TYPE_SHIELD_ABSORB) return write(FlySigns::shieldWord, value, FlySigns::magicWeapon);
    if (type == BATTLE_HURT_TYPE_CURE) return {};
    // From here on the target is not the main player: what he suffers has the hurt digits whatever
    // its source, even if it is critical.
    if (type == BATTLE_HURT_TYPE_BLOOD || onMainPlayer) return write("", value, FlySigns::hurt);

    bool critical = type == BATTLE_HURT_TYPE_CRIT;
    if (!critical && type != BATTLE_HURT_TYPE_NORMAL && type != BATTLE_HURT_TYPE_FIXED) return {};
    // The source picks the colour. Normal, fixed or critical damage from FlySource::NotSkill falls
    // to the default and shows nothing.
    switch (kind) {
    case FlySource::Player:
        return critical ? write(FlySigns::criticalWord, value, FlySigns::critical) : write("", value, FlySigns::plain);
    case FlySource::Pet: return write(critical ? FlySigns::petCriticalWord : FlySigns::petWord, value, FlySigns::pet);
    case FlySource::Fabao: return write(FlySigns::magicWeaponWord, value, FlySigns::magicWeapon);
    default: return {};
    }
}

std::optional<std::string> buffFlyText(int buffId) {
    const BuffRow* buff = conf::buff_data().find(buffId);
    for (auto [id, name] : FlySigns::buffNames) {
        // Two signs make the text: buff 1101 gives "|m" if its row has kind 0, and "}m" otherwise.
        // The row must exist as well as the name.
        if (buff && id == buffId)
            return std::string{buff->kind == 0 ? FlySigns::gainsWord : FlySigns::suffersWord, name};
    }
    return {};
}
