#pragma once

#include "core/base/Control.h"
#include "core/ui/Image.h"
#include "protocol/LoginProtocol.h"

// Shows a picture file in the holder's size. Replaces an earlier one.
inline void showPicture(Control& holder, const std::string& file) {
    holder.removeChildByName("picture");
    Ref<Image> picture = Image::createWithFile("picture", file);
    picture->setContentSize(holder.getContentSize());
    holder.addChild(picture);
}

// The face of the male or female hero, cut to a circle.
inline void showPortrait(Control& holder, std::int64_t sex) {
    showPicture(holder, sex == SEX_MAN ? "ui/login/man.png" : "ui/login/woman.png");
}
