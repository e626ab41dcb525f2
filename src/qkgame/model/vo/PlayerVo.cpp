/*
 * Fills a player's record and keeps it up to date. initByData() replaces everything at once,
 * companions included; after that, apply() hands single attributes to their setters by key, and
 * destroy() takes the companions and the record down. The main player's record can be filled again
 * in place, and a change of map renews his companions only.
 */
#include "qkgame/model/vo/PlayerVo.h"

#include "core/utils/Clock.h"
#include "qkgame/model/util/MapTypeUtil.h"

// Any other state, even a number that the enum lacks, counts as DOWN, so data_.isRide holds one of
// these three.
static BattleDefine::RideState knownRideState(BattleDefine::RideState state) {
    bool isMounted = state == BattleDefine::ROLE_RIDE_STATE_UP || state == BattleDefine::ROLE_RIDE_STATE_STAND;
    return isMounted ? state : BattleDefine::ROLE_RIDE_STATE_DOWN;
}

PlayerVo::PlayerVo(const SeenPlayer& data) { initByData(data); }

void PlayerVo::initByData(const SeenPlayer& data) {
    data_ = data;
    data_.isRide = knownRideState(data.isRide);
    ActorVo::initByData(data.actor);
    pkStateTime_ = 0;
    // A virtual call made during PlayerVo's constructor doesn't reach a derived class.
    // MainPlayerVo therefore uses the default constructor and calls this from its own, where
    // isMainPlayer() is true and the uniform is skipped.
    if (!isMainPlayer() && MapTypeUtil::isInHuaShan()) wearUniform();
    initPetData(data);
    initRomoData();
    initExtKungData();
}

void PlayerVo::destroy() {
    extKungVo_.reset();
    romo_.reset();
    // The pet has its own entry in AoiManager, which destroy() removes; letting go of the
    // reference wouldn't do that here.
    if (pet_) pet_->destroy();
    ActorVo::destroy();
}

void PlayerVo::apply(AttrKey key, std::int64_t value) {
    // Times and guild ids use the full value instead: a time in milliseconds such as 1500000000000
    // doesn't fit into 32 bits.
    int number = int(value);
    switch (key) {
    case UPDATE_EXTKUNG_FIGURE: return setExtKung(number);
    case UPDATE_PET_FIGURE: return setPetArmour(number);
    case UPDATE_PET_ARMS_FIGURE: return setPetArms(number);
    case UPDATE_PET_RIDE_FIGURE: return setPetRide(number);
    case UPDATE_IS_RIDE: return setIsRide(BattleDefine::RideState(number));
    case UPDATE_RIDE_FIGURE: return setRide(number);
    case UPDATE_DRESS: return setDressId(number);
    case UPDATE_FIGURE: return setFigrueId(number);
    case UPDATE_WING_FIGURE: return setWing(number);
    case UPDATE_ROMO_FIGURE: return setRomoFigure(number);
    case UPDATE_NEIKUNG_FIGURE: return setNeikungFigure(number);
    case UPDATE_ARMS_FIGURE: return setArms(number);
    case UPDATE_LEVEL: return setLevel(number);
    case UPDATE_VIP: return setVip(number);
    case UPDATE_EVIL: return setEvil(number);
    case UPDATE_BATTLE_PINK: return setPinkTime(value);
    case UPDATE_AVATER: return setAvatar(number);
    case UPDATE_CONVOY_LEVEL: return setConvoyLevel(number);
    case UPDATE_BATTLE_STATE: return setPkStateTime(value);
    case UPDATE_BF_TRI_TOP_3: return setTripleChop(number);
    case UPDATE_GUILID_ID: return setGuildId(GuildId(value));
    case UPDATE_LUXURY_WEDDING: return setLuxuryWed(number);
    case UPDATE_WEDDING_TYPE: return setMarryWed(number);
    case UPDATE_MATE_SEX: return setMateSex(number);
    default: return ActorVo::apply(key, value);
    }
}

void PlayerVo::apply(AttrKey key, const std::string& text) {
    switch (key) {
    case UPDATE_PLAYER_NAME: return setPlayerName(text);
    case UPDATE_GUILD_NAME: return setGuildName(text);
    case UPDATE_MATE_NAME: return setMateName(text);
    case UPDATE_PET_NAME: return setPetName(text);
    default: return;
    }
}

bool PlayerVo::getIsInPkState() const { return gameClock().seconds() < pkStateTime_; }

// Turns the time left into an end time on the game clock: 5000 received at second 100 gives 105,
// and the state holds while the clock is below 105. With 0 it ends at once.
void PlayerVo::setPkStateTime(std::int64_t millisecondsLeft) {
    pkStateTime_ = gameClock().seconds() + double(millisecondsLeft) / 1000;
}

void PlayerVo::setIsRide(BattleDefine::RideState state) {
    // The state is normalised before the comparison, so an unknown state sends no event to a
    // player who is already down.
    change<ObjectConsts::Events::IsRideChange>(data_.isRide, knownRideState(state));
}

void MainPlayerVo::setMainPlayerData(const PlayerData& data) { initByData(convertPlayerInfoToSceneData(data)); }

void MainPlayerVo::updateDataByChangeScene() {
    updatePetPosData(getPosition());
    // The pet is moved first, because registering hands its current position to AoiManager.
    if (PetVo* pet = getPet()) pet->registerToAoi(PetVo::kind);
    initRomoData();
    initExtKungData();
}
