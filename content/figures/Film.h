#pragma once
// The frames of a .csprite file, named as the client asks for them.

#include "content/shared/IndexedPng.h"
#include "content/shared/Sheet.h"

namespace content::figures {

class Film {
public:
    Film(std::string name, int frames) : name(std::move(name)), pictures_(std::size_t(frames)) {}

    void put(int place, Image image) {  // `place`: from 0
        std::string number = std::to_string(place + 1);
        pictures_[std::size_t(place)] = {name + std::string(3 - number.size(), '0') + number + ".png",
                                         std::move(image)};
    }
    std::string bytes() const { return packedSprite(pictures_, 1, indexedPng); }

    const std::string name;

private:
    std::vector<Picture> pictures_;
};

}
