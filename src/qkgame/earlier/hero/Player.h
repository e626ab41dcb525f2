#pragma once
// The main player's actor in the earlier world. It is made once, and changes of map only put it elsewhere.

#include "qkgame/earlier/actors/Hero.h"

class MainPlayerVo;

namespace earlier {

class Player : public Hero {
public:
    explicit Player(Ref<MainPlayerVo> vo);
    std::string_view uiType() const override { return "Player"; }
    bool isMainPlayerType() const override { return true; }
    MainPlayerVo& getVo() const;

    void resetPlayerState(Vec2 at);  // he stands there, and looks as whoever arrives on this map
    void placeAt(Vec2 at);           // with the camera and the light that follow him

    // He is on his way to another map, or flies across this one.
    bool getIsChangeMapIng() const { return isChangeMapIng_; }
    void setIsChangeMapIng(bool changes) { isChangeMapIng_ = changes; }
    bool getIsFlyMap() const override { return isFlyMap_; }
    void setIsFlyMap(bool flies) { isFlyMap_ = flies; }

private:
    bool isChangeMapIng_ = false, isFlyMap_ = false;
};

}
