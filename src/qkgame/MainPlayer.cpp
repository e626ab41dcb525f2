/*
 * Hands out the one shared MainPlayer, built by the lambda.
 */
#include "qkgame/MainPlayer.h"

#include "core/Kept.h"

MainPlayer& mainPlayer() {
    return kept().get<MainPlayer>(typeNumber<MainPlayer>(), [] { return MainPlayer(); });
}
