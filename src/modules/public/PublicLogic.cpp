#include "modules/public/PublicLogic.h"

#include "config/NameRow.h"
#include "core/utils/Random.h"
#include "modules/public/SensitiveFilter.h"

static const std::string& drawn(const char* part) {
    const auto& names = conf::RandomName().at(part).names;
    require(!names.empty(), std::string("no names in ") + part);
    return names[std::size_t(dice().between(0, int(names.size()) - 1))];
}

std::string PublicLogic::getRandomName(int sex) {
    std::string first = drawn("name1");
    return first + drawn(sex == SEX_MAN ? "manName2" : "womanName2");
}

std::vector<std::string> PublicLogic::testRandomName() {
    auto part = [](const std::string& name) { return conf::RandomName().at(name).names; };
    std::vector<std::string> refused;
    for (std::string sex : {"man", "woman"}) {
        const std::vector<std::string> seconds = part(sex + "Name2"), thirds = part(sex + "Name3");
        for (const std::string& first : part("name1")) {
            for (const std::string& second : seconds) {
                for (const std::string& third : thirds) {
                    std::string name = first + second + third;
                    if (sensitiveFilter().hasSensitiveWord(name)) refused.push_back(name);
                }
            }
        }
    }
    return refused;
}
