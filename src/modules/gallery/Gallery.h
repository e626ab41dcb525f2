#pragma once
// A page that shows what the interface is made of.

#include "core/managers/UIManager.h"

SCREEN(Gallery);
SCREEN(GalleryWindowUI, std::string pageName);
SCREEN(GalleryListsUI, std::string pageName);
SCREEN(GalleryBigUI, std::string pageName);
SCREEN(GallerySingleUI);
SCREEN(GalleryWeekUI, std::string tab);
SCREEN(GalleryDialogsUI, std::string pageName);
SCREEN(GalleryTraceUI);
