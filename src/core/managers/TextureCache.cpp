#include "core/managers/TextureCache.h"

#include "core/Platform.h"

engine::Texture* TextureCache::getTexture(const std::string& path) const {
    auto found = records_.find(path);
    return found != records_.end() && found->second.texture->ready() ? found->second.texture.get() : nullptr;
}

Ref<engine::Texture> TextureCache::addGTextureSync(const std::string& path) {
    return records_[path].texture = textures().loadNow(path);
}

void TextureCache::addGTextureAsync(const std::string& path, Done done, int priority) {
    Record& record = records_[path];
    record.texture = textures().load(path, priority);
    record.texture->whenLoaded(*record.waiting, std::move(done));
}

void TextureCache::removeTexture(const std::string& path) { records_.erase(path); }

TextureCache::Record& TextureCache::known(const std::string& path) {
    auto found = records_.find(path);
    require(found != records_.end(), path + "没有缓存");
    return found->second;
}

void TextureCache::setGTextureMark(const std::string& path) { known(path).resident = true; }
void TextureCache::delGTextureMark(const std::string& path) {
    if (auto found = records_.find(path); found != records_.end()) found->second.resident = false;
}
void TextureCache::delAllGTextureMark() { for (auto& [path, record] : records_) record.resident = false; }

void TextureCache::removeAllTempTexture(const std::set<std::string>& keep) {
    std::erase_if(records_, [&](const auto& entry) {
        return !entry.second.resident && entry.second.group != MAP_TEXTURE_GROUP_NAME && !keep.contains(entry.first);
    });
}

void TextureCache::clearAsyncRequestList() { for (auto& [path, record] : records_) record.waiting->end(); }

void TextureCache::setTextureGroup(const std::string& path, const std::string& group) { known(path).group = group; }
std::string TextureCache::getTextureGroup(const std::string& path) const { return const_cast<TextureCache*>(this)->known(path).group; }
void TextureCache::removeTextureByGroup(const std::string& group) {
    std::erase_if(records_, [&](const auto& entry) { return entry.second.group == group; });
}

void TextureCache::clearScene() {
    for (int priority : {ResourceLoader::PRIORITY_MAP, ResourceLoader::PRIORITY_ROLE, ResourceLoader::PRIORITY_SCENE_OBJ}) {
        textures().clearQueue(priority);
    }
    clearAsyncRequestList();
}
