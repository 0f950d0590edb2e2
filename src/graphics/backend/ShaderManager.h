#pragma once
// All shaders by their names.

#include "graphics/backend/Shader.h"

#include <map>

namespace lumistra {

class ShaderManager {
public:
    static ShaderManager& GetInstance();

    Ref<const Shader> Find(const std::string& name) const; // or none
    void Regist(const Ref<const Shader>& shader);          // in place of an earlier one of its name

private:
    std::map<std::string, Ref<const Shader>> shaders_;
};

} // namespace lumistra
