#pragma once
// Everything over a head: name, hit points, guild, spouse, title and badges; a quest mark or a speech. Each element
// appears with its first update, and the others make room for it. A TitleRo's position is at the feet.

#include "core/ui/Label.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/ObjectConsts.h"
#include "qkgame/view/render/parts/HpBarRo.h"

class PictureNode;
struct ChatLabel;

// Values that differ between titles of the same type.
struct TitlePlaces {
    Vec2 name;                 // name_x, name_y
    Vec2 question;             // for NPCs: the place of the quest mark and the speech
    int configId = 0;          // for monsters: the id of their table row
    bool signAtRight = false;  // for players: the camp's badge is right of the name, not left
};

class TitleRo : public BaseRo {
public:
    // A BattleConsts::OBJ_TYPE_, which chooses the layout. Kinds without a layout of their own use the player's.
    explicit TitleRo(int titleType = 0, TitlePlaces places = {});
    bool notFlip() const override { return true; }

    // ---- the name
    void updateName(const std::string& name);
    void updateNameBgImg();                              // a plate behind the name
    void updateBeautyNameBgImg(std::string_view frame);  // a picture in place of the name
    void updateCampColor(Color color);                   // the colour of the owner's side: see model/Sides.h
    void updatePlayerPKColor(std::int64_t evil, std::int64_t pinkTime);
    void clearPkNameAction() { pink_.end(); }
    bool hasName() const { return bool(name_); }
    Label& getNameLabel() const { return *name_; }

    // ---- rows and badges
    void updateHpBar(std::int64_t hp, std::int64_t maxHp, std::string_view picture = {});
    HpBarRo* getHpBar() const { return hpBar_.get(); }
    void updateGuildName(const std::string& guild, int position);
    void removeGuildName();
    void updateMateName(int mateSex, const std::string& mateName);
    void removeMateName();
    void updateTitle(int titleId);  // the picture of an earned title
    void removeTitle();
    void updateVipIcon();
    void updateCampIcon(int side, bool changed = false);
    void removeCampIcon();
    void playChangeUnionEffect(int newUnion);
    void updateBeautyIcon(int convoyLevel);  // the badge of an escort; 0: none

    // ---- NPCs and pets
    enum QuestMark { noQuest, questUnderway, questToHandIn };
    void updateNpcQuestionMarkImg(int status);
    void updateNpcDialogContent(int textId);
    void updatePetDialogContent(const std::string& markup, float seconds);
    void say(const std::string& markup, float seconds);
    bool isSpeaking() const { return bool(speech_); }

    void updatePosition();

    // ---- making room for other titles (NamePlates). Each value shows more than the one before.
    enum class Rows { none, bar, name, all };
    Rect boxOf(Rows rows) const;  // in the parent's space; empty if the title has no such row
    void setShownRows(Rows rows) { rows_ = rows; }
    void hideRows();
    Rows shownRows() const { return rows_; }
    void fadeRows(float seconds);  // in or out, as shownRows() says
    bool isOfCompanion() const { return titleType_ == BattleDefine::OBJ_TYPE_PET; }

protected:
    void onClear() override;

private:
    Ref<Label> addLabel(const char* name, float size, Color color);
    Ref<PictureNode> addPicture(const char* name, std::string_view picture, Vec2 anchor, int z = 0);
    template <class T> void remove(Ref<T>& element);
    void dropUnionIcon(int newUnion, float from, float to);
    float layOutPlayer();  // returns the height of the top
    void layOutMonster();
    void layOutPet();
    void layOutNpc();
    void layOutBeauty();
    void layOutSpeech(Vec2 tip);
    void applyOpacities();

    const int titleType_;
    const TitlePlaces places_;
    Ref<Label> name_, guild_, mate_;
    Ref<HpBarRo> hpBar_;
    Ref<PictureNode> plate_, title_, vipIcon_, campIcon_, beautyIcon_, questMark_, speechArrow_;
    Ref<ChatLabel> speech_;
    Scope pink_, speaking_;
    Rows rows_ = Rows::all;
    std::array<float, 4> opacities_{255, 255, 255, 255};  // one for each of Rows
};
