/*
 * Draws the furnace's level and experience as a fire that climbs inside a clipped picture.
 * takeState() jumps to the values the server last sent. flareUp() starts a climb instead, in which
 * rise() moves step_ and value_ towards those values and goes through passLevel() at a full bar.
 * The shown values may thus lag behind meltingInfo, and isBehind() tells when they do. build() has
 * to come first, as showFire() uses fire_ and glow_ unchecked.
 */
#include "modules/equip/furnace/Furnace.h"

#include "config/EquipRow.h"
#include "core/Kept.h"
#include "core/base/Layer.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Messages.h"
#include "modules/equip/EquipInfo.h"

static constexpr int textFirstNumeral = 13044, textStage = 13043, textNewFurnaceLevel = 100194;
static constexpr double levelsPerSecond = 0.36;

static const SC_MELTING_INFO& furnaceInfo() { return kept<EquipInfo>().meltingInfo; }
// Null at the highest level. The row's upperlimit is the experience it takes to get from `step` to
// that row's level.
static const SmeltRow* furnaceLevelAfter(int step) { return conf::smelt().find(std::int64_t(step) + 1); }

// The tens digit is left out below 20: 15 gives {10, 5}, 20 gives {2, 10} and 35 gives {3, 10, 5}.
// Levels above 99 read as 99.
std::vector<int> getNumList(int level) {
    constexpr int ten = 10;
    level = std::clamp(level, 0, 99);
    if (level < ten) return {level};
    std::vector<int> numerals;
    if (level >= 2 * ten) numerals.push_back(level / ten);
    numerals.push_back(ten);
    if (level % ten != 0) numerals.push_back(level % ten);
    return numerals;
}

// Flames burn behind the furnace. Fire and glow inside it are clipped to its outline.
void Furnace::build() {
    constexpr int effectFire = 34036;
    constexpr Color embers{255, 110, 30, 130};
    Size size = sprBg->getContentSize();
    auto flames = createEffect(*sprBg->getParent(), effectFire, "flames", Loop::yes);
    flames->setZOrder(-2);
    flames->moveToCenter(0, 62);
    sprBg->clipToMask("forge.furnace");
    glow_ = sprBg->addChild(make<LayerColor>("glow", embers, size.width, size.height));
    fire_ = createEffect(*sprBg, effectFire, "fire", Loop::yes);
    fire_->setScale(1.8f, 1);
    power_ = createFightEffectWithAdjustCenter(*lblPowerCur, 0.8f);
}

// ---- its state

void Furnace::takeState() {
    step_ = furnaceInfo().step;
    value_ = double(furnaceInfo().value);
    isRising_ = false;
    power_.setString(furnaceInfo().power);
    showFire();
    showLevel();
}

void Furnace::flareUp() {
    constexpr int effectBurst = 34009;
    createAutoreleaseEffect(*moveTarget->getParent(), effectBurst);
    isRising_ = true;
}

// The level counts first, since the experience starts again at each level: level 1 with 90 is
// behind level 2 with 10.
bool Furnace::isBehind() const {
    const auto& real = furnaceInfo();
    return step_ < real.step || (step_ == real.step && value_ < double(real.value));
}

// The speed follows the level's own limit, so a full level takes 1 / 0.36, about 2.8 seconds,
// whether it needs 100 or 1000.
void Furnace::rise(double seconds) {
    if (!isRising_) return;
    const SmeltRow* next = furnaceLevelAfter(step_);
    if (!next) return takeState();
    if (!isBehind()) return;  // the server's new values are still on their way
    value_ += levelsPerSecond * seconds * double(next->upperlimit);
    // An overshoot on the server's own level ends the climb with the exact values. While the
    // server's level is higher, a full bar goes on to passLevel() instead.
    if (!isBehind()) return takeState();
    if (value_ >= double(next->upperlimit)) passLevel();
    showFire();
}

void Furnace::passLevel() {
    constexpr int effectNewLevel = 34093;
    // The reached level's row holds the limit that was just filled, so the rest carries over: 103
    // of 100 leaves 3. rise() has made sure that this row exists.
    const SmeltRow& reached = conf::smelt().at(++step_);
    value_ -= double(reached.upperlimit);
    power_.setString(reached.fight);
    showLevel();
    std::string numerals;
    for (int numeral : getNumList(step_)) numerals += lang(textFirstNumeral + numeral);
    showMsg(lang(textNewFurnaceLevel, numerals));
    createAutoreleaseEffect(*mid, effectNewLevel)->moveToCenter(0, 90);
    audioEngineManager().playEffect(Sound::ITEM_LEVEL_UP);
}

// ---- showing

void Furnace::showFire() {
    constexpr float flamesOverGlow = 28;
    const SmeltRow* next = furnaceLevelAfter(step_);
    // Without a next level the bar is full, which also keeps a zero limit out of the division.
    double ratio = next && next->upperlimit > 0 ? std::clamp(value_ / double(next->upperlimit), 0.0, 1.0) : 1;
    float height = sprBg->getContentSize().height, level = float(ratio) * height;
    // The glow is as high as the picture and sinks by the missing part: at a quarter of 200 its y
    // is 50 - 200 = -150.
    glow_->setPositionY(level - height);
    fire_->setPositionY(level + flamesOverGlow);
    lblPresent->setString(std::to_string(std::lround(ratio * 100)) + "%");
}

void Furnace::showLevel() {
    constexpr float lineHeight = 42;
    std::vector<std::string> signs;
    for (int numeral : getNumList(step_)) signs.push_back(lang(textFirstNumeral + numeral));
    signs.push_back(lang(textStage));
    sprStep->removeAllChildren();
    float y = float(signs.size() - 1) * lineHeight / 2;
    for (const std::string& sign : signs) {
        auto label =
            sprStep->add(Label::createWithText("sign" + std::to_string(sprStep->getChildrenCount() + 1), sign, 34));
        label->setFontName("ronglian02");
        label->setFontColor(Color::WHITE);
        label->setAnchorPoint(0.5f, 0.5f);
        label->moveToCenter(0, y);
        y -= lineHeight;
    }
    sprMaxSign->setVisible(!furnaceLevelAfter(step_));
    showAttributes();
}

void Furnace::showAttributes() {
    struct Row : Bound {
        Child<Control> all{this, "."};
        Child<Label> lblType{this, "lblType"}, lblValue{this, "lblValue"}, lblValueDt{this, "lblValueDt"};
        Child<DisplayObject> rise{this, "rise"};
    };
    constexpr std::size_t rows = 3;
    const SmeltRow* now = conf::smelt().find(step_);
    const SmeltRow* next = furnaceLevelAfter(step_);
    for (std::size_t i = 0; now && i < std::min(rows, now->attrib.size()); ++i) {
        Row& row = rowOf<Row>(*bottom->getChild("att" + std::to_string(i + 1)));
        // False at the highest level. Otherwise attribute i of both rows is compared, so the table
        // has to keep the same order in each.
        bool grows = next && i < next->attrib.size();
        row.lblType->setString(EquipDefine::attrName(now->attrib[i].type));
        row.lblValue->setString(now->attrib[i].value);
        row.rise->setVisible(grows);
        row.lblValueDt->setVisible(grows);
        if (grows) row.lblValueDt->setString(next->attrib[i].value - now->attrib[i].value);
        // Starts from home(), not from the current position, so that repeated calls don't add up.
        row.all->setPositionX(row.all->home().x + (grows ? 0 : row.all->getSkin()->width / 4));
    }
}
