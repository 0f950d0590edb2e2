#pragma once
// The support's screen: sends saved games with what is known about the last failure, or fetches what the support has prepared.

#include "core/Array.h"
#include "game/kit/Work.h"
#include "game/service/ServiceForm.h"
#include "game/service/SupportTransport.h"

#include <memory>
#include <string>
#include <vector>

namespace lumistra {

class SpForm : public ServiceForm {
public:
    explicit SpForm(std::string tag = {}); // of what ended the game
    const char* ClassName() const override { return "SpForm"; }
    std::string ToString() const override { return upload_ ? "SpForm:1" : download_ ? "SpForm:2" : "SpForm:0"; }
    bool IsShowLowerForm() const override { return false; } // which may have failed

protected:
    void SetUp() override;
    void Step() override;
    void Paint(Graphics& g) override;

private:
    struct Command {
        int id; // the content of a SupportPackage, or FETCH
        std::string label{}, name{}, when{}, money{};
        int size = -1; // of what is stored; -1: nothing
    };

    bool IsTravelling() const { return upload_ || download_; } // or has failed, and may be tried again
    void AddGame(int id, const char* label);
    void Decide(const Command& command);
    void AskForCode();
    void Send(int id);
    void Run();
    void TakeOutcome(bool isDone);
    void EndSending();
    void Install(const Bytes& data);
    void AskWhether(const std::string& text);
    void TakeAnswer(bool agrees);
    int Ask(int type, std::string_view title, const std::string& text) const;
    void PaintProgress(Graphics& g) const;

    const std::string tag_;
    std::string code_; // as it was entered last, to try it again
    std::vector<Command> commands_;
    std::shared_ptr<SaveUpload> upload_;
    std::shared_ptr<SaveDownload> download_;
    Work<bool> work_;
};

} // namespace lumistra
