#pragma once
// The choice of language, and the button on the title that opens it.

#include "game/form/MyFormBase.h"

#include <functional>

namespace lumistra {

class LanguageForm : public MyFormBase {
public:
    LanguageForm();
    const char* ClassName() const override { return "LanguageForm"; }
    bool CheckMainWindow() const override { return false; }
    bool IsShowLowerForm() const override { return true; }
    bool Update() override;

    // In the corner or at the edge that the anchor names. The callback runs when another language was chosen.
    static void DrawButton(Graphics& g, std::function<void()> callback, int anchor);
    static bool OnButtonTouch(const TouchEvent& e); // false: the button was touched

private:
    void Choose(int language);

    inline static std::function<void()> callback_;
    bool isStarted_ = false;
};

} // namespace lumistra
