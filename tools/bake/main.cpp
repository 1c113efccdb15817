// bake PROJECT OUT [ICONS]: makes the pictures and sounds that the lists under PROJECT/assets ask for, from the art
// that is installed, and writes them to OUT/baked with an index of each (pictures.json, sounds.json). ICONS is the file
// of the icon package. Only what changed is made anew. Art that isn't installed is left out, with a line in the log.

#include "Bake.h"
#include "engine/Log.h"

#include <iostream>

int main(int count, char** arguments) {
    if (count < 3) return std::cerr << "bake PROJECT OUT [ICONS]\n", 2;
    try {
        if (size_t made = Bake(arguments[1], arguments[2], Packages::Find(count > 3 ? arguments[3] : "")))
            std::cout << "Baked " << made << " pictures and sounds\n";
    } catch (const std::exception& problem) {
        Engine::Log::Error("{}", problem.what());
        return 1;
    }
}
