#pragma once
// Reads the block form in which pictures and sounds are described: a head line, then indented lines, each of them words
// separated by blanks. Whatever is wrong in a source is a SourceException that names the place.

#include "core/Errors.h"

#include <charconv>
#include <cstddef>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::packer {

LUMISTRA_EXCEPTION(SourceException, Exception);

// The number that the whole text is, or none. Whole numbers may have another base than 10.
template <class T = long long, class... Base>
std::optional<T> ToNumber(std::string_view text, Base... base) {
    T value{};
    const char* const textEnd = text.data() + text.size();
    const auto [end, error] = std::from_chars(text.data(), textEnd, value, base...);
    return error == std::errc() && end == textEnd ? std::optional(value) : std::nullopt;
}

// What is wrong in several places, told together.
class Faults {
public:
    void Add(const std::string& place, std::string_view fault);
    void Tell() const; // a SourceException, if there are any

private:
    std::string text_; // a line each
};

// The words of a line, which its reader takes from left to right.
class SourceLine {
public:
    SourceLine(std::string file, int number, std::vector<std::string> words);

    const std::string& File() const { return file_; }
    std::string Place() const { return file_ + ":" + std::to_string(number_); }
    bool HasMore() const { return next_ < words_.size(); }
    std::string Text();
    int Number(int least, int most);
    double Real(double least, double most);
    bool Accept(std::string_view word); // takes the next word when it is this one
    bool HasName() const;               // the next word begins with a capital
    void End() const;                   // more words are a mistake
    // The same place, other words. A mistake in them also names the line that gave them.
    SourceLine With(const std::function<std::string(const std::string&)>& change, const SourceLine& giver) const;
    [[noreturn]] void Fail(const std::string& fault) const;

private:
    std::string file_;
    int number_; // of the line, from 1 on
    std::vector<std::string> words_;
    std::size_t next_ = 0;
    std::string giver_; // the place that some of the words come from, and where that one has its own from
};

struct SourceBlock {
    SourceLine head;
    std::vector<SourceLine> lines;
};

std::vector<SourceBlock> ReadBlocks(const std::string& file, std::string_view text);

// A row of texts that are separated by tabs.
struct SourceRow {
    SourceLine place;
    std::vector<std::string> cells;
};

// Empty lines and those that begin with "# " are no rows.
std::vector<SourceRow> ReadRows(const std::string& file);

// The whole source; a missing one is a mistake of the line that names it.
std::string ReadSource(const std::string& file);

} // namespace lumistra::packer
