// Shows drawings as PNG files, so that their author sees them while drawing.

#include "engine/Files.h"
#include "tools/art/Drawings.h"

#include <cstdio>
#include <span>

int main(int count, char** arguments) {
    using namespace lumistra;
    const std::span words(arguments, static_cast<std::size_t>(count));
    // The program's own name counts too, so four words mean at least one drawing.
    if (words.size() < 4) {
        std::fputs("art SOURCES FOLDER DRAWING...\n"
                   "  writes drawings as FOLDER/DRAWING.png\n",
                   stderr);
        return 2;
    }
    try {
        const art::Drawings drawings(words[1]);
        // The first drawing that fails ends the run with 1; files written before it stay.
        for (const char* name : words.subspan(3)) {
            // Mistakes need a line to be blamed on, and here the program's name stands in for a
            // source file.
            const packer::SourceLine asked(words[0], 0, {});
            engine::Files::Write(std::string(words[2]) + "/" + name + ".png", drawings.Png(name, asked));
        }
        return 0;
    } catch (const Exception& e) {
        std::fprintf(stderr, "%s\n", e.Message().c_str());
        return 1;
    }
}
