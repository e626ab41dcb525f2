#pragma once
// The frames of a .csprite file. Their names are the file's name and their number: 300501001.png.

#include "content/builder/Kind.h"
#include "content/shared/IndexedPng.h"
#include "content/shared/Sheet.h"

#include <filesystem>

namespace content::figures {

class Film {
public:
    Film(const std::string& file, int frames)
        : file_(file), name_(std::filesystem::path(file).stem()), pictures_(std::size_t(frames)) {}

    void put(int place, Image image) {  // `place`: from 0
        std::string number = std::to_string(place + 1);
        pictures_[std::size_t(place)] = {name_ + std::string(3 - number.size(), '0') + number + ".png",
                                         std::move(image)};
    }
    void write(Work& work) const { work.write(file_, packedSprite(pictures_, 1, indexedPng)); }

private:
    const std::string file_, name_;
    std::vector<Picture> pictures_;
};

}
