/*
 * Keeps two tables of texts and tells them apart by number: those from the file lie below
 * USERHEAD, registered ones start there. Inside the second table the numbers count from 0, and
 * Regist and Get add or subtract USERHEAD. Only registered texts are saved, with their tags; the
 * present tag is not.
 */
#include "text/widgets/TextTable.h"

#include "base/JInteger.h"
#include "base/JString.h"
#include "base/StringUtil.h"
#include "services/JarInflater.h"
#include "services/StreamUtil.h"

#include <algorithm>
#include <vector>

namespace lumistra {

using util::StringUtil;

namespace {

struct TextData {
    int id;
    OptText tag, text;
};

bool HasText(const std::optional<TextData>& slot) {
    return slot.has_value();
}

class Table {
public:
    // The first slot that is free, or a new one.
    int FreeSlot() const { return static_cast<int>(std::ranges::find_if_not(slots_, HasText) - slots_.begin()); }
    // The number is also the index, so gaps stay as empty slots: number 5 in an empty table makes
    // six slots. The upper limit keeps file numbers out of the registered range.
    void Put(TextData data) {
        constexpr int MOST = TextTable::USERHEAD;
        if (data.id < 0 || data.id >= MOST) throw OutOfRangeException("a text has the number " + JString::ValueOf(data.id));
        const auto index = static_cast<std::size_t>(data.id);
        if (index >= slots_.size()) slots_.resize(index + 1);
        slots_[index] = std::move(data);
    }
    OptText Get(int index) const {
        const auto slot = static_cast<std::size_t>(index);
        return slot < slots_.size() && slots_[slot] ? slots_[slot]->text : std::nullopt;
    }

    std::vector<std::optional<TextData>> slots_;
};

Table system_, user_;
std::string tag_;

// "12", a tag and a text, with tabs between them.
void ReadLine(const std::string& line) {
    // "12\tA\tHi" has its tabs at 2 and 4 and gives 12, "A" and "Hi". Lines with fewer than two
    // tabs are skipped; further tabs belong to the text.
    const std::size_t tag = line.find('\t'), text = tag == line.npos ? line.npos : line.find('\t', tag + 1);
    if (text == line.npos) return;
    const auto part = [&](std::size_t from, std::size_t length) {
        return StringUtil::Replace(std::string_view(line).substr(from, length), "\\n", "\n");
    };
    try {
        system_.Put({JInteger::ParseInt(line.substr(0, tag)), part(tag + 1, text - tag - 1), part(text + 1, line.npos)});
    } catch (const Exception&) { // a damaged line costs only itself
    }
}

} // namespace

void TextTable::SetTag(std::string tag) {
    tag_ = std::move(tag);
}

int TextTable::Regist(const OptText& text) {
    // The same text under the same tag keeps its number; under another tag it gets its own.
    for (const auto& slot : user_.slots_)
        if (slot && slot->tag == tag_ && slot->text == text) return slot->id + USERHEAD;
    const int id = user_.FreeSlot();
    user_.Put({id, tag_, text});
    return id + USERHEAD;
}

OptText TextTable::Get(int id) {
    if (id < 0) return std::nullopt;
    return id >= USERHEAD ? user_.Get(id - USERHEAD) : system_.Get(id);
}

void TextTable::Clear() {
    // Slots are emptied, not erased, so the other texts keep their numbers. Regist fills the gaps
    // again, so a number from before Clear may later name another text.
    for (auto& slot : user_.slots_)
        if (slot && slot->tag == tag_) slot.reset();
}

void TextTable::Load(const JarInflater& jar) {
    system_ = {};
    const OptBytes file = jar.GetData("strtbl.txt");
    if (!file) return;
    for (const std::string& line : StringUtil::Pieces(JString::New(*file), "\n")) ReadLine(line);
}

void TextTable::Serialize(OutputStream& stream) {
    const auto& slots = user_.slots_;
    // The count comes first, and each text carries its number because gaps are left out.
    // Deserialize reads in this same order.
    StreamUtil::WriteInt(stream, static_cast<int>(std::ranges::count_if(slots, HasText)));
    for (const auto& slot : slots) {
        if (!slot) continue;
        StreamUtil::WriteInt(stream, slot->id);
        StreamUtil::WriteString(stream, slot->tag);
        StreamUtil::WriteString(stream, slot->text);
    }
}

void TextTable::Deserialize(InputStream& stream) {
    user_ = {};
    // A stream with nothing left gives an empty table.
    if (!stream.HasMore()) return;
    for (int count = StreamUtil::ReadInt(stream); count > 0; --count) {
        const int id = StreamUtil::ReadInt(stream);
        const OptText tag = StreamUtil::ReadString(stream);
        user_.Put({id, tag, StreamUtil::ReadString(stream)});
    }
}

} // namespace lumistra
