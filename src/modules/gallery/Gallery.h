#pragma once
// A page that shows what the interface is made of.

#include "core/managers/UIManager.h"

SCREEN(Gallery);
SCREEN(GalleryWindowUI, std::string pageName);
