#pragma once
// The list of all texts for players who translate the program: each with a number, its place in the packed tables, and what it
// says in Japanese or English. A language pack names texts by these numbers.

#include <string>
#include <string_view>

namespace lumistra::packer {

class PackedFiles;

class TranslatorTemplate {
public:
    void AddBuiltInTexts(); // of the framework's own screens
    // A table whose rows hold a text and its English.
    void AddTexts(std::string_view table, std::string_view rows);
    // A table that is packed in both languages. Cells that differ are texts.
    void AddCopies(std::string_view table, std::string_view japanese, std::string_view english, char rowEnd);
    void Write(const PackedFiles& files) const;

private:
    void AddFormat(std::string_view table, char rowEnd);
    void Add(std::string_view table, std::size_t row, std::size_t cell, std::string_view japanese, std::string_view english);

    std::string japanese_, english_, formats_;
    int count_ = 0;
};

} // namespace lumistra::packer
