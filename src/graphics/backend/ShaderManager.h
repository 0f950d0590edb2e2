#pragma once
// All shaders by their names.

#include "core/Lasting.h"
#include "core/Ref.h"
#include "graphics/backend/Shader.h"

#include <map>
#include <string>

namespace lumistra {

class ShaderManager {
public:
    static ShaderManager& GetInstance() { return Only<ShaderManager>(); }

    Ref<const Shader> Find(const std::string& name) const { // or none
        const auto found = shaders_.find(name);
        return found == shaders_.end() ? nullptr : found->second;
    }
    void Regist(const Ref<const Shader>& shader) { shaders_[shader->name] = shader; } // in place of an earlier one of its name

private:
    std::map<std::string, Ref<const Shader>> shaders_;
};

} // namespace lumistra
