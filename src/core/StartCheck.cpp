/*
 * Looks for registration mistakes at the start: features with equal names, packets with equal
 * numbers, and server packets without a handler. Each fault is raised and caught within report(),
 * so one run finds all of them.
 */
#include "core/StartCheck.h"

#include "core/Feature.h"
#include "core/net/Network.h"

#include <set>

static void report(const std::string& fault) {
    guarded("start-up check", [&] { fail(fault); });
}

void checkFeatures() {
    std::set<std::string_view> names;
    for (const Feature* feature = Feature::first; feature; feature = feature->next) {
        if (!names.insert(feature->name).second) report(std::string("two features are called ") + feature->name);
    }
}

void checkPackets(const Network& network, const std::vector<std::string_view>& names) {
    std::set<PacketId> handled;
    // Collects the ids first, so that each name below needs just one lookup.
    for (const PacketType& type : network.handled()) handled.insert(type.id);
    std::map<PacketId, std::string> numbered;
    for (std::string_view name : names) {
        PacketId id = packetId(name);
        std::string number = std::to_string(id);
        auto [first, isNew] = numbered.try_emplace(id, name);
        // A repeated number is reported with both names, and the later packet isn't checked for a
        // handler as well.
        if (!isNew) report("Repeat register packetId " + number + ": " + std::string(name) + " and " + first->second);
        else if (name.starts_with("SC_") && !handled.contains(id)) {
            report(handlerName(name) + " handler is nil! packetId " + number + ", " + std::string(name));
        }
    }
}

std::string handlerName(std::string_view packet) {
    std::string name = "onSC";
    // Starts behind "SC_". A letter after an underscore stays as it is and others become small:
    // NEW_FEATURE gives NewFeature. The name must have such a prefix of three characters.
    for (std::size_t i = 3; i < packet.size(); ++i) {
        if (packet[i] != '_') name += packet[i - 1] == '_' ? packet[i] : char(std::tolower(packet[i]));
    }
    return name;
}
