// Places the elements of a title part, by the kind of its owner. Heights count from his feet.

#include "core/ui/Label.h"
#include "core/ui/Pieces.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/render/parts/HeadLabels.h"
#include "qkgame/view/render/parts/HpBarRo.h"
#include "qkgame/view/render/parts/TitleRo.h"

static constexpr float plateBelowName = 10, plateMargin = 56, arrowOverlap = 17;

template <class T> static void putAt(const Ref<T>& element, Vec2 position) {
    if (element) element->setPosition(position);
}

// Returns the top of the element, where the next row starts. A missing element takes no room, not
// even its gap, so rows close up after a removal. With height 140, gap 4 and an element 20 high,
// it is put at 144 and 164 is returned. This needs elements anchored at their lower edge.
template <class T> static float stackOn(float height, const Ref<T>& element, float gap) {
    if (!element) return height;
    element->setPosition(0, height + gap);
    return height + gap + element->getContentSize().height;
}

void TitleRo::updatePosition() {
    using namespace BattleDefine;
    // Sized before the layout, from the current text: a name of 80 by 20 gets a plate of 136 by
    // 40. A lady's plate is a picture and keeps its own size.
    if (plate_ && titleType_ != OBJ_TYPE_BEAUTY) {
        Size name = name_->getContentSize();
        plate_->setContentSize({name.width + plateMargin, name.height + plateBelowName * 2});
    }
    switch (titleType_) {
    case OBJ_TYPE_MONSTER: layOutMonster(); break;
    case OBJ_TYPE_PET: layOutPet(); break;
    case OBJ_TYPE_NPC: layOutNpc(); break;
    case OBJ_TYPE_BEAUTY: layOutBeauty(); break;
    case OBJ_TYPE_COLLECT_BUFF:
        putAt(name_, {-1, 60});
        putAt(plate_, {-1, 60 - plateBelowName});
        break;
    default: layOutPlayer();
    }
    applyOpacities();  // also gives new elements their opacity
}

// playChangeUnionEffect() calls this too, for the height it returns. Badges beside the name don't
// count towards it.
float TitleRo::layOutPlayer() {
    using namespace BattleDefine;
    putAt(hpBar_, {0, HeadLabels::HERO_HP_OFFSET_Y});
    // Without a bar, the name still starts from this offset and doesn't sink.
    float height = HeadLabels::HERO_HP_OFFSET_Y + (hpBar_ ? hpBar_->getContentHeight() : 0);
    height = stackOn(height, name_, HERO_NAME_OFFSET_Y);

    Size name = name_->getContentSize();
    // The middle of the name's left edge, as `height` is already the name's top. With a name 100
    // wide, a VIP icon of 30 and a camp badge of 20, the icon ends at -50 and the badge is centred
    // at -90. With signAtRight, the badge is centred at 60.
    Vec2 left{-name.width / 2, height - name.height / 2};
    putAt(vipIcon_, left);
    if (vipIcon_) left.x -= vipIcon_->getContentSize().width;
    if (campIcon_) {
        float half = campIcon_->getBoundingBox().width / 2;
        campIcon_->setPosition(places_.signAtRight ? Vec2{name.width / 2 + half, left.y} : left - Vec2{half, 0});
    }

    height = stackOn(height, guild_, HERO_GUILD_OFFSET_Y);
    height = stackOn(height, mate_, HERO_MATE_OFFSET_Y);
    height = stackOn(height, title_, HERO_TITLE_OFFSET_Y);
    return stackOn(height, beautyIcon_, HERO_BEAUTY_OFFSET_Y);
}

void TitleRo::layOutMonster() {
    float height = places_.name.y;
    putAt(hpBar_, {0, height});
    if (hpBar_) height += hpBar_->getContentHeight();
    // This gap is added with or without a bar.
    height += BattleDefine::MONSTER_NAME_OFFSET_Y;
    putAt(name_, {0, height});
    putAt(plate_, {0, height - plateBelowName});
    if (!campIcon_) return;
    Size name = name_->getContentSize();
    campIcon_->setPosition((name.width + campIcon_->getBoundingBox().width) / 2, height + name.height / 2);
}

// Stacking from 0 puts the name at its fixed offset, and the tip of the speech on the name's top.
void TitleRo::layOutPet() { layOutSpeech({0, stackOn(0, name_, HeadLabels::PET_NAME_OFFSET_Y)}); }

void TitleRo::layOutNpc() {
    // The table's place is the plate's lower edge, so the name is raised by the plate's margin.
    putAt(name_, places_.name + Vec2{0, plateBelowName});
    putAt(plate_, places_.name);
    putAt(questMark_, places_.question);
    layOutSpeech(places_.question);
}

// The lady's name is a picture, so the label stays empty.
void TitleRo::layOutBeauty() {
    putAt(name_, {0, HeadLabels::BEAUTY_NAME_OFFSET_Y});
    putAt(plate_, name_->getPosition());
    // Done at each layout, so it doesn't matter whether the name or the picture is set first.
    if (plate_) name_->setString("");
}

// ---- making room

static void uniteWith(Rect& box, const engine::Node* element) {
    if (!element || !element->isVisible()) return;
    Rect more = element->getBoundingBox();
    // An empty box is replaced, not united, so that its origin can't stretch the result.
    if (!more.empty()) box = box.empty() ? more : box.unite(more);
}

Rect TitleRo::boxOf(Rows rows) const {
    Rect box;
    if (hpBar_ && hpBar_->getContentHeight() > 0) {
        Size size = hpBar_->getContentSize();
        Vec2 foot = hpBar_->getPosition();
        box = {foot.x - size.width / 2, foot.y, size.width, size.height};
    }
    if (rows >= Rows::name) {
        // For other owners the plate is mere background and doesn't count.
        if (titleType_ == BattleDefine::OBJ_TYPE_BEAUTY) uniteWith(box, plate_.get());
        for (const engine::Node* element : {(const engine::Node*)name_.get(), (const engine::Node*)campIcon_.get(),
                                            (const engine::Node*)questMark_.get(), (const engine::Node*)speech_.get()})
            uniteWith(box, element);
    }
    if (rows >= Rows::all) {
        for (const engine::Node* element :
             {(const engine::Node*)guild_.get(), (const engine::Node*)mate_.get(), (const engine::Node*)title_.get(),
              (const engine::Node*)vipIcon_.get(), (const engine::Node*)beautyIcon_.get()})
            uniteWith(box, element);
    }
    // The boxes so far are relative to the title's own node.
    Vec2 at = getNode()->getPosition();
    return {box.x + at.x, box.y + at.y, box.width, box.height};
}

// Hides at once, without a fade. After setShownRows(), fadeRows() brings the rows back from 0.
void TitleRo::hideRows() {
    rows_ = Rows::none;
    opacities_.fill(0);
    applyOpacities();
}

void TitleRo::fadeRows(float seconds) {
    constexpr float fadeSpeed = 1200;  // opacity per second
    bool changes = false;
    for (Rows row : {Rows::bar, Rows::name, Rows::all}) {
        float& opacity = opacities_[std::size_t(row)];
        float to = row <= rows_ ? 255 : 0;
        if (opacity == to) continue;
        float step = fadeSpeed * seconds;
        // Moves by one step at most and lands exactly on the target, which the comparison above
        // relies on: from 250 with a step of 20, the range 230 to 270 holds 255. A full fade takes
        // about 0.21 seconds.
        opacity = std::clamp(to, opacity - step, opacity + step);
        changes = true;
    }
    if (changes) applyOpacities();
}

void TitleRo::applyOpacities() {
    // Skips elements that don't exist yet. The quest mark and the speech aren't listed below, so
    // they don't fade with the rows.
    auto fade = [this](Rows row, const auto&... elements) {
        ((elements ? elements->setOpacity(int(opacities_[std::size_t(row)])) : void()), ...);
    };
    fade(Rows::bar, hpBar_);
    fade(Rows::name, name_, plate_, campIcon_);
    fade(Rows::all, guild_, mate_, title_, vipIcon_, beautyIcon_);
}

void TitleRo::layOutSpeech(Vec2 tip) {
    // While say() takes a speech down, the arrow is alone for a moment, and remove() lays out
    // again just then.
    if (!speech_ || !speechArrow_) return;
    speechArrow_->setPosition(tip);
    // With an arrow 30 high, the speech is placed 13 above the tip and overlaps the arrow by 17.
    speech_->setPosition(tip + Vec2{0, speechArrow_->getContentSize().height - arrowOverlap});
}
