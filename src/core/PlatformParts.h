/*
 * Holds all platform objects of one client as plain members, so they are made and destroyed
 * together. Several take references to others in their constructors, which makes the order of
 * declaration matter.
 */
#pragma once
// The objects behind core/Platform.h

#include "core/Current.h"
#include "platform/engine/Audio.h"
#include "platform/engine/Director.h"
#include "platform/engine/Files.h"
#include "platform/engine/Fonts.h"
#include "platform/engine/Frames.h"
#include "platform/engine/Http.h"
#include "platform/engine/Input.h"
#include "platform/engine/Renderer.h"
#include "platform/engine/Store.h"
#include "platform/engine/TextInput.h"
#include "platform/zr/FrameAnimations.h"

// A member must stand below those that it is built from: `store` needs the path from `files`,
// `http` needs `background`, `frames` needs `textures`, and `fonts` needs both of these.
// Destruction runs the other way round, so users go before what they use.
struct PlatformParts : Current<PlatformParts> {
    PlatformParts(const std::string& content, const std::string& userFolder, engine::Device*, engine::Keyboard&);
    ~PlatformParts();

    const std::string content;  // the installation's folder
    engine::Files files;
    engine::Store store;
    engine::Background background;
    engine::Http http;
    engine::Textures textures;
    engine::Frames frames;
    engine::Fonts fonts;
    zr::FrameAnimationDataCache animations;
    engine::Renderer renderer;
    engine::Input input;
    engine::TextInput textInput;
    engine::Audio audio;
    engine::Director director;
};
