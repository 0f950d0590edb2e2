#pragma once
// A small application with one surface full of forms. It keeps a journal of every call, in which a test can interfere:
//
//     Start();
//     app.on["A.Draw"] = [] { throw Exception("broken"); return true; };
//     app.Push("A");
//     host->Frames();
//     EXPECT_EQ(app.Journal("A."), Texts({"A.Init", "A.Update", "A.Draw"}));

#include "app/FormBase.h"
#include "app/FormManagerBase.h"
#include "core/Ref.h"
#include "tests/support/ApplicationRun.h"
#include "tests/support/TestHost.h"

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra::test {

using Texts = std::vector<std::string>;

class TestApplication : public IApplication {
public:
    class Forms : public FormManagerBase {
    public:
        explicit Forms(TestApplication& app) : app_(app) {}
        void Updated() override { app_.Say("Updated"); }
        void PreDraw() override { app_.Say("PreDraw"); }
        void Drawn() override { app_.Say("Drawn"); }

    private:
        TestApplication& app_;
    };

    TestApplication() { Init(this); }
    void OnConfigure() override;
    void OnAwake() override { Say("OnAwake"); }
    void OnCreate() override;
    void OnStart() override { Say("OnStart"); }
    void OnRestart() override { Say("OnRestart"); }
    void OnStop() override { Say("OnStop"); }
    void OnResume() override { Say("OnResume"); }
    void OnSuspend() override { Say("OnSuspend"); }
    void OnUpdate() override;
    void OnDraw() override;
    void OnDestroy() override { Say("OnDestroy"); }

    // The answer of the test, or true.
    bool Say(const std::string& entry);
    Texts Journal(std::string_view part = {}); // since the last time, the entries with that part
    Ref<FormBase> Push(const std::string& name);

    Forms forms{*this};
    std::map<std::string, std::function<bool()>> on;

private:
    std::mutex lock_;
    Texts journal_;
};

class TestForm : public FormBase {
public:
    TestForm(TestApplication& app, std::string name) : FormBase(1), app_(app), name_(std::move(name)) {}
    const char* ClassName() const override { return "TestForm"; }

    bool Init() override { return app_.Say(name_ + ".Init"); }
    bool Update() override { return app_.Say(name_ + ".Update"); }
    bool Resume() override { return app_.Say(name_ + ".Resume"); }
    void Suspend() override { app_.Say(name_ + ".Suspend"); }
    bool Finish() override { return app_.Say(name_ + ".Finish"); }
    void Draw(Graphics&) override { app_.Say(name_ + ".Draw"); }
    bool ProcessEvent(const AppEvent& event) override;
    bool ProcessBackKey() override { return !app_.Say(name_ + ".ProcessBackKey"); }
    bool CheckMainWindow() const override { return name_.find("Dialog") == std::string::npos; }

private:
    TestApplication& app_;
    const std::string name_;
};

// The application on a host without a screen.
class ApplicationTest : public testing::Test {
protected:
    ApplicationTest();
    void Start() { host->Start<ApplicationRun>(app); }

    TestApplication app;
    std::unique_ptr<TestHost> host;
};

} // namespace lumistra::test
