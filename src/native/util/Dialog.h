#pragma once
// The dialogs of the development editor. A program beside the editor shows them; this system has none, so that without one
// nothing appears and nobody answers.

#include "base/Hooks.h"
#include "native/util/StringUtil.h"
#include "services/Config.h"

#include <functional>
#include <optional>

namespace lumistra::native::util {

class Dialog {
public:
    using Texts = StringUtil::Texts;
    using OnClosed = std::function<void()>;
    // Gets the kind of dialog ("dialog", "ime", "input" or "lang") and what it shows; answers the player's texts. One that does
    // not wait for them calls onClosed later.
    using Program = std::function<std::optional<Texts>(const Texts& args, const OnClosed& onClosed)>;

    inline static Program program_;

    static std::optional<Texts> ShowHostDialog(const Texts& args, const OnClosed& onClosed = {}) {
        return OnUiThread([&] { return Config::HOST_EDITOR && program_ ? program_(args, onClosed) : std::nullopt; });
    }
};

} // namespace lumistra::native::util
