/*
 * Draws the talent tree and lets the player select, upgrade and reset talents. build creates one
 * bead per row of the talent table; after that refreshTree recolours the beads, rebuilds the lines
 * and updates the points, using the grades in unionInfo().talentList. The upgrade and reset
 * buttons send requests, and the tree changes when the server's events come in. choose moves the
 * selection and showChosen describes it below; learnable_ and litLines_ remember the previous
 * state, so that a change can be told from what was so before.
 */
#include "modules/union/ui/UnionTalentUI.h"

#include "config/SystemParamRow.h"
#include "core/dialogs/TipsUI.h"
#include "core/frames/TabFrame.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Rt.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/public/Public.h"
#include "modules/union/UnionDefine.h"
#include "platform/engine/Action.h"

#include <fmt/format.h>

static constexpr float lineThickness = 10, growLineSeconds = 0.5f;
static constexpr int zLines = 2, zBeads = 10;
static constexpr int textFull = 134116;

int UnionTalentUI::gradeOf(int id) const { return valueIn(unionInfo().talentList, id); }

// Each grade counts as one point: talents at grades 3 and 2 make 5.
int UnionTalentUI::spent() const {
    int points = 0;
    for (auto [id, grade] : unionInfo().talentList) points += grade;
    return points;
}

// Needs enough points spent in the whole tree and every required talent at its grade; with no
// required talents all_of is true. For use_point 5 and a step of grade 3, 5 points spent are
// enough only if that step has reached 3. Points left and max_lv don't count here.
bool UnionTalentUI::canBeLearnt(const TalentRow& talent) const {
    auto isLearnt = [&](const RequiredTalent& step) { return gradeOf(step.id) >= step.grade; };
    return spent() >= talent.use_point && std::ranges::all_of(talent.front_id, isLearnt);
}

void UnionTalentUI::build() {
    constexpr int textPointsPerLevel = 133316, textLevelUp = 70144, textReset = 133315;
    talentView->setDirectionHorizontal();
    Tips->setString(lang(textPointsPerLevel, 1));
    btnUpgrade->setString(lang(textLevelUp));
    btnReset->setString(lang(textReset));
    btnUpgrade->onClick = [this] {
        // Keeps the selection where it is when the refresh after the upgrade comes in; otherwise
        // chooseFurthest would move it.
        isChosenByPlayer_ = true;
        if (chosen_ != 0) network().sendMsg(CS_TALENT_UPGRADE{chosen_});
    };
    btnReset->onClick = [this] { askToReset(); };
    Icon->onClick = [this] { moveToChosen(); };
    makeBeads();
}

void UnionTalentUI::onShow() {
    listen<Event::UnionTalentRefresh>([this](auto&) {
        // Drawn before isDrawn_ is set, so that the first answer shows earlier progress without
        // effects and later changes are animated.
        refreshTree();
        isDrawn_ = true;
        if (isChosenByPlayer_) showChosen();
        else chooseFurthest();
    });
    listen(&UnionTalentUI::onUpgrade);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        if (update.changed(&PlayerData::talent)) refreshPoints();
    });
    network().sendMsg(CS_TALENT_PANEL{});
    isChosenByPlayer_ = false;
    refreshTree();
    chooseFurthest();
}

// ---- the tree

// A talent takes its look and its y position from two of the layout's three models, or from the same one.
static const char* modelName(int place) { return place <= 0 ? "small" : place == 1 ? "big" : "special"; }

static std::string pictureOfTalent(const TalentRow& talent) {
    return fmt::format("ui/icon/talent/{}.png", talent.icon1);
}

void UnionTalentUI::makeBeads() {
    float column = models->getContentSize().width;
    int columns = 1;
    lines_ = create<Control>();
    lines_->setName("lines");
    talentView->inner().addChild(lines_, zLines);
    for (const TalentRow& talent : conf::talent_data().rows()) {
        auto& model = *models->find<Control>(modelName(talent.best));
        // position_location counts from 1, modelName from 0: 1 takes its height from small, 2 from
        // big and 3 from special, whatever model gave the look.
        auto& slot = *models->find<Control>(modelName(talent.position_location - 1));
        Ref<Control> bead = create<Button>(model.getSkin());
        talentView->inner().addChild(bead, zBeads);
        bead->setName("talent" + std::to_string(talent.id));
        bead->setAnchorPoint(0.5f, 0.5f);
        // The middle of the talent's column: with columns 200 wide, layer 1 lies at x 100 and
        // layer 3 at 500.
        bead->setPosition({column * (float(talent.position_layer) - 0.5f), slot.getBoundingBox().centre().y});
        auto& icon = *bead->find<Control>("Icon");
        icon.add(Image::createWithFile("picture", pictureOfTalent(talent)))->setContentSize(icon.getContentSize());
        onTap(*bead, [this, id = talent.id] {
            isChosenByPlayer_ = true;
            choose(id);
        });
        beads_[talent.id] = bead;
        columns = std::max(columns, talent.position_layer);
    }
    talentView->setInnerContentSize({column * float(columns), talentView->getContentSize().height});
}

void UnionTalentUI::refreshTree() {
    for (const TalentRow& talent : conf::talent_data().rows()) {
        Control& bead = *beads_.at(talent.id);
        // wasLearnable has to be read before learnable_ is updated below. Talents that are no
        // longer learnable are erased from it, so the effect can play again after a reset.
        bool isLearnable = canBeLearnt(talent), wasLearnable = learnable_.contains(talent.id);
        bead.find<Label>("level")->setString(fmt::format("{}/{}", gradeOf(talent.id), talent.max_lv));
        for (const char* part : {"iconBgCommon", "Icon", "level", "levelBg"})
            bead.find(part)->shader(isLearnable ? "" : Shader::SHADER_TYPE_GRAY);
        if (isLearnable && !wasLearnable && isDrawn_) createAutoreleaseEffect(bead, effects::awakened, "awakens");
        if (isLearnable) learnable_.insert(talent.id);
        else learnable_.erase(talent.id);
    }
    drawLines();
    refreshPoints();
}

void UnionTalentUI::drawLines() {
    // The images are made anew each time; litLines_ outlives them and tells which lines were lit
    // already.
    lines_->removeAllChildren();
    for (const TalentRow& talent : conf::talent_data().rows()) {
        for (const RequiredTalent& step : talent.front_id) drawLine(talent, step);
    }
}

void UnionTalentUI::drawLine(const TalentRow& talent, const RequiredTalent& step) {
    if (!beads_.contains(step.id)) return;
    std::pair line{step.id, talent.id};
    // Depends on the required grade alone, so a line can be lit while its talent is still grey for
    // want of spent points.
    bool isLit = gradeOf(step.id) >= step.grade, wasLit = litLines_.contains(line);
    Vec2 from = beads_.at(step.id)->getPosition(), way = beads_.at(talent.id)->getPosition() - from;
    Ref<Image> drawn = lines_->add(Image::createWithFrame(fmt::format("line{}to{}", step.id, talent.id),
                                                          isLit ? "union.line" : "union.line.dark"));
    // The image starts at the required talent, is as long as the way and is turned about its left
    // end: a way of {30, 40} gives length 50, one of {100, 100} a rotation of -45 degrees.
    drawn->setContentSize({way.length(), lineThickness});
    drawn->setAnchorPoint({0, 0.5f});
    drawn->setPosition(from);
    drawn->setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
    if (isLit && !wasLit && isDrawn_) {
        drawn->setScaleX(0.01f);
        drawn->runAction(engine::scaleTo(growLineSeconds, 1));
    }
    if (isLit) litLines_.insert(line);
    else litLines_.erase(line);
}

void UnionTalentUI::refreshPoints() {
    constexpr int textSpent = 134098, textHasPoints = 134096, textHasNone = 134097;
    std::int64_t left = master().attributes().talent;
    rest->setString(lang(textSpent, spent()));
    cost->setString(richLang(left > 0 ? textHasPoints : textHasNone, left, 1));
    // Sent for new grades as well as for changed points, as both end up here, so that the frame's
    // red dot can follow.
    eventBus().dispatch(Event::UpdateFrameSmallRedDot{});
}

// ---- the selected talent

void UnionTalentUI::choose(int id) {
    using namespace engine;
    // The old bead may be stopped in the middle of its pulse, so its scale is put back to 1.
    // Choosing the same bead again also passes here and doesn't get a second pulse.
    if (chosen_ != 0) {
        Control& before = *beads_.at(chosen_);
        before.find("select")->setVisible(false);
        before.stopAllActions();
        before.setScale(1);
    }
    chosen_ = id;
    Control& bead = *beads_.at(id);
    bead.find("select")->setVisible(true);
    bead.runAction(repeatForever(sequence(scaleTo(1, 1.1f), scaleTo(1, 1))));
    showChosen();
}

void UnionTalentUI::chooseFurthest() {
    const TalentRow* furthest = nullptr;
    // Pairs compare by layer first and then by best: {4, 0} beats {3, 2}. Of equals the first in
    // the table stays, and talents already learnt take part too.
    auto rank = [](const TalentRow& talent) { return std::pair(talent.position_layer, talent.best); };
    for (const TalentRow& talent : conf::talent_data().rows()) {
        if (canBeLearnt(talent) && (!furthest || rank(talent) > rank(*furthest))) furthest = &talent;
    }
    state1->setVisible(furthest);
    state2->setVisible(false);
    if (!furthest) return;
    choose(furthest->id);
    moveToChosen();
}

void UnionTalentUI::moveToChosen() {
    constexpr float fromTheLeft = 50;
    // Puts the bead 50 from the left edge: one at x 450 moves the inner part to -400.
    if (chosen_ != 0) talentView->setInnerPositionX(fromTheLeft - beads_.at(chosen_)->getPositionX(), Motion::animated);
}

static std::string bonusOf(const TalentRow& talent, int grade) {
    constexpr Color green{114, 255, 76};
    if (talent.attrs.empty()) return richLang(talent.des);
    // Only the first attribute is shown. A value of 20 at grade 3 gives 60.
    const EquipAttrib& attribute = talent.attrs[0];
    return richLang(talent.des) + rt::color(green, " " + Public::getAttVal(attribute.type, attribute.value * grade));
}

void UnionTalentUI::showChosen() {
    constexpr int textNoneBefore = 134123, textLearnt = 134106, textNotLearnt = 134107, textSpentEnough = 134108,
                  textSpendMore = 134109;
    const TalentRow& talent = conf::talent_data().at(chosen_);
    int grade = gradeOf(chosen_);
    picture->removeAllChildren();
    picture->add(Image::createWithFile("picture", pictureOfTalent(talent)))->setContentSize(picture->getContentSize());
    level->setString(fmt::format("{}/{}", grade, talent.max_lv));
    state1->setVisible(canBeLearnt(talent));
    state2->setVisible(!canBeLearnt(talent));
    skillName->setString(lang(talent.name));
    attBefore->setString(bonusOf(talent, grade));
    attAfter->setString(grade == talent.max_lv ? richLang(textFull) : bonusOf(talent, grade + 1));

    att->setString(bonusOf(talent, 1));
    std::string conditions;
    if (talent.front_id.empty()) conditions = richLang(textNoneBefore);
    for (const RequiredTalent& step : talent.front_id) {
        // Uses find and not at, so that a required talent missing from the table merely gets an
        // empty name.
        const TalentRow* before = conf::talent_data().find(step.id);
        int text = gradeOf(step.id) >= step.grade ? textLearnt : textNotLearnt;
        conditions += richLang(text, before ? lang(before->name) : "", step.grade) + " ";
    }
    condition1->setString(conditions);
    condition2->setString(
        richLang(spent() >= talent.use_point ? textSpentEnough : textSpendMore, spent(), talent.use_point));
}

void UnionTalentUI::onUpgrade(const Event::UnionTalentUpgrade& answer) {
    using namespace engine;
    if (answer.code == SC_TALENT_UPGRADE::learnt) {
        refreshTree();
        if (beads_.contains(answer.id)) choose(answer.id);
        createAutoreleaseEffect(*this, effects::levelUp, "levelUp");
    }
    // Past this line it is the refusal for a missing required talent: each one of the chosen
    // talent that falls short swells and shrinks within half a second.
    if (answer.code != SC_TALENT_UPGRADE::lacksOneBefore || chosen_ == 0) return;
    for (const RequiredTalent& step : conf::talent_data().at(chosen_).front_id) {
        if (gradeOf(step.id) < step.grade && beads_.contains(step.id))
            beads_.at(step.id)->runAction(sequence(scaleTo(0.25f, 1.2f), scaleTo(0.25f, 1)));
    }
}

void UnionTalentUI::askToReset() {
    constexpr int textNothingSpent = 134121, textAsk = 134120, textNeedsGold = 89343, textAsked = 134122;
    constexpr double nextQuestionAfter = 0.1;
    int price = conf::systemParam(TalentRow::paramResetPrice);
    if (spent() == 0) return refuse(textNothingSpent);
    auto reset = [this, price] {
        // Gold is compared on confirming, not on asking, as it may change while the question is
        // open.
        if (master().attributes().gold >= price)
            return void(network().sendMsg(CS_TALENT_RESET{}, [] { say(textAsked); }));
        after(nextQuestionAfter, [this, price] {
            showTips(scope(), {.text = lang(textNeedsGold, price), .validWhileSame = [price] {
                return master().attributes().gold >= price;
            }, .confirm = [] { master().openRechargeUI(); }, .yes = lang(texts::yes), .no = lang(texts::no)});
        });
    };
    showTips(scope(), {.text = lang(textAsk, price), .validWhileSame = [this] {
        return spent();
    }, .confirm = reset, .yes = lang(texts::ok), .no = lang(texts::no)});
}
