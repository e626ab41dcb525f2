#pragma once
// No list knows all features and packets, so each start looks for doubles and gaps. Every finding is reported as an
// error, and the client goes on. A second handler for a packet and a second screen of a name fail where they are added.

#include <string>
#include <string_view>
#include <vector>

class Network;

std::vector<std::string_view> declaredPackets();  // all of src/protocol; the build writes this one

void checkFeatures();  // no two have one name
// No two have one number, and each that the server may send has a handler or is ignored on purpose.
void checkPackets(const Network&, const std::vector<std::string_view>& names);

std::string handlerName(std::string_view packet);  // SC_MAP_PLAYERMOVE: onSCMapPlayermove
