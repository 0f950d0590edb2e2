/*
 * Reads a comma-separated format into rules and applies them to the values a caller would
 * otherwise use. Init parses the fields once; the getters for position and anchor then work from
 * what is stored and hand the caller's value back where nothing is set.
 */
#include "text/richtext/TextFormat.h"

#include "base/JDouble.h"
#include "base/JInteger.h"
#include "base/StringUtil.h"
#include "core/IntMath.h"
#include "graphics/context/Graphics.h"

namespace lumistra {

using util::StringUtil;

void TextFormat::Init(const OptText& format) {
    *this = TextFormat();
    if (!format) return;
    enum Field { SIZE, X, Y, ANCHOR };
    const std::vector<std::string> fields = StringUtil::Pieces(*format, ",");
    // Missing fields read as empty, so a short format leaves the rest unset. The views point into
    // fields and must not outlive it.
    const auto field = [&](std::size_t index) { return index < fields.size() ? utf8::Trim(fields[index]) : std::string_view(); };
    if (!field(SIZE).empty()) font_ = JInteger::ParseInt(field(SIZE));
    x_ = ReadRule(field(X));
    y_ = ReadRule(field(Y));
    if (!field(ANCHOR).empty()) anchor_ = JInteger::ParseInt(field(ANCHOR));
}

Ptr<const TextFormat> TextFormat::Create(std::string_view format) {
    static TextFormat shared;
    shared.Init(std::string(format));
    return &shared;
}

std::optional<TextFormat::Rule> TextFormat::ReadRule(std::string_view field) {
    if (field.empty()) return std::nullopt;
    // A leading minus is an operation: "-5" means five less than the given position, not an
    // absolute minus five.
    const char operation = std::string_view("+-*/").find(field.front()) == field.npos ? '\0' : field.front();
    const float operand = JFloat::ParseFloat(operation ? field.substr(1) : field);
    return Rule{operation, static_cast<float>(ToInt(operand * 10)) / 10}; // one decimal counts
}

float TextFormat::Place(float basis, const std::optional<Rule>& rule) {
    if (!rule) return basis;
    switch (rule->operation) {
    case '+': return basis + rule->operand;
    case '-': return basis - rule->operand;
    case '*': return basis * rule->operand;
    case '/': return basis / rule->operand;
    default: return rule->operand;
    }
}

int TextFormat::GetAnchor(int anchor) const {
    if (anchor_ == UNSET) return anchor;
    // Each axis is replaced on its own: a format that names only a horizontal anchor keeps the
    // caller's vertical one.
    for (const int axis : {Graphics::ANCHORS_HORIZONTAL, Graphics::ANCHORS_VERTICAL})
        if (anchor_ & axis) anchor &= ~axis;
    return anchor | anchor_;
}

} // namespace lumistra
