#pragma once
// The records of monsters: those to fight, those to gather, and robots, which look like players.

#include "config/MonsterRow.h"
#include "qkgame/define/LabelDefine.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/model/vo/FigureLookup.h"

inline constexpr int SEX_ALL_CAN_HIT = 2;

class MonsterVo : public ActorVo {
public:
    using Type = BattleDefine::MonsterType;
    static constexpr ObjectType kind = ObjectType::Monster;
    explicit MonsterVo(const SeenMonster& data);

    // ---- from the server
    ActorId getObjId() const override { return data_.monId; }
    ActorId getMonID() const { return data_.monId; }
    Type getType() const { return data_.type; }
    bool isBoss() const;
    bool isGoldThief() const { return getType() == Type::MONSTER_TYPE_GOLD_THIEF; }
    BattleDefine::Direction getInitDir() const;
    std::int64_t getCreateTime() const { return data_.creatTime; }  // milliseconds of the server's clock
    GuildId getGuildID() const { return data_.guildId; }
    const std::vector<AttrUpdate>& getHumanFigure() const { return data_.humanFigure; }

    // ---- its table row. An unknown row is logged once, and replaced by the table's first.
    int getConfigID() const { return data_.monTid; }
    void setConfigID(int configId);
    const MonsterRow& getConfig() const { return *config_; }

    std::string getName() const override;  // with its faction's mark
    int getLevel() const override { return config_->lv; }
    float getVolume() const override { return float(config_->volume); }
    int getMonsterCanAttackedSex() const { return config_->sex; }
    bool getIsBeatFly() const { return config_->is_beat_fly == 1; }
    bool isFlyMonster() const { return config_->is_fly_monster == 1; }

    int getModelId() const { return config_->cid; }
    int getAutoModelId() const;  // while memory is low, all monsters of a type share one model
    int getSwinBodyModelID() const { return ObjectConsts::MonsterSwimModelID; }
    float getBodyScale() const { return float(config_->body_scale) / 100; }
    float getHurtOffsetY() const override { return FigureLookup::hurtOffsetOf(getModelId()); }
    bool getNeedFadeIn() const { return config_->is_fadein == 1; }
    bool getIsShowDeathEffects() const;                             // chosen at random in each call
    int getDeathEffects() const { return config_->die_effect_id; }  // the effect's id; 0: none

    float getNameY() const { return float(config_->name_y); }
    bool isShowShadow() const { return config_->is_shadow == BattleConsts::SHOW_SHADOW; }
    bool isShowName() const { return config_->is_name == BattleConsts::SHOW_NAME; }
    bool isShowHp() const { return config_->is_hp == BattleConsts::SHOW_HP; }
    bool getIsTargetHp() const override { return config_->is_target_hp == BattleConsts::SHOW_TARGET_HP; }
    int getHpBarCount() const { return config_->hp_bar_count; }

private:
    void reloadConfig();

    SeenMonster data_;
    const MonsterRow* config_ = nullptr;
};

class CollectDropVo : public MonsterVo {  // a thing to gather
public:
    static constexpr ObjectType kind = ObjectType::Collect;
    using MonsterVo::MonsterVo;

    bool getHasCollectByOther() const { return hasCollectByOther_; }
    void setHasCollectByOther(bool gathered) { hasCollectByOther_ = gathered; }
    bool getHasCollectDone() const { return hasCollectDone_; }  // the main player has gathered it
    void setHasCollectDone(bool done) { hasCollectDone_ = done; }

private:
    bool hasCollectByOther_ = false, hasCollectDone_ = false;
};

// A robot stands on its mount, if it has one, and has no companions.
class RobotVo : public MonsterVo, public HumanFigure {
public:
    explicit RobotVo(const SeenMonster& data);

    const std::string& getPlayerName() const { return playerName_; }
    int getAvatar() const { return int(figure(UPDATE_AVATER)); }
    std::int64_t getFight() const { return figure(UPDATE_FIGHT); }

    int getSex() const override { return int(figure(UPDATE_SEX)); }
    int getDressId() const override { return int(figure(UPDATE_DRESS)); }
    int getRide() const override { return int(figure(UPDATE_RIDE_FIGURE)); }
    int getWing() const override { return int(figure(UPDATE_WING_FIGURE)); }
    int getArms() const override { return int(figure(UPDATE_ARMS_FIGURE)); }
    BattleDefine::RideState getIsRide() const { return BattleDefine::ROLE_RIDE_STATE_STAND; }
    float getHurtOffsetY() const override { return FigureLookup::hurtOffsetOf(getBodyModelId()); }

private:
    std::int64_t figure(AttrKey key) const;

    std::string playerName_;
};
