#pragma once
// One piece of slow work on a worker, asked once a frame how it went:
//
//     asking_.Start([code] { return ZelunBase::ConnectGift(code); });
//     ...
//     if (const auto answer = asking_.Take()) answer->value ? Show(*answer->value) : Tell(answer->text);
//
// The work holds copies of what it needs, never the screen, which may have gone.

#include "base/JThread.h"
#include "services/Http.h"

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>

namespace lumistra {

template <class T>
class Work {
public:
    struct Outcome {
        std::optional<T> value; // none: it failed
        std::exception_ptr error;
        int code = 0;     // the service's own; only the thread that asked can tell it
        std::string text; // for the player
    };

    void Start(std::function<T()> work) {
        run_ = std::make_shared<Run>();
        JThread([run = run_, work = std::move(work)] {
            try {
                run->outcome.value = work();
            } catch (const std::exception&) {
                run->outcome.error = std::current_exception();
                run->outcome.code = Http::PopErrorCode();
                run->outcome.text = Http::PopErrorText();
                if (run->outcome.text.empty()) run->outcome.text = "通信に失敗しました";
            }
            run->isDone = true;
        }).Start();
    }
    bool IsRunning() const { return run_ != nullptr; } // until its outcome is taken
    std::optional<Outcome> Take() {
        if (!run_ || !run_->isDone) return std::nullopt;
        return std::move(std::exchange(run_, nullptr)->outcome);
    }

private:
    struct Run {
        std::atomic<bool> isDone{false};
        Outcome outcome;
    };
    std::shared_ptr<Run> run_;
};

} // namespace lumistra
