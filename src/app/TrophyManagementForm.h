#pragma once
// For developers: all achievements of the store, each to be unlocked or reset, and the thanks for a review.

#include "app/LibraryFormBase.h"

#include <string>
#include <vector>

namespace lumistra {

class TrophyManagementForm : public LibraryFormBase {
public:
    TrophyManagementForm() : LibraryFormBase(FORMID_TROPHY_MANAGER, true) {}
    const char* ClassName() const override { return "TrophyManagementForm"; }

    bool Init() override;
    bool Update() override;
    void Draw(Graphics& g) override;

private:
    int Count() const { return static_cast<int>(trophyList_.size()); }
    void Select(int row);
    void Toggle(int trophy);
    void Log(std::string text);
    void DrawRow(Graphics& g, int row, const std::string& text, float y) const;

    std::vector<std::string> trophyList_; // the store's ids
    std::string log_;                     // what was done last
    int logTime_ = 0;                     // updates since then
};

} // namespace lumistra
