/*
 * Builds a language pack from its text: the English template supplies numbered records, and the
 * pack's entries fill in their translations. The constructor does all the work in a fixed order,
 * first the partial data, then the pack itself, which overrides it, then the formulas that refer
 * to other records. After that it derives the code, title and folders, indexes the records by file
 * and line, picks translations for the built-in texts and sets the scale. The records are shared
 * by reference between the template, the index and the helpers.
 */
#include "text/language/LanguagePack.h"

#include "base/JInteger.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "engine/FontFace.h"
#include "services/Storage.h"
#include "text/language/BuiltInTexts.h"
#include "text/language/TranslationTable.h"
#include "text/richtext/Tags.h"

#include <algorithm>
#include <deque>
#include <optional>
#include <ranges>

namespace lumistra {

using util::StringUtil;

namespace {

// AUTOMATIC marks a scale that still has to be measured; ChooseScale replaces it.
constexpr int AUTOMATIC = -1, MAX_SCALE = 1000; // percent

// Relies on WithoutPosition cutting from the front: as many bytes as it removes are taken from the
// beginning.
std::string PositionTag(std::string_view text) {
    return std::string(text.substr(0, text.size() - text::WithoutPosition(text).size()));
}

// The segment between the position tags of its source, which translators may have left out or written twice.
std::string Positioned(std::string_view segment, const LangPackRecord& record) {
    // Needs a record with at least one source segment, whose tags are the model for the
    // translation.
    const std::string& source = record.From.front();
    const std::string tag = PositionTag(source);
    // With a source tag T, "text" becomes T and "text". If the translator wrote T twice, the loop
    // below removes one after the other until a single one is left.
    std::string result = tag.empty() || segment.starts_with(tag) ? std::string(segment) : tag + std::string(segment);
    if (source.ends_with("</po>") && !result.ends_with("</po>")) result += "</po>";
    while (!tag.empty() && std::string_view(result).substr(tag.size()).starts_with(tag)) result.erase(0, tag.size());
    return result;
}

// Removes blanks at the front only. The offset comes from comparing pointers, which works because
// the trimmed view lies within the same text; a blank text gives an empty view.
std::string_view SkipBlanks(std::string_view text) {
    const std::string_view rest = utf8::Trim(text);
    return rest.empty() ? rest : text.substr(static_cast<std::size_t>(rest.data() - text.data()));
}

// The digit must follow the "#" directly: "#12" counts, "# 12" does not.
bool HasRecordNumber(std::string_view text) {
    for (std::size_t i = text.find('#'); i != text.npos; i = text.find('#', i + 1))
        if (i + 1 < text.size() && text[i + 1] >= '0' && text[i + 1] <= '9') return true;
    return false;
}

// "=" and somewhere behind it the number of a record.
bool IsFormula(std::string_view segment) {
    const std::string_view rest = SkipBlanks(text::WithoutPosition(segment));
    return rest.starts_with('=') && HasRecordNumber(rest);
}

// The record that the segment names and nothing else, or none.
std::optional<std::size_t> Reference(std::string_view segment) {
    std::string_view rest = utf8::Trim(text::WithoutPosition(segment));
    if (!rest.starts_with('=')) return std::nullopt;
    rest = SkipBlanks(rest.substr(1));
    // Looking at two signs only demands that "#" and a digit come right behind the "=" and its
    // blanks. "= #12" names record 12, whereas a "#12" further inside belongs to a formula to be
    // evaluated.
    const std::optional<int> id = HasRecordNumber(rest.substr(0, 2)) ? text::RecordNumber(rest) : std::nullopt;
    if (!id) return std::nullopt;
    return static_cast<std::size_t>(*id);
}

// Works out the record's formulas. False: it takes the translation of another record, which is not settled yet.
bool Settle(LangPackRecord& record, const LangPackRecords& records) {
    for (std::size_t i = 0; i < record.To->size(); ++i) {
        // A copy, since the segment is overwritten with its own result below.
        const std::string segment = (*record.To)[i];
        if (!IsFormula(segment)) continue;
        if (const std::optional<std::size_t> reference = Reference(segment)) {
            // A number beyond the table and an empty slot are treated alike.
            const Ref<LangPackRecord> target = *reference < records.size() ? records[*reference] : nullptr;
            if (!target) return true; // it stays as it is written
            // Only the target's first segment is tested, and a target without any translation
            // counts as settled. Otherwise a record that names itself, or two that name each
            // other, would copy formulas.
            const bool isSettled = target->To->empty() || !IsFormula(target->To->front());
            // Replaces the whole list of segments and not just this one, so nothing is left to do
            // in this record.
            if (isSettled) record.To = target->To;
            return isSettled;
        }
        // It works on what the other record has by now, which may be a formula itself.
        (*record.To)[i] = text::EvaluateFormula(segment, records);
    }
    return true;
}

// The records of the program's own texts, which are known by their Japanese side. Each place of a record serves one row.
class BuiltInRecords {
public:
    BuiltInRecords(const std::vector<Ref<LangPackRecord>>& records, const LangPackTemplate& japanese) {
        // The number of positions is the number of rows a record can still serve.
        for (const Ref<LangPackRecord>& record : records) waiting_.push_back({record, record->Positions.size()});
        // The Japanese template gives the ids for a Japanese text in the order of its records, and
        // Find depends on that order.
        if (const auto library = japanese.files.find(LangPackTemplate::LIBRARY); library != japanese.files.end())
            for (const Ref<LangPackRecord>& record : library->second) ids_[record->From.front()].push_back(record->Id);
    }

    // Gives exactly one result for each row, in the same order. It is none where no record is left
    // or the record has no translation, but in the latter case a place is used up all the same.
    // Used places stay used for later calls.
    std::vector<OptText> Translate(std::span<const text::BuiltInText> rows) {
        std::vector<OptText> translations;
        for (const text::BuiltInText& row : rows) {
            OptText& translation = translations.emplace_back();
            const Place place = Find(row);
            if (place == waiting_.end()) continue;
            if (!place->record->To->empty()) translation = place->record->To->front();
            if (--place->places == 0) waiting_.erase(place);
        }
        return translations;
    }

private:
    struct Waiting {
        Ref<LangPackRecord> record;
        std::size_t places;
    };
    using Place = std::vector<Waiting>::iterator;

    // Several records may have the same Japanese text, say 4, 7 and 9. The template lists rows backwards, so those with this text
    // take 9, then 7, then 4; any further row stays in English.
    Place Find(const text::BuiltInText& row) {
        const auto ids = ids_.find(row.japanese);
        if (ids == ids_.end()) return FindEnglish(row.english);
        // The first id is looked up at once but handed out last. When its record is used up, the
        // search ends here and the row gets no translation.
        const Place first = FindId(ids->second.front());
        if (first == waiting_.end()) return first;
        for (const int id : ids->second | std::views::drop(1) | std::views::reverse)
            if (const Place last = FindId(id); last != waiting_.end()) return last;
        return first;
    }
    Place FindId(int id) {
        return std::ranges::find_if(waiting_, [id](const Waiting& entry) { return entry.record->Id == id; });
    }
    Place FindEnglish(std::string_view text) { // the last one
        const auto last = std::find_if(waiting_.rbegin(), waiting_.rend(), [&](const Waiting& entry) {
            return entry.record->From.front() == text && !entry.record->To->empty();
        });
        // A reverse iterator's base lies one element behind it, so one step further gives the
        // element itself. At rend that step is not allowed, hence the test.
        return last == waiting_.rend() ? waiting_.end() : std::next(last).base();
    }

    std::vector<Waiting> waiting_;
    std::map<std::string, std::vector<int>, std::less<>> ids_; // by Japanese text
};

// Languages that need more room than English are drawn smaller, by the mean of about twenty longer texts.
int AutomaticScale(const std::vector<Ref<LangPackRecord>>& records) {
    // The widths of source and translation are compared: 360 against 400 gives 90 percent. A mean
    // of 96 or more counts as 100, and one below 75 is raised to 75.
    constexpr int SAMPLES = 20, SHORTEST = 50, LONGEST = 199, NEARLY_FULL = 96, SMALLEST = 75;
    std::vector<Ref<LangPackRecord>> candidates;
    for (const Ref<LangPackRecord>& record : records) {
        const int length = StringEx::Length(record->From.front());
        // Only records with a single segment on both sides are compared, so that the two texts
        // correspond.
        if (record->From.size() == 1 && record->To->size() == 1 && length >= SHORTEST && length <= LONGEST)
            candidates.push_back(record);
    }
    if (candidates.empty()) return 100;

    const Ptr<const engine::FontFace> font = engine::FontFace::Find("Fonts/default-en");
    const auto width = [&](const std::string& text) {
        int sum = 0;
        for (const char32_t sign : utf8::ToCodePoints(text::RemoveTags(text))) sum += font->Width(sign);
        return sum;
    };
    // 45 candidates give a step of 2 and 23 samples; up to 39 candidates, the step is 1 and each
    // one is measured.
    const std::size_t step = std::max<std::size_t>(candidates.size() / SAMPLES, 1);
    int sum = 0, count = 0;
    for (std::size_t i = 0; i < candidates.size(); i += step, ++count) {
        const int translated = width(candidates[i]->To->front());
        // A translation without width adds 0 instead of dividing by zero, but it still counts in
        // the mean.
        sum += translated ? 100 * width(candidates[i]->From.front()) / translated : 0;
    }
    const int mean = sum / count;
    return mean >= NEARLY_FULL ? 100 : std::max(mean, SMALLEST);
}

} // namespace

// A missing template ends the construction of the pack with an exception.
std::string LanguagePack::ReadTemplate(std::string_view name) {
    const OptBytes data = Storage::Read(Storage::MEDIA_RESOURCE, false, name);
    if (!data) throw IOException(std::string(name) + " is missing");
    return StringUtil::WithoutReturns(StringUtil::GetString(*data));
}

LanguagePack::LanguagePack(const Bytes& data, const OptBytes& partialData)
    : template_(LangPackTemplate::Read(ReadTemplate("language_pack_template_en.txt"))), scale_(AUTOMATIC) {
    // The partial data must come first: a record named in both then keeps the pack's version, and
    // one named only here keeps this one.
    if (partialData) Apply(text::ReadPack(*partialData));
    Apply(text::ReadPack(data));
    // Has to wait for both sources, as a formula may refer to a record that the second one
    // changes, and must come before the built-in texts and the scale, which read the finished
    // translations.
    Resolve();
    code_ = CleanCode(code_);
    // "ZH-tw" becomes "zh-TW". A code with more or fewer than two parts keeps its letters as they
    // are.
    if (const std::vector<std::string> parts = StringUtil::Pieces(code_, "-"); parts.size() == 2)
        code_ = StringEx::ToLowerCase(parts[0]) + "-" + StringEx::ToUpperCase(parts[1]);
    if (title_.empty()) title_ = code_;

    // The most special folder comes first: "zh-HK" gives "zh-HK", "zh-TW" and "zh". Without a code
    // the list stays empty.
    if (!code_.empty()) folders_.push_back(code_);
    if (code_ == "zh-SG") folders_.push_back("zh-CN");
    if (code_ == "zh-HK" || code_ == "zh-MO") folders_.push_back("zh-TW");
    if (const std::size_t dash = code_.find('-'); dash != code_.npos) folders_.push_back(code_.substr(0, dash));

    IndexLines();
    TranslateBuiltInTexts();
    ChooseScale();
}

// Everything but ASCII letters and "-" is dropped, digits and path separators included. "zh_TW"
// thus becomes "zhTW", which has no region any more.
std::string LanguagePack::CleanCode(std::string_view code) {
    std::string clean;
    for (const char c : code)
        if ((c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-') clean += c;
    return clean;
}

void LanguagePack::Apply(std::string_view source) {
    const std::string plain = StringUtil::WithoutReturns(source);
    Ref<LangPackRecord> record;
    text::PackEntry entry;
    for (std::size_t position = 0; text::NextEntry(plain, position, entry);) {
        if (entry.key.starts_with('@')) {
            ApplyHeader(entry);
            continue;
        }
        const std::optional<int> id = text::RecordNumber(entry.key);
        if (!id && !entry.key.empty()) continue;
        if (id) {
            CheckIndex(*id, template_.records.size());
            record = template_.records[*id];
            // The old segments go when a number appears, so a later source replaces a translation
            // and does not append to it. Entries without a key then add further segments to the
            // same record. If the slot is empty, record is null and they are dropped.
            if (record) record->To->clear();
        }
        // A doubled quotation mark stands for a single one.
        if (record) record->To->push_back(Positioned(StringUtil::Replace(entry.value, "\"\"", "\""), *record));
    }
}

void LanguagePack::ApplyHeader(const text::PackEntry& entry) {
    if (entry.key == "@title") title_ = entry.value;
    if (entry.key == "@language") code_ = entry.value;
    if (entry.key == "@author") author_ = entry.value;
    if (entry.key != "@scale") return;
    std::string value = entry.value;
    if (value.ends_with('%')) value.pop_back();
    const bool isAutomatic = StringEx::EqualsIgnoreCase(value, "auto");
    // "90%" gives 90, "5000" is cut to 1000 and an unreadable value gives 100. Zero passes through
    // here and is turned into 100 by ChooseScale.
    scale_ = isAutomatic ? AUTOMATIC : std::min(JInteger::TryParseInt(value).value_or(100), MAX_SCALE);
}

// Records that take the translation of another one wait until that one is settled. What only waits for each other stays as
// it is written.
void LanguagePack::Resolve() {
    const LangPackRecords& records = template_.records;
    std::deque<Ref<LangPackRecord>> queue;
    for (const Ref<LangPackRecord>& record : records)
        if (record) queue.push_back(record);

    // "idle" counts the records put back since the last success. Once it exceeds the queue's
    // length, a whole round has brought nothing and the rest can never settle. If 5 names 7 and 7
    // names 9, then 5 waits for one round until 7 has taken over the text of 9.
    for (std::size_t idle = 0; !queue.empty() && idle <= queue.size();) {
        const Ref<LangPackRecord> record = queue.front();
        queue.pop_front();
        if (Settle(*record, records)) {
            idle = 0;
        } else {
            ++idle;
            queue.push_back(record);
        }
    }
}

void LanguagePack::IndexLines() {
    for (const auto& [file, records] : template_.files) {
        Lines& lines = lines_[file];
        for (const Ref<LangPackRecord>& record : records) {
            for (const LangPackRecord::Position& position : record->Positions) {
                const std::size_t line = static_cast<std::size_t>(position.Line);
                if (line >= lines.size()) lines.resize(line + 1);
                lines[line].push_back({position.Segment, record});
            }
        }
        for (auto& line : lines)
            std::stable_sort(line.begin(), line.end(),
                             [](const RecordPosition& a, const RecordPosition& b) { return a.Segment < b.Segment; });
    }
}

void LanguagePack::TranslateBuiltInTexts() {
    const auto library = template_.files.find(LangPackTemplate::LIBRARY);
    if (library == template_.files.end()) return;
    BuiltInRecords records(library->second, LangPackTemplate::Read(ReadTemplate("language_pack_template_ja.txt")));
    // Both calls draw on the same records, so texts come before labels: a label gets only places
    // that the texts have left over.
    builtInTranslations_ = records.Translate(text::BuiltInTranslations());
    builtInSoftLabels_ = records.Translate(text::BuiltInSoftLabels());
}

void LanguagePack::ChooseScale() {
    constexpr float THAI = 0.85f; // which has signs above and below its letters
    const auto texts = template_.files.find("text");
    if (scale_ == AUTOMATIC && texts != template_.files.end()) scale_ = AutomaticScale(texts->second);
    // Also catches a scale that is still AUTOMATIC because the template has no "text" file.
    if (scale_ <= 0) scale_ = 100;
    // Comes last so that it applies to a measured scale as well as to a given one: 100 becomes 85,
    // and a tiny scale that would be cut to 0 stays at 1.
    if (StringEx::ToLowerCase(code_).starts_with("th")) scale_ = std::max(static_cast<int>(static_cast<float>(scale_) * THAI), 1);
}

} // namespace lumistra
