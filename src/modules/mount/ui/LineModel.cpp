/*
 * Turns a row of the figure table into a look, and a look into running effects. The constructor
 * just stores the look; init() creates the effects. With an intro both are made at once, the
 * standing one hidden, and the end of the intro calls stand(). Without one, init() calls stand()
 * itself.
 */
#include "modules/mount/ui/LineModel.h"

#include "core/ui/EffectManager.h"
#include "modules/mount/MountInfo.h"

ResultEffect LineModel::lookOf(MountType type, int step) {
    const FigureRow* row = MountInfo::getModelData(type, step);
    return row ? lookOf(type, *row) : ResultEffect();
}

// Empty columns become 0, which init() reads as "no intro" and addEffect() as "no added effect".
// The added effect is taken for TYPE_XY alone.
ResultEffect LineModel::lookOf(MountType type, const FigureRow& row) {
    ModelOffsets offsets = MountInfo::getModelShowOffeset(row.show_id);
    return {.id = row.show_id,
            .id2 = row.show_id2.value_or(0),
            .addid = type == TYPE_XY ? row.show_add_id.value_or(0) : 0,
            .addOffset = {row.show_add_offset_x.value_or(0), row.show_add_offset_y.value_or(0)},
            .offset = offsets.stand,
            .offset2 = offsets.intro};
}

LineModel::LineModel(std::string name, const ResultEffect& look, Call<void()> onStanding)
    : look_(look), onStanding_(std::move(onStanding)) {
    setName(std::move(name));
}

void LineModel::init() {
    Control::init();
    touchEnabled = false;
    setContentSize({0, 0});
    setScale(look_.scale);
    setCascadeOpacityEnabled(true);
    if (look_.id <= 0) return;
    addEffect("stand", look_.id, look_.offset)->setVisible(false);
    if (look_.id2 > 0) addEffect("intro", look_.id2, look_.offset2)->playAnimation(Loop::no, [this] { stand(); });
    else stand();
}

// Until the effect is downloaded, getModelShowOffeset() returns the offsets of a placeholder.
Ref<EffectAnimation> LineModel::addEffect(const char* name, int effectId, Vec2 offset) {
    auto placeByTable = [this, isIntro = effectId != look_.id] {
        ModelOffsets offsets = MountInfo::getModelShowOffeset(look_.id);
        return isIntro ? offsets.intro : offsets.stand;
    };
    // The shift is worked out now, the table is read again later. If the table gives (0, 0) now
    // and (0, 0) was passed, the shift is (0, 0), and a later (10, 5) moves the effect to (10, 5).
    EffectCallbacks callbacks{.resDownLoadCallback = [=, shift = offset - placeByTable()](EffectAnimation& effect) {
        effect.setPosition(placeByTable() + shift);
    }};
    constexpr int priority = ResourceLoader::PRIORITY_EFFECT;
    auto effect = look_.addid > 0 ? EffectManager::createEffectMirrorById(name, effectId, look_.addid, look_.addOffset,
                                                                          priority, callbacks)
                                  : EffectManager::createEffectById(name, effectId, priority, callbacks);
    add(effect)->setPosition(offset);
    return effect;
}

void LineModel::stand() {
    if (getChild("intro")) removeChildByName("intro");
    auto& figure = *getChild<EffectAnimation>("stand");
    figure.setVisible(true);
    figure.playAnimation(Loop::yes);
    // ModelStage::slideTo() passes a callback here to accept browsing again; other callers may
    // leave it empty.
    if (onStanding_) onStanding_();
}
