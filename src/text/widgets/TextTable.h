#pragma once
// Numbers for texts, so that records carry a number where a text would repeat. Texts are the system's, from a file, or are
// registered while the program runs, each under the tag that is set then. UI thread only.

#include "core/Utf8.h"

#include <string>

namespace lumistra {

class InputStream;
class JarInflater;
class OutputStream;

class TextTable {
public:
    static constexpr int USERHEAD = 1000000; // the first number of a registered text

    static void SetTag(std::string tag);
    static int Regist(const OptText& text);
    static OptText Get(int id); // none for a number without a text
    static void Clear();        // forgets the texts of the present tag

    static void Load(const JarInflater& jar); // the system's texts
    static void Serialize(OutputStream& stream);
    static void Deserialize(InputStream& stream);
};

} // namespace lumistra
