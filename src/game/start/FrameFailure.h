#pragma once
// A frame that fails would end the program without a word.

#include <exception>

namespace lumistra {

class FormManagerBase;

// Tells the player, notes the failure for the support, and closes all screens; without any left the program ends.
void EndAfterFailure(FormManagerBase& forms, const std::exception_ptr& error);

} // namespace lumistra
