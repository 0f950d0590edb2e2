#pragma once
// A language pack that is in force. It never changes once it is loaded; a pack that cannot be loaded throws and leaves nothing.

#include "core/Array.h"
#include "core/Ref.h"
#include "core/Utf8.h"
#include "text/language/LangPackRecord.h"

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

using LangPackFormats = std::map<std::string, LangPackFormat, std::less<>>; // by lower-case name of the resource

class LanguagePack {
public:
    // The second file of a pack holds what the first one does not translate.
    LanguagePack(const Bytes& data, const OptBytes& partialData);

    const std::string& Author() const { return author_; }
    const std::string& Code() const { return code_; }
    const std::string& Title() const { return title_; }
    int Scale() const { return scale_; }                                 // of all texts, in percent
    const std::vector<std::string>& Folders() const { return folders_; } // of pictures and texts made for it, most special first

    // The translations of the program's own texts, row by row; none where the pack leaves the English one.
    const std::vector<OptText>& BuiltInTranslations() const { return builtInTranslations_; }
    const std::vector<OptText>& BuiltInSoftLabels() const { return builtInSoftLabels_; }

    // A text resource in the pack's language, or none where it stays as it is.
    OptBytes Convert(std::string_view file, std::span<const std::uint8_t> data, const LangPackFormats& formats) const;

    const LangPackRecords& Records() const { return template_.records; }
    static std::string ReadTemplate(std::string_view name); // throws where it is missing

    static LanguagePackInfo ReadInfo(std::span<const std::uint8_t> data);
    static std::string CleanCode(std::string_view code); // only the signs that a language code has

private:
    struct RecordPosition {
        int Segment;
        Ref<const LangPackRecord> Record;
    };
    using Lines = std::vector<std::vector<RecordPosition>>; // what stands on each line, from the left

    void Apply(std::string_view source);
    void ApplyHeader(const text::PackEntry& entry);
    void Resolve();
    void IndexLines();
    void TranslateBuiltInTexts();
    void ChooseScale();
    std::string ConvertLine(const std::string& line, const std::vector<RecordPosition>& positions,
                            const std::string& separator) const;

    LangPackTemplate template_;
    std::string author_ = "Omvara", code_ = "en-US", title_ = "English";
    int scale_;
    std::vector<std::string> folders_;
    std::map<std::string, Lines, std::less<>> lines_;
    std::vector<OptText> builtInTranslations_, builtInSoftLabels_;
};

} // namespace lumistra
