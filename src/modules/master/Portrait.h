#pragma once

#include "core/base/Control.h"
#include "core/ui/Image.h"
#include "protocol/LoginProtocol.h"

// A picture file as large as its holder, in the place of the one before.
inline void showPicture(Control& holder, const std::string& file) {
    holder.removeChildByName("picture");
    Ref<Image> picture = Image::createWithFile("picture", file);
    picture->setContentSize(holder.getContentSize());
    holder.addChild(picture);
}

// The hero's or the heroine's face, cut to a circle.
inline void showPortrait(Control& holder, std::int64_t sex) {
    showPicture(holder, sex == SEX_MAN ? "ui/login/man.png" : "ui/login/woman.png");
}
