#pragma once
// A player on the map. For other players, the getters return plain figures while memory is low, and a uniform in the
// tower battle.

#include "qkgame/define/LabelDefine.h"
#include "qkgame/model/vo/CompanionVo.h"

class PlayerVo : public ActorVo, public HumanFigure {
public:
    static constexpr ObjectType kind = ObjectType::Player;
    explicit PlayerVo(const SeenPlayer& data);
    void destroy() override;
    void apply(AttrKey key, std::int64_t value) override;
    void apply(AttrKey key, const std::string& text) override;

    // ---- identity
    PlayerId getPlayerId() const { return data_.playerId; }
    ActorId getObjId() const override { return actorId(data_.playerId); }
    std::string getName() const override { return data_.playerName; }  // may begin with a server's name and a dot
    const std::string& getPlayerName() const { return data_.playerName; }
    void setPlayerName(const std::string& name) { change<ObjectConsts::Events::NameChange>(data_.playerName, name); }
    int getLevel() const override { return data_.level; }
    void setLevel(int level) { change<ObjectConsts::Events::LevelChange>(data_.level, level); }
    int getSex() const override { return data_.sex; }
    int getAvatar() const { return data_.avatar; }
    void setAvatar(int avatar) { change<ObjectConsts::Events::AvatarChange>(data_.avatar, avatar); }
    std::int64_t getFight() const { return data_.fight; }  // combat power
    int getVip() const { return data_.vip; }
    void setVip(int vip) { change<ObjectConsts::Events::VipChange>(data_.vip, vip); }

    // ---- fights with other players
    int getEvil() const { return data_.evil; }
    void setEvil(int evil) { change<ObjectConsts::Events::EvilChange>(data_.evil, evil); }
    bool getIsRedName() const { return data_.evil > BattleConsts::HERO_RED_NAME_EVIL; }
    std::int64_t getPinkTime() const { return data_.pinkTime; }  // the name is pink until this server time
    void setPinkTime(std::int64_t time) { change<ObjectConsts::Events::PinkTimeChange>(data_.pinkTime, time); }
    bool getIsInPkState() const;
    void setPkStateTime(std::int64_t millisecondsLeft);
    int getTripleChop() const { return data_.tripleChop; }  // rank in the camps' battle; 0: none
    void setTripleChop(int place) { change<ObjectConsts::Events::TripleChopChange>(data_.tripleChop, place); }

    // ---- guild and spouse
    GuildId getGuildId() const { return data_.guildId; }
    void setGuildId(GuildId id) { change<ObjectConsts::Events::GuildInfoChange>(data_.guildId, id); }
    const std::string& getGuildName() const { return data_.guildName; }
    void setGuildName(const std::string& name) { change<ObjectConsts::Events::GuildInfoChange>(data_.guildName, name); }
    int getGuildPosition() const { return data_.guildPosition; }
    void setGuildPosition(int rank) { change<ObjectConsts::Events::GuildInfoChange>(data_.guildPosition, rank); }
    void setLuxuryWed(int mark) { data_.luxuryWed = mark; }
    void setMarryWed(int type) { data_.marryWed = type; }
    int getMateSex() const { return data_.mateSex; }
    void setMateSex(int sex) { data_.mateSex = sex; }
    const std::string& getMateName() const { return data_.mateName; }  // empty: not married
    void setMateName(const std::string& name) { change<ObjectConsts::Events::MateNameChange>(data_.mateName, name); }

    // ---- riding, flying and escorting
    BattleDefine::RideState getIsRide() const { return data_.isRide; }
    void setIsRide(BattleDefine::RideState state);
    BattleDefine::FlyState getFlyState() const { return data_.flyState; }
    void setFlyState(BattleDefine::FlyState state) {
        change<ObjectConsts::Events::FlyStateChange>(data_.flyState, state);
    }
    // Where the player was flying to when he came into view.
    Vec2 getFlightGoal() const { return {float(data_.tPostX), float(data_.tPostY)}; }
    int getConvoyLevel() const { return data_.convoyLevel; }  // 0: no escort
    void setConvoyLevel(int level) { change<ObjectConsts::Events::ConvoyLevelChange>(data_.convoyLevel, level); }

    // ---- the figure (PlayerFigure.cpp); HumanFigure finds the models for it
    bool isUseLowMemoryRes() const;
    int getDressId() const override;
    void setDressId(int figure);
    int getRide() const override;
    void setRide(int figure);
    int getWing() const override;
    void setWing(int figure);
    int getArms() const override;
    void setArms(int figure);
    int getNeikungFigure() const;
    void setNeikungFigure(int figure) {
        change<ObjectConsts::Events::NeiKungFigureChange>(data_.neikungFigure, figure);
    }
    int getFigrueId() const { return data_.figrueId; }  // the figure that the player is changed into; 0: none
    void setFigrueId(int figure);
    int getChangedModelId() const;  // the model of that figure; 0: none
    int getSwinBodyModelID() const { return FigureLookup::swimModelOf(getSex()); }
    int getReplaceStandModelId() const;
    float getHurtOffsetY() const override { return FigureLookup::hurtOffsetOf(getBodyModelId()); }

    // ---- companions (PlayerFigure.cpp); null: the player has none
    int getExtKung() const;
    void setExtKung(int figure);
    const ExtKungVo* getExtKungVo() const { return extKungVo_ ? &*extKungVo_ : nullptr; }
    void setRomoFigure(int figure);
    const RomoVo* getRomo() const { return romo_ ? &*romo_ : nullptr; }

    PetVo* getPet() const { return pet_.get(); }
    int getPetArmour() const { return pet_ ? pet_->getPetBody() : 0; }
    void setPetArmour(int figure);  // gives the player a pet if he has none
    void setPetArms(int figure);
    void setPetRide(int figure);
    void setPetName(const std::string& name);
    void updatePetPosData(Vec2 owner);
    // Companions are hidden on some maps, and if the player has chosen to hide them.
    bool isPetShown() const;
    bool isExtKungShown() const;

    // ---- set by the scene object
    bool getIsHidePet() const { return isHidePet_; }
    void setIsHidePet(bool hide) { isHidePet_ = hide; }
    bool getIsHideExtKung() const { return isHideExtKung_; }
    void setIsHideExtKung(bool hide) { isHideExtKung_ = hide; }
    bool getIsHideWing() const { return isHideWing_; }
    void setIsHideWing(bool hide) { isHideWing_ = hide; }
    bool getIsHideWeapon() const { return isHideWeapon_; }
    void setIsHideWeapon(bool hide) { isHideWeapon_ = hide; }

protected:
    PlayerVo() = default;
    void initByData(const SeenPlayer& data);
    void initPetData(SeenPlayer data);
    void initRomoData();
    void initExtKungData();

private:
    void wearUniform();
    int shown(int figure, int plainFigure) const { return figure != 0 && isUseLowMemoryRes() ? plainFigure : figure; }

    SeenPlayer data_;  // outdated where ActorVo or the pet has its own field
    Ref<PetVo> pet_;
    std::optional<ExtKungVo> extKungVo_;
    std::optional<RomoVo> romo_;
    double pkStateTime_ = 0;
    bool isHidePet_ = false, isHideExtKung_ = false, isHideWing_ = false, isHideWeapon_ = false;
};

// This client's own player. His record and his pet's are kept from map to map, and registered anew on each.
class MainPlayerVo : public PlayerVo {
public:
    explicit MainPlayerVo(const PlayerData& data) { setMainPlayerData(data); }
    bool isMainPlayer() const override { return true; }

    void setMainPlayerData(const PlayerData& data);  // call it while the record isn't registered; sends no events
    void registerManually() { registerToAoi(ObjectType::MainPlayer); }
    void updateDataByChangeScene();  // moves the companions to where the player has been put

    ActorId chosenTarget{};  // the target, if the player has selected it by his own hand
    bool hasSetOut = false;  // the player has left for another place since his last attack or choice of a target
};
