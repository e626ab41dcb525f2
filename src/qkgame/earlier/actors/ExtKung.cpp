#include "qkgame/earlier/actors/ExtKung.h"

#include "qkgame/earlier/actors/Hero.h"

namespace earlier {

ExtKung::ExtKung(int figure, Hero& owner) : figure_(figure), owner_(&owner) { touchEnabled = false; }

}
