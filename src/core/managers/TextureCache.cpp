/*
 * Gives each path a record with its picture, a mark, and a scope for the callbacks that still
 * wait. Loads go through textures(), and the record remembers the result. Marks decide what
 * survives removeAllTempTexture(), whereas clearScene() cancels waiting work without erasing a
 * record.
 */
#include "core/managers/TextureCache.h"

#include "core/Config.h"
#include "core/Platform.h"
#include "platform/base/Log.h"

engine::Texture* TextureCache::getTexture(const std::string& path) const {
    auto* found = findIn(records_, path);
    engine::Texture* texture = found ? found->texture.get() : nullptr;
    return texture && texture->ready() ? texture : nullptr;
}

Ref<engine::Texture> TextureCache::addGTextureSync(const std::string& path) {
    Ref<engine::Texture> texture = textures().loadNow(path);
    records_[path].texture.keep(texture.get());
    return texture;
}

void TextureCache::addGTextureAsync(const std::string& path, Done done, int priority) {
    Record& record = records_[path];
    Ref<engine::Texture> texture = textures().load(path, priority);
    record.texture.keep(texture.get());
    // The scope belongs to the record, so erasing the record also ends this callback.
    texture->whenLoaded(*record.waiting, std::move(done));
}

void TextureCache::removeTexture(const std::string& path) { records_.erase(path); }

void TextureCache::requireKnown(const std::string& path) const { require(records_.contains(path), path + "没有缓存"); }

void TextureCache::setGTextureMark(const std::string& path) {
    requireKnown(path);
    Record& record = records_[path];
    record.isMarked = true;
    // A packed sprite gets only the mark, so its picture may still be dropped when memory is
    // short.
    if (!path.ends_with(".csprite")) record.held = textures().load(path, ResourceLoader::PRIORITY_UI);
    if (config().Debug) Log::detail("设置常驻缓存 \t" + path);
}

void TextureCache::delGTextureMark(const std::string& path) {
    if (!records_.contains(path)) return;
    records_[path].isMarked = false;
    records_[path].held = nullptr;
    if (config().Debug) Log::detail("取消常驻缓存 \t" + path);
}

void TextureCache::delAllGTextureMark() {
    for (auto& [path, record] : records_) {
        record.isMarked = false;
        record.held = nullptr;
    }
}

void TextureCache::removeAllTempTexture(const std::set<std::string>& keep) {
    std::erase_if(records_, [&](const auto& entry) { return !entry.second.isMarked && !keep.contains(entry.first); });
}

void TextureCache::clearAsyncRequestList() {
    // Ends the callbacks only: the records stay, and so do the pictures that they have.
    for (auto& [path, record] : records_) record.waiting->end();
}

void TextureCache::clearScene() {
    ResourceLoader::clearWorkingQueue(ResourceLoader::PRIORITY_MAP);
    ResourceLoader::clearWorkingQueue(ResourceLoader::PRIORITY_ROLE);
    ResourceLoader::clearWorkingQueue(ResourceLoader::PRIORITY_SCENE_OBJ);
    clearAsyncRequestList();
}
