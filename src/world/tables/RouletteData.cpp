#include "world/tables/RouletteData.h"

#include "text/language/Language.h"

namespace lumistra {

// English texts are longer: they stand in the middle unless they say where.
RouletteData::RouletteData(std::string_view line) {
    TableRow(line).Read(*this);
    if (Language::English() && explain_.find("<po=") == explain_.npos) explain_ = "<po=cm>" + explain_;
}

} // namespace lumistra
