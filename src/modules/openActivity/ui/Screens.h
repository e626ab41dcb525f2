/*
 * Declares one screen, whose argument is an SC_GET_KILLBOSS_RANK packet.
 */
#pragma once

#include "modules/openActivity/OpenActivity.h"
#include "protocol/OpenActivityProtocol.h"

SCREEN(SubBossRankListUI, SC_GET_KILLBOSS_RANK);
