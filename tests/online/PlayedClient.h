/*
 * Lets a test act as a program that talks to the online services. Client keeps its record in
 * memory: Save puts the result of Write into stored, and Begin can take such bytes again.
 * ClientTest sets up Config and runs blocking work on a thread while the host goes on with its
 * frames. Login calls Begin first, as Start works on what Init has prepared.
 */
#pragma once
// A client of the online services in a running program.

#include "base/JThread.h"
#include "core/Array.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Encrypter.h"
#include "services/ServiceSettings.h"
#include "tests/input/PlayedGame.h"
#include "tests/online/GameServer.h"

#include <atomic>
#include <functional>

namespace lumistra::test {

class Client : public ZelunBase {
public:
    void Save() override { stored = Write(); }
    void SaveAll() override { Save(); }
    void Begin(const Bytes& record = {}) { Init(119, "", service_settings::SERVICE_HOST, record, NETLEVEL_LOW); }

    Bytes stored;
};

class ClientTest : public PlayedGameTest {
protected:
    ClientTest() {
        Config::DEBUG = Config::PRINT = Config::HTTPS = false;
        Config::PID = 111;
        Encrypter::SetEncryptionKey({});
    }
    // Requests block, so they run beside the frames.
    void OnWorker(const std::function<void()>& work) {
        std::atomic<bool> isDone{false};
        JThread([&] {
            work();
            // Set last, so the frames stop only after work has returned.
            isDone = true;
        }).Start();
        EXPECT_TRUE(host->Until([&] { return isDone.load(); }));
    }
    void Login(Client& client) {
        client.Begin();
        OnWorker([&] { client.Start(); });
    }
};

} // namespace lumistra::test
