#include "qkgame/view/render/NamePlates.h"

#include "core/base/Stage.h"
#include "qkgame/view/render/parts/TitleRo.h"

static constexpr float placingSeconds = 0.12f;
static constexpr float highestRaise = 46, highestOfTarget = 130;  // pixels
static constexpr float raiseSpeed = 8;                            // share of the remaining way, per second
static constexpr float allowedOverlap = 4;  // pixels by which two boxes may overlap: letters don't fill them
static constexpr float paleOpacity = 0.45f, opacitySpeed = 4;  // of other names in a boss fight
static constexpr float keepsItsPlace = 60;  // pixels: a name that shows counts as this much nearer than a hidden one

static constexpr Rect bodyOfMainPlayer{-25, 0, 50, 130};  // no name is raised onto the main player's body

static Rect movedBy(const Rect& box, Vec2 by) { return {box.x + by.x, box.y + by.y, box.width, box.height}; }

NamePlate::Priority NamePlate::priority(const engine::Node* chosen) const {
    if (owner_.isMainPlayerType()) return Priority::mainPlayer;
    bool isCompanion = title_->isOfCompanion();
    if (chosen == &figure_ && !isCompanion) return Priority::target;
    if (title_->isSpeaking()) return Priority::speaker;
    if (isCompanion) return Priority::other;
    if (owner_.isNpcType()) return Priority::npcs;
    return owner_.isPlayerType() ? Priority::player : Priority::enemy;
}

bool NamePlate::isOfKilledEnemy() const {
    const HpBarRo* bar = title_->getHpBar();
    return !owner_.isPlayerType() && bar && bar->getContentHeight() > 0 && bar->getPercentage() == 0;
}

bool NamePlate::isOfAThing() const {
    bool isSomebody = owner_.isPlayerType() || owner_.isNpcType() || owner_.isOtherType() || title_->isOfCompanion();
    return !isSomebody && title_->hasName() && !(owner_.isMonsterType() && title_->getHpBar());
}

void NamePlate::setTitle(TitleRo* title) {
    title_ = title;
    if (title_) title_->hideRows();
}

// The name hides and fades with its figure, but stays readable when the figure is half transparent behind a house.
void NamePlate::follow(float seconds) {
    setVisible(figure_.isVisible());
    opacityFactor_ += (opacityFactorGoal_ - opacityFactor_) * std::min(1.0f, opacitySpeed * seconds);
    setOpacity(int(float(std::min(255, figure_.getOpacity() * 2)) * opacityFactor_));
    if (std::abs(raiseTo_ - raise_) > 0.5f) {
        raise_ += (raiseTo_ - raise_) * std::min(1.0f, raiseSpeed * seconds);
        moved();
    }
    if (title_) title_->fadeRows(seconds);
}

NamePlates::NamePlates(const engine::Node* (*chosenFigure)()) : chosenFigure_(chosenFigure) {
    constexpr std::size_t crowdSize = 256;  // reserved, so that a new crowd allocates nothing
    covered_.reserve(crowdSize);
    taken_.reserve(2 * crowdSize);
    waiting_.reserve(crowdSize);
    things_.reserve(crowdSize);
    setUpdating(true);
}

void NamePlates::update(float seconds) {
    for (const Ref<engine::Node>& node : nodes()) static_cast<NamePlate&>(*node).follow(seconds);
    sincePlaced_ += seconds;
    if (sincePlaced_ < placingSeconds) return;
    sincePlaced_ = 0;
    place();
}

void NamePlates::place() {
    const Transform fromWindow = toWorld().inverse();
    const Vec2 lower = fromWindow({0, 0}), upper = fromWindow({stage().width(), stage().height()});
    const Vec2 middle = (lower + upper) / 2;
    taken_.clear();
    chosen_ = chosenFigure_();
    for (const Rect& panel : covered_) {
        Vec2 from = fromWindow({panel.minX(), panel.minY()}), to = fromWindow({panel.maxX(), panel.maxY()});
        taken_.push_back(Rect::between(from.x, from.y, to.x, to.y));
    }

    waiting_.clear();
    for (const Ref<engine::Node>& node : nodes()) {
        auto& plate = static_cast<NamePlate&>(*node);
        Vec2 at = plate.getPosition();
        bool isInView = at.x > lower.x && at.x < upper.x && at.y > lower.y - 200 && at.y < upper.y;
        if (!plate.isVisible() || !isInView) continue;
        if (!plate.title_) {
            for (const Ref<engine::Node>& sign : plate.nodes()) taken_.push_back(movedBy(sign->getBoundingBox(), at));
            continue;
        }
        if (plate.isOfKilledEnemy()) {
            plate.title_->setShownRows(TitleRo::Rows::none);
            continue;
        }
        float order = float(plate.priority(chosen_)) * 10000 + (at - middle).length();
        if (plate.title_->shownRows() == TitleRo::Rows::none) order += keepsItsPlace;
        waiting_.push_back({&plate, order});
    }
    keepBossClear();
    things_.clear();
    std::ranges::sort(waiting_, {}, &Waiting::order);
    for (const Waiting& waiting : waiting_) {
        NamePlate& plate = *waiting.plate;
        bool isThing = plate.isOfAThing(), speaks = plate.title_->isSpeaking();
        if (speaks) plate.raiseTo_ = 0;
        if ((isThing && isNamedByNeighbour(plate)) || !findPlace(plate))
            plate.title_->setShownRows(TitleRo::Rows::none);
        else if (isThing) things_.push_back(&plate);
        // Speech is drawn in front of all names, also the player's own and his target's.
        int order = speaks ? 1 : 0;
        if (plate.getZOrder() != order) plate.setZOrder(order);
        if (!speaks) continue;
        // Speech always shows, so no panel may cover it, and no other name may take its place.
        Rect speech = plate.title_->boxOf(TitleRo::Rows::name);
        plate.raiseTo_ += wayOutOfPanels(movedBy(speech, plate.getPosition() + Vec2{0, plate.raiseTo_}));
        taken_.push_back(movedBy(speech, plate.getPosition() + Vec2{0, plate.raiseTo_}));
    }
}

// How far up or down the box must move so that no panel of the main screen covers it. 0: that would be too far.
float NamePlates::wayOutOfPanels(const Rect& box) const {
    constexpr float farthest = 100;
    const std::span panels = std::span(taken_).first(covered_.size());
    auto isFree = [&](float way) {
        return std::ranges::all_of(
            panels, [&](const Rect& panel) { return panel.intersection(movedBy(box, {0, way})).empty(); });
    };
    if (isFree(0)) return 0;
    float nearest = farthest;
    for (const Rect& panel : panels) {
        for (float way : {panel.maxY() - box.minY(), panel.minY() - box.maxY()}) {
            if (std::abs(way) < std::abs(nearest) && isFree(way)) nearest = way;
        }
    }
    return nearest == farthest ? 0 : nearest;
}

void NamePlates::keepBossClear() {
    isBossFight_ = false;
    for (const Waiting& waiting : waiting_) {
        const NamePlate& plate = *waiting.plate;
        if (!plate.owner_.isBossType() || plate.priority(chosen_) != NamePlate::Priority::target) continue;
        isBossFight_ = true;
        taken_.push_back(movedBy(plate.owner_.getLocalBoundingBox(), plate.getPosition()));
    }
}

bool NamePlates::isNamedByNeighbour(const NamePlate& plate) const {
    constexpr float near = 260;
    return std::ranges::any_of(things_, [&plate](const NamePlate* other) {
        return (other->getPosition() - plate.getPosition()).length() < near &&
               other->title_->getNameLabel().getString() == plate.title_->getNameLabel().getString();
    });
}

bool NamePlates::findPlace(NamePlate& plate) {
    using Rows = TitleRo::Rows;
    TitleRo& title = *plate.title_;
    const Vec2 feet = plate.getPosition();
    const NamePlate::Priority priority = plate.priority(chosen_);
    if (priority == NamePlate::Priority::mainPlayer) {  // always shows in its usual place
        mainPlayer_ = movedBy(bodyOfMainPlayer, feet);
        Rows rows = isBossFight_ ? Rows::name : Rows::all;
        taken_.push_back(movedBy(title.boxOf(rows), feet));
        title.setShownRows(rows);
        return true;
    }
    const bool isTarget = priority == NamePlate::Priority::target;
    const bool isPale = isBossFight_ && priority >= NamePlate::Priority::player;
    plate.opacityFactorGoal_ = isPale ? paleOpacity : 1;
    for (Rows rows : {Rows::all, Rows::name, Rows::bar}) {
        if (isPale && rows == Rows::all) continue;
        if (rows == Rows::bar && plate.isOfAThing()) continue;  // a thing's bar means nothing without its name
        Rect box = movedBy(title.boxOf(rows), feet);
        if (box.empty()) continue;
        float raise = 0;
        bool isFree = !isTaken(box, &raise);
        // The target stands close to the player: its name may rise above all that is over his head.
        float highest = isTarget && rows == Rows::name ? highestOfTarget : highestRaise;
        if (!isFree && raise > 0 && raise <= highest && rows != Rows::bar) {
            Rect raised = movedBy(box, {0, raise});
            isFree = !isTaken(raised) && raised.intersection(mainPlayer_).empty();
        } else {
            raise = 0;
        }
        if (!isFree && !(isTarget && rows == Rows::bar)) continue;
        plate.raiseTo_ = isFree ? raise : 0;
        taken_.push_back(movedBy(box, {0, plate.raiseTo_}));
        title.setShownRows(rows);
        return true;
    }
    return false;
}

// `freeAbove`: how far the box would have to rise to stand on top of whatever is in its way.
bool NamePlates::isTaken(const Rect& box, float* freeAbove) const {
    bool taken = false;
    for (const Rect& other : taken_) {
        Rect common = box.intersection(other);
        if (common.width <= allowedOverlap || common.height <= allowedOverlap) continue;
        if (!freeAbove) return true;
        taken = true;
        *freeAbove = std::max(*freeAbove, other.maxY() - box.minY());
    }
    return taken;
}
