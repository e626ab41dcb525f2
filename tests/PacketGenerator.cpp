#include "tests/PacketGenerator.h"

std::string PacketGenerator::packet(std::string_view name) {
    auto known = packets.find(name);
    if (known != packets.end()) return (this->*known->second)();
    Writer ignored;  // the client ignores this packet, so it needs no fields
    write(ignored, packetId(name));
    return std::move(ignored.bytes);
}

std::int64_t PacketGenerator::wholeBetween(std::int64_t min, std::int64_t max) {
    const std::int64_t odd[] = {-1, 100, 1 << 20, min, max, max - 1};
    std::int64_t value = isOdd() ? odd[random() % std::size(odd)] : numbers[random() % numbers.size()];
    return std::clamp(value, min, max);
}

double PacketGenerator::real() {
    static constexpr double odd[] = {-1, 0.5, 1e30, -1e30, std::numeric_limits<double>::quiet_NaN()};
    return isOdd() ? odd[random() % std::size(odd)] : double(numbers[random() % numbers.size()]);
}

std::string PacketGenerator::text() {
    static const std::string odd[] = {
        "s1.李白", "<font color='#zz'><br/></b>", "&07{pos;101;1;1}{1}{9}", "{\"a\": [1,", "1,2;3,4", "\xe4\xb8",
        "../../x", std::string(100000, 'W')};
    if (isOdd()) return odd[random() % std::size(odd)];
    return length() > 0 ? "青莲" : "";
}
