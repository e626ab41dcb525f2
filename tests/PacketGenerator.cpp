/*
 * Builds packets by name and supplies the values of their fields, mixing ordinary ones with ones
 * that a client may not expect. Each choice draws from the same generator, so equal seeds,
 * settings and calls give equal packets.
 */
#include "tests/PacketGenerator.h"

std::string PacketGenerator::packet(std::string_view name) {
    auto known = packets.find(name);
    if (known != packets.end()) return (this->*known->second)();
    Writer ignored;  // the client ignores this packet, so it needs no fields
    write(ignored, packetId(name));
    return std::move(ignored.bytes);
}

std::int64_t PacketGenerator::wholeBetween(std::int64_t min, std::int64_t max) {
    const std::int64_t unexpected[] = {-1, 100, 1 << 20, min, max, max - 1};
    std::int64_t value =
        isUnexpected() ? unexpected[random() % std::size(unexpected)] : numbers[random() % numbers.size()];
    // Both kinds of value are forced into the field's range: in an unsigned 8-bit field, -1
    // becomes 0 and 1 << 20 becomes 255.
    return std::clamp(value, min, max);
}

double PacketGenerator::real() {
    static constexpr double unexpected[] = {-1, 0.5, 1e30, -1e30, std::numeric_limits<double>::quiet_NaN()};
    return isUnexpected() ? unexpected[random() % std::size(unexpected)] : double(numbers[random() % numbers.size()]);
}

std::string PacketGenerator::text() {
    static const std::string unexpected[] = {
        "s1.李白", "<font color='#zz'><br/></b>", "&07{pos;101;1;1}{1}{9}", "{\"a\": [1,", "1,2;3,4", "\xe4\xb8",
        "../../x", std::string(100000, 'W')};
    if (isUnexpected()) return unexpected[random() % std::size(unexpected)];
    return length() > 0 ? "青莲" : "";
}
