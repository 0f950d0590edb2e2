#pragma once

#include "app/FormBase.h"

namespace lumistra {

// Lets the player choose the language. Not built yet: it closes without a choice.
class LanguageSelectForm : public FormBase {
public:
    LanguageSelectForm(const std::vector<std::string>& /*languages*/, int /*index*/, const OptText& /*customPackLocation*/)
        : FormBase(FORMID_LANGUAGESELECT) {}
    const char* ClassName() const override { return "LanguageSelectForm"; }
    bool Update() override { return Pop(); }

    OptText GetResult(int /*index*/) const { return std::nullopt; }
};

} // namespace lumistra
