#pragma once
// The question for a review: a small window with somebody who asks in a speech balloon, the fukidashi, and thanks the player who
// comes back from the page.

#include "app/LibraryFormBase.h"
#include "core/Rgb.h"

#include <string>

namespace lumistra {

class ReviewForm : public LibraryFormBase {
public:
    enum { RESLUT_NONE = -1, RESLUT_CANCEL, RESLUT_REVIEW };

    ReviewForm(int viewW, int viewH, int touchDlgCmd); // of its touch areas; the form itself hears of ID_DLGCMD only
    const char* ClassName() const override { return "ReviewForm"; }
    void FadeIn() { fadeFrame_ = 0; }

    // Texts are shown as they are; the game translates them.
    void SetTitleText(std::string text) { titleMessage_ = std::move(text); }
    void SetFukidashiText(std::string text) { fukidashiMessage_ = std::move(text); }
    void SetThankyouText(std::string text) { thanksMessage_ = std::move(text); }
    void SetWriteText(std::string text) { writeMessage_ = std::move(text); }
    void SetEndText(std::string text) { endMessage_ = std::move(text); }
    void SetTitleColor(int color) { titleColor_ = color; }
    void SetFukidashiColor(int color) { fukidashiColor_ = color; }
    void SetSelectColor(int color) { selectColor_ = color; }
    void SetWriteColor(int color) { writeColor_ = color; }
    void SetFukidashiOffset(int offsetX, int offsetY) { fukidashiOffsetX_ = offsetX, fukidashiOffsetY_ = offsetY; }
    void SetFukidashiVisible(bool visible) { fukidashiVisible_ = visible; }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

private:
    void DrawInvitation(Graphics& g) const;
    void DrawFrame(Graphics& g, float x, float y) const;
    void DrawPerson(Graphics& g, float x, float y) const;

    static constexpr int NO_FADE = -1, DARK = Rgb(0x1E1E1E);

    int frame_ = 0; // of the animations
    int fadeFrame_ = NO_FADE;
    int viewW_, viewH_, touchDlgCmd_;
    int result_ = RESLUT_NONE; // RESLUT_REVIEW once the page was opened
    std::string titleMessage_, fukidashiMessage_, thanksMessage_, writeMessage_, endMessage_;
    int titleColor_ = Rgb(0xFFFFFF), fukidashiColor_ = DARK, selectColor_ = Rgb(0x57F8FB), writeColor_ = DARK;
    int fukidashiOffsetX_ = 0, fukidashiOffsetY_ = 0;
    bool fukidashiVisible_ = true;
};

} // namespace lumistra
