#pragma once
// Features and packets register themselves, so each start checks them for duplicates and gaps. The client goes on after
// such errors.

#include <string>
#include <string_view>
#include <vector>

class Network;

std::vector<std::string_view> declaredPackets();  // all of src/protocol; the build generates this function

void checkFeatures();
// Reports packets with the same number, and packets from the server that are neither handled nor ignored on purpose.
void checkPackets(const Network&, const std::vector<std::string_view>& names);

std::string handlerName(std::string_view packet);  // SC_MAP_PLAYERMOVE: onSCMapPlayermove
