#pragma once
// The packets that cost gold or things, or can't be taken back. The connection sends none of them unless the player has
// asked for it (core/base/Wish.h). Only a thing that uses itself as it is gained goes out without him, by sendEach. The
// stand-in reports an error where one that costs something is missing here.

#include "core/net/Packet.h"

#include <set>

std::set<PacketId>& spendingPackets();  // a test adds its own

bool spends(PacketId, std::string_view packet);  // some do at times only
