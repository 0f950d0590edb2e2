#pragma once
// How a text differs from its Japanese place in other languages: "10,,+2" draws it in size 10 and two pixels lower. The fields
// are size, x, y and anchor; positions are absolute, or change the given one by "+", "-", "*" or "/".

#include "core/Ref.h"
#include "core/Utf8.h"

#include <optional>
#include <string>
#include <string_view>

namespace lumistra {

class TextFormat {
public:
    static constexpr int UNSET = -1;

    TextFormat() = default;
    explicit TextFormat(std::string_view format) { Init(std::string(format)); }
    void Init(const OptText& format);                             // throws where a field is no number
    static Ptr<const TextFormat> Create(std::string_view format); // valid until the next call

    int GetFont() const { return font_; } // the size, or UNSET
    float GetX(float x) const { return Place(x, x_); }
    float GetY(float y) const { return Place(y, y_); }
    int GetAnchor(int anchor) const;

private:
    struct Rule {
        char operation; // 0: absolute
        float operand;
    };
    static std::optional<Rule> ReadRule(std::string_view field);
    static float Place(float basis, const std::optional<Rule>& rule);

    int font_ = UNSET;
    std::optional<Rule> x_, y_;
    int anchor_ = UNSET;
};

} // namespace lumistra
