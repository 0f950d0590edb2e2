/*
 * Gathers files and numbered entries by archive, and Write then packs each archive into one jar.
 * Sets that name the same archive share its files, but have lists of their own if their list names
 * differ.
 */
#include "tools/packer/ResourceSets.h"

#include "tools/packer/PackedFiles.h"
#include "tools/packer/Source.h"

namespace lumistra::packer {

std::string ResourceSets::ListText(const std::map<int, std::string>& entries) {
    std::string text;
    // The map gives the numbers in rising order. The line break stands between entries, so the
    // text does not end with one.
    for (const auto& [number, entry] : entries) {
        if (!text.empty()) text += '\n';
        text += std::to_string(number) + '\t' + entry;
    }
    return text;
}

void ResourceSets::AddFile(const SetName& set, const std::string& name, const Bytes& content, const SourceLine& source) {
    // emplace leaves a file that is there already untouched, and then its content is compared.
    const auto [file, isNew] = archives_[set.archive].files.emplace(name, content);
    if (!isNew && file->second != content) source.Fail("the set has another file called " + name);
}

void ResourceSets::AddEntry(const SetName& set, const char* kind, int number, const std::string& entry,
                            const SourceLine& source) {
    // "img" with the list "a" becomes "img_a.inf", without a list "img.inf". Numbers are unique
    // within such a list, so a picture and an animation may share one.
    const std::string list = std::string(kind) + (set.list.empty() ? "" : "_" + set.list) + ".inf";
    if (!archives_[set.archive].lists[list].emplace(number, entry).second)
        source.Fail("number " + std::to_string(number) + " of " + list + " is taken");
}

void ResourceSets::Write(const PackedFiles& files) const {
    for (const auto& [name, archive] : archives_) {
        JarWriter jar;
        for (const auto& [list, entries] : archive.lists) jar.Add(list, ListText(entries));
        for (const auto& [file, content] : archive.files) jar.Add(file, content);
        files.Write(name == FRAMEWORK ? name : name + ".dat", jar.Write()); // without an ending it is stored plain
    }
}

} // namespace lumistra::packer
