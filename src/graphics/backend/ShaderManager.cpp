/*
 * Maps names to shaders in one shared instance: Regist fills the map and Find only reads it.
 */
#include "graphics/backend/ShaderManager.h"

#include "core/Lasting.h"

namespace lumistra {

ShaderManager& ShaderManager::GetInstance() {
    static ShaderManager& instance = Lasting(new ShaderManager);
    return instance;
}

Ref<const Shader> ShaderManager::Find(const std::string& name) const {
    const auto found = shaders_.find(name);
    return found == shaders_.end() ? nullptr : found->second;
}

// The shader must exist, since its own name is the key.
void ShaderManager::Regist(const Ref<const Shader>& shader) {
    shaders_[shader->name] = shader;
}

} // namespace lumistra
