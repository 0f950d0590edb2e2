#pragma once
// Moves all games of a player to another device. The old device keeps the code under which they lie at the service, and shows it
// until the new one has fetched them.

#include "base/Single.h"
#include "core/Array.h"
#include "core/Ref.h"
#include "game/kit/Work.h"
#include "services/PropertyNames.h"

#include <cstdint>
#include <string>

namespace lumistra {

class FormBase;
class Graphics;
class SubForm;
class TouchEvent;

class Migration : public Single<Migration> {
public:
    enum { MIGSAVEI_MIGRATION_VER, MIGSAVEI_MIGRATION_STATE, MIGSAVEI_FORCE_MIGRATION, MIGSAVEI_END };
    enum State { STATE_NONE = -1, STATE_SENT, STATE_MOVED }; // anything else that the service answers is none, too

    Migration();

    Bytes Write();
    void Load(const Bytes& data);

    bool IsMigrationStarted() const { return GetState() == STATE_SENT || GetState() == STATE_MOVED; }
    int GetState() const;
    std::string GetCode() const;
    void SetState(int state);            // and stores it
    void Begin(const std::string& code); // the games lie at the service

    // What a screen of the old device calls each frame; the game has none yet. False: play rests.
    bool Update(const FormBase& form);
    void Draw(Graphics& g) const;

    static void DrawButton(Graphics& g, int x, int y);
    static bool OnTouchEvent(const TouchEvent& e); // false: the button was touched

    // What the service says to a failed request, if it was asked at all.
    static constexpr const char* FAILURE = "エラーが発生しました";
    static std::string FailureText(const auto& outcome) { return outcome.code == Http::HTTP_OK ? FAILURE : outcome.text; }

    // Everything that moves: all records, behind their lengths.
    static Bytes PackRecords();
    static void InstallRecords(const Bytes& data); // all or none; fails when a record is no save

private:
    void TakeAnswers();
    void AskForState();

    Ref<SecureProperty> migSave_;
    Ref<SubForm> dialog_;                 // asks the player whether to take the move back
    std::int64_t migrationCheckTime_ = 0; // when the service was last asked for the state
    Work<int> asking_, cancelling_;       // both answer the state
};

} // namespace lumistra
