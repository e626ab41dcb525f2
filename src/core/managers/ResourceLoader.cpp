/*
 * Loads pictures and sprite sheets for callers, at once or in the background. It keeps nothing
 * itself: pictures go through the shared textures(), sheets through frames().
 */
#include "core/managers/ResourceLoader.h"

#include "core/Platform.h"
#include "core/managers/TextureCache.h"

Ref<engine::Texture> ResourceLoader::loadImageSync(const std::string& path) { return textures().loadNow(path); }

void ResourceLoader::loadImageAsync(Scope& scope, const std::string& path, int priority,
                                    Call<void(engine::Texture&)> done) {
    Ref<engine::Texture> held = textures().load(path, priority);  // a load that nobody holds is dropped
    // The callback holds its own reference, because the local one ends with this method while the
    // load may still be waiting.
    held->whenLoaded(scope, [held, done](engine::Texture& texture) { done(texture); });
}

Ref<engine::Sheet> ResourceLoader::loadCSpriteSync(const std::string& path) {
    // Holding the loaded picture until the return keeps it from being dropped while packed() gets
    // the sheet.
    Ref<engine::Texture> held = loadImageSync(path);
    return frames().packed(path, PRIORITY_HIGHEST_FRONT);
}

void ResourceLoader::loadCSpriteAsync(Scope& scope, const std::string& path, int priority,
                                      Call<void(engine::Sheet&)> done) {
    frames().packed(path, priority)->whenLoaded(scope, priority, std::move(done));
}

void ResourceLoader::clearWorkingQueue(int priority) { textures().clearQueue(priority); }
void ResourceLoader::clearScene() { textureCache().clearScene(); }
void ResourceLoader::enableFastMode(bool on) { textures().fastMode(on); }
