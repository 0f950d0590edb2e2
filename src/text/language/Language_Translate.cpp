// The language in force and its translations, kept for as long as they are asked for.

#include "base/JLocale.h"
#include "base/StringUtil.h"
#include "core/Finally.h"
#include "core/Lasting.h"
#include "services/Config.h"
#include "text/language/ConsoleTexts.h"
#include "text/language/Language.h"
#include "text/language/LanguageState.h"

#include <atomic>
#include <mutex>
#include <unordered_map>

namespace lumistra {

namespace {

constexpr int UNUSED_FRAMES = 20; // after so many frames without a question a translation is forgotten

// A source, and the arguments of its placeholders where it has been filled.
template <class Text>
struct Key {
    Text source, args;
    bool isFilled;
};
struct KeyHash {
    using is_transparent = void;
    std::size_t operator()(const auto& key) const {
        const std::size_t hash = std::hash<std::string_view>()(key.source);
        return key.isFilled ? hash * 31 + std::hash<std::string_view>()(key.args) + 1 : hash;
    }
};
struct KeyEqual {
    using is_transparent = void;
    bool operator()(const auto& a, const auto& b) const {
        return a.isFilled == b.isFilled && std::string_view(a.source) == b.source && std::string_view(a.args) == b.args;
    }
};
struct Translation {
    Ref<const std::string> result;
    int frame; // in which it was last asked for
};

// The language in force, with what was translated into it lately. A thread that changes the language works on a copy, next_:
// until it is done, that copy is the language for this thread alone, and none of its translations are kept.
class LanguageInForce {
    inline static thread_local Ref<text::LanguageState> next_;

public:
    Ref<const text::LanguageState> Current() {
        if (next_) return next_;
        const std::lock_guard lock(lock_);
        return LockedCurrent();
    }
    void Change(const std::function<void(text::LanguageState&)>& change) {
        if (next_) return change(*next_); // part of a larger change
        const std::lock_guard one(lockChange_);
        next_ = New<text::LanguageState>(*Current());
        const Finally end{[] { next_ = nullptr; }};
        change(*next_);
        next_->Complete();
        const std::lock_guard lock(lock_);
        Put(next_);
    }
    void Forget() {
        const std::lock_guard lock(lock_);
        current_ = nullptr;
        cache_.clear();
        base_ = UNKNOWN;
    }
    int Base() {
        if (next_) return next_->base;
        const int base = base_.load(std::memory_order_relaxed);
        return base == UNKNOWN ? Current()->base : base;
    }

    // Counts the languages that were in force.
    int Revision() const { return revision_.load(std::memory_order_acquire); }

    // A translation that is known, or else the language to make it of.
    struct Answer {
        Ref<const std::string> known;
        Ref<const text::LanguageState> language;
    };
    Answer Find(const Key<std::string_view>& key) {
        if (next_) return {nullptr, next_};
        const std::lock_guard lock(lock_);
        if (!cache_.empty()) {
            if (const auto found = cache_.find(key); found != cache_.end()) {
                found->second.frame = frame_;
                return {found->second.result, nullptr};
            }
        }
        return {nullptr, LockedCurrent()};
    }
    Ref<const std::string> Remember(const Key<std::string_view>& key, std::string translation,
                                    const Ref<const text::LanguageState>& language) {
        const auto result = New<const std::string>(std::move(translation));
        const std::lock_guard lock(lock_);
        // The language may have changed meanwhile; then the result is not for keeps.
        if (language == current_)
            cache_.try_emplace(Key<std::string>{std::string(key.source), std::string(key.args), key.isFilled}, result, frame_);
        return result;
    }
    void EndFrame() {
        const std::lock_guard lock(lock_);
        ++frame_;
        std::erase_if(cache_, [this](const auto& entry) { return frame_ - entry.second.frame >= UNUSED_FRAMES; });
    }
    void ClearCache() {
        const std::lock_guard lock(lock_);
        cache_.clear();
    }

private:
    static constexpr int UNKNOWN = -1;

    const Ref<const text::LanguageState>& LockedCurrent() {
        if (!current_) {
            const Ref<text::LanguageState> first = New<text::LanguageState>();
            first->base = text::DeviceLanguage();
            Put(first);
        }
        return current_;
    }
    void Put(Ref<const text::LanguageState> state) {
        base_ = state->base;
        current_ = std::move(state);
        cache_.clear();
        revision_.fetch_add(1, std::memory_order_release);
    }

    std::mutex lock_, lockChange_;
    Ref<const text::LanguageState> current_;
    std::atomic<int> base_{UNKNOWN}, revision_{0};
    std::unordered_map<Key<std::string>, Translation, KeyHash, KeyEqual> cache_;
    int frame_ = 0;
};

constexpr auto& InForce = Only<LanguageInForce>;

} // namespace

Ref<const text::LanguageState> text::CurrentLanguage() {
    return InForce().Current();
}
void text::ChangeLanguage(const std::function<void(LanguageState&)>& change) {
    InForce().Change(change);
}
void text::ForgetLanguage() {
    InForce().Forget();
}
int text::DeviceLanguage() {
    if (Config::LANGUAGE != LanguageConfig::MultiLanguage) return Config::LANGUAGE;
    return Config::LANG_EN_ENABLE && Config::TRANSLATE ? Language::Get(JLocale::GetDefault()) : Language::JAPANESE;
}

int Language::Get() {
    return InForce().Base();
}

int Language::Revision() {
    return InForce().Revision();
}

Ref<const std::string> Language::FindTranslation(std::string_view text, bool tabCheck) {
    const Key<std::string_view> key{text, {}, false}; // without tabCheck: who passes false has no tabs in the text
    LanguageInForce::Answer answer = InForce().Find(key);
    if (answer.known || answer.language->LeavesAsIs(text)) return std::move(answer.known);
    return InForce().Remember(key, answer.language->Translate(text, tabCheck), answer.language);
}

std::string Language::TranslateText(std::string_view text, bool tabCheck) {
    const Ref<const std::string> translation = FindTranslation(text, tabCheck);
    return translation ? *translation : std::string(text);
}

std::string Language::LT(std::string_view text, std::string_view arg) {
    const Key<std::string_view> key{text, arg, true};
    const auto [known, language] = InForce().Find(key);
    if (known) return *known;
    return *InForce().Remember(key, util::StringUtil::Replace(TranslateText(text, true), arg), language);
}

std::string Language::TranslateSoftLabel(std::string_view softlabel) {
    return text::CurrentLanguage()->TranslateSoftLabel(softlabel);
}

bool Language::TranslateConsoleText(std::string_view text, std::string& to) {
    const OptText wording = text::FindConsoleText(*text::CurrentLanguage()->consoleTexts, text);
    to = wording ? *wording : std::string(text);
    return wording.has_value();
}

void Language::RemoveExpiredTranslateCache() {
    InForce().EndFrame();
}
void Language::ClearCache() {
    InForce().ClearCache();
}

} // namespace lumistra
