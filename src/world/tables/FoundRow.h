#pragma once
// A row of a table that the player can find. Most rows begin a game as this says and are saved so; others have their own members
// of these names.

#include "world/save/SavedFields.h"
#include "world/tables/columns/TableRow.h"

#include <string_view>

namespace lumistra {

template <class Columns, class Row>
class FoundRow : public Columns, public SavedRecord<Row> {
public:
    enum { STATE_UNFINDED, STATE_FINDED };

    FoundRow() = default;
    explicit FoundRow(std::string_view line) { TableRow(line).Read<Columns>(*this); }

    void Init() { this->state_ = STATE_UNFINDED, this->new_ = false; }
    void NewGame() {
        static_cast<Row&>(*this).Init();
        this->state_ = this->Check(Columns::FLAG_INIT) ? STATE_FINDED : STATE_UNFINDED;
    }
    void ChangeState(int state) {
        if (this->state_ == STATE_UNFINDED && state != STATE_UNFINDED) this->new_ = true;
        this->state_ = state;
        this->stateCnt_ = 0;
    }
    static void SavedFields(auto& io, auto& self) { io.Short(self.state_), io.Bool(self.new_); }
};

} // namespace lumistra
