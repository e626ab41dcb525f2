// TitleLayout.cpp places the elements, TitleSides.cpp has the badges and colours of sides.

#include "qkgame/view/render/parts/TitleRo.h"

#include "config/TitleRow.h"
#include "core/Platform.h"
#include "core/ui/Label.h"
#include "core/ui/Pieces.h"
#include "core/ui/RichText.h"
#include "core/utils/Common.h"
#include "core/utils/Lang.h"
#include "protocol/LoginProtocol.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/define/LabelDefine.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/render/PictureNode.h"
#include "qkgame/view/render/parts/HeadLabels.h"
#include "qkgame/view/render/parts/HpBarRo.h"

static constexpr int textGuildLeader = 18001, guildPositions = 5;  // 帮主 ...
static constexpr int textHusbandOf = 120314, textWifeOf = 120313;
static constexpr int guildWarBoss = 21000;
static constexpr int labelZ = 100, plateZ = -1;
static constexpr float npcSpeechSeconds = 2;
static constexpr Color nameOutline{36, 18, 31, 242};
static constexpr Vec2 bottomCentre{0.5f, 0};

TitleRo::TitleRo(int titleType, TitlePlaces places) : titleType_(titleType), places_(places) {
    getNode()->setZOrder(RenderObjectConsts::ZOrders::Title);
    // The only element made at once. It is never removed, so the layouts use it without a null
    // check.
    name_ = addLabel("name", HeadLabels::HERO_NAME_FONT_SIZE, BattleDefine::HERO_NAME_COLOR);
}

void TitleRo::onClear() {
    // The timers in these scopes capture `this`, so they are closed before anything is taken down.
    pink_.close();
    speaking_.close();
    if (hpBar_) hpBar_->destroy();
    BaseRo::onClear();
}

Ref<Label> TitleRo::addLabel(const char* name, float size, Color color) {
    auto label = create<Label>();
    label->setName(name);
    label->setStyle({.size = size, .color = color, .heavier = 0.35f, .outline = nameOutline, .outlineWidth = 2});
    label->setAnchorPoint(bottomCentre);
    // A dead title adds nothing to its node, but callers still get a label and need no null check.
    if (!dead()) getNode()->addNode(label, labelZ);
    return label;
}

Ref<PictureNode> TitleRo::addPicture(const char* name, std::string_view picture, Vec2 anchor, int z) {
    auto node = make<PictureNode>(picture);
    node->setName(name);
    // The layouts rely on this anchor: lower centre for stacked rows, centre for the camp badge,
    // the right edge for the VIP icon.
    node->setAnchorPoint(anchor);
    if (!dead()) getNode()->addNode(node, z);
    return node;
}

template <class T> void TitleRo::remove(Ref<T>& element) {
    if (!element) return;
    // The member is emptied before clear(), so the layout that follows no longer counts the
    // element and the others close the gap.
    std::exchange(element, nullptr)->clear();
    updatePosition();
}

// ---- the name

void TitleRo::updateName(const std::string& name) {
    // In a guild war, this boss shows who holds him, as in "Boss (Guild)". The holder is read only
    // here, so a new one appears with the next updateName().
    bool heldBoss = places_.configId == guildWarBoss && getOwner().isMonsterType() &&
                    MapTypeUtil::typeByRecord() == BattleDefine::MAP_TYPE_GUILD_WAR &&
                    !worldNeeds().guildWarHolder().empty();
    name_->setString(heldBoss ? name + " (" + worldNeeds().guildWarHolder() + ")" : name);
    updatePosition();
}

void TitleRo::updateNameBgImg() {
    if (!plate_) plate_ = addPicture("plate", "qk.img.npcnamebg.png", bottomCentre, plateZ);
    // Set on each call, but updateCampColor() replaces it if called later.
    name_->setFontColor(HeadLabels::PLATE_NAME_COLOR);
    updatePosition();
}

void TitleRo::updateBeautyNameBgImg(std::string_view frame) {
    if (!plate_) plate_ = addPicture("plate", frame, bottomCentre, plateZ);
    updatePosition();
}

// ---- rows and badges

void TitleRo::updateHpBar(std::int64_t hp, std::int64_t maxHp, std::string_view picture) {
    if (!hpBar_) {
        hpBar_ = make<HpBarRo>();
        hpBar_->getNode()->setName("hpBar");
        hpBar_->setParent(getNode());
    }
    // Hit points change often, so a new layout is made only when the height changes. The height is
    // 0 until the bar has its pictures: the first usable update lifts the name, while one with a
    // `maxHp` of 0 moves nothing.
    float before = hpBar_->getContentHeight();
    hpBar_->updateHpBar(hp, maxHp, picture);
    if (hpBar_->getContentHeight() != before) updatePosition();
}

void TitleRo::updateGuildName(const std::string& guild, int position) {
    if (!guild_) guild_ = addLabel("guild", HeadLabels::HERO_GUILD_FONT_SIZE, BattleDefine::HERO_GUILD_COLOR);
    // The texts for the positions follow each other: position 1 gives 18001, position 5 gives
    // 18005. Any other position shows the guild without a rank.
    bool named = position >= 1 && position <= guildPositions;
    guild_->setString(guild + " " + (named ? lang(textGuildLeader + position - 1) : ""));
    updatePosition();
}

void TitleRo::updateMateName(int mateSex, const std::string& mateName) {
    if (!mate_) mate_ = addLabel("mate", HeadLabels::HERO_MATE_FONT_SIZE, BattleDefine::HERO_MATE_COLOR);
    // The sex is the mate's, not the owner's: if the mate is a woman, the owner is shown as her
    // husband.
    mate_->setString(lang(mateSex == SEX_WOMAN ? textHusbandOf : textWifeOf, Common::stripServerName(mateName)));
    updatePosition();
}

void TitleRo::updateTitle(int titleId) {
    const TitleRow* row = conf::title().find(titleId);
    if (!row) {
        warnOnce("称号配表中找不到该称号id：" + std::to_string(titleId));
        // An unknown id also takes down an earlier title, so that no outdated picture stays.
        return removeTitle();
    }
    std::string picture = "ui/icon/title/" + row->res + ".png";
    // An existing node is kept and gets the new picture; the layout below then uses its new size.
    if (title_) title_->show(picture);
    else title_ = addPicture("title", picture, bottomCentre);
    updatePosition();
}

void TitleRo::updateVipIcon() {
    // Anchored at the middle of its right edge, as layOutPlayer() puts that point on the name's
    // left edge.
    if (!vipIcon_) vipIcon_ = addPicture("vip", "com.vip3.png", {1, 0.5f});
    updatePosition();
}

void TitleRo::updateBeautyIcon(int convoyLevel) {
    // remove() makes the new layout itself.
    if (convoyLevel <= 0) return remove(beautyIcon_);
    std::string picture = "com.showname" + std::to_string(convoyLevel);
    if (beautyIcon_) beautyIcon_->show(picture);
    else beautyIcon_ = addPicture("beautyIcon", picture, bottomCentre);
    updatePosition();
}

void TitleRo::removeGuildName() { remove(guild_); }
void TitleRo::removeMateName() { remove(mate_); }
void TitleRo::removeTitle() { remove(title_); }
void TitleRo::removeCampIcon() { remove(campIcon_); }

// ---- NPCs and pets

void TitleRo::updateNpcQuestionMarkImg(int status) {
    // A status outside the enum, such as 3 or -1, leaves the mark as it was.
    if (status < noQuest || status > questToHandIn) return;
    const char* picture = status == questUnderway ? "qk.img.npcAccept.png" : "qk.img.npcFinish.png";
    if (!questMark_) questMark_ = addPicture("questMark", picture, bottomCentre);
    questMark_->show(picture);
    // Without a quest the mark is hidden, not removed. The picture chosen for that status is thus
    // never seen.
    questMark_->setVisible(status != noQuest);
    updatePosition();
}

void TitleRo::updateNpcDialogContent(int textId) { say(lang(textId), npcSpeechSeconds); }

void TitleRo::updatePetDialogContent(const std::string& markup, float seconds) { say(markup, seconds); }

// Replaces an earlier speech.
void TitleRo::say(const std::string& markup, float seconds) {
    // Otherwise a timer would be started for a title that is already gone.
    if (dead()) return;
    if (!speech_) {
        speech_ = createChatLabelWithRichText("", HeadLabels::NPC_CHAT_FONT_SIZE, HeadLabels::SPEECH_COLOR, 0);
        speech_->widest = BattleDefine::PET_DIALOG_CHAT_WIDTH;
        speech_->setName("speech");
        getNode()->addNode(speech_, labelZ);
        speechArrow_ = addPicture("dialogArrow", "qk.img.arrow11", bottomCentre, labelZ);
    }
    // An earlier speech keeps its nodes and gets the new text, which may change its size, hence
    // the new layout.
    speech_->setString(markup);
    updatePosition();
    // Ends the timer of an earlier speech. Otherwise, with 3 seconds each, a speech from second 0
    // would take down at second 3 the one that began at second 2.
    speaking_.end();
    timers().after(speaking_, seconds, [this] {
        // From here on isSpeaking() is false. The next say() makes both elements anew.
        remove(speech_);
        remove(speechArrow_);
    });
}
