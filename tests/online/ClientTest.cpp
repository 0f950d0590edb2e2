// The client of the online services: who the player is, what is sent and what waits, with good, bad and missing servers.

#include "base/ByteArrayInputStream.h"
#include "base/ByteArrayOutputStream.h"
#include "base/JThread.h"
#include "base/StringUtil.h"
#include "online/ZelunBase.h"
#include "services/Config.h"
#include "services/Preferences.h"
#include "services/ServiceSettings.h"
#include "services/ZelunException.h"
#include "tests/online/PlayedClient.h"

#include <atomic>

namespace lumistra::test {
namespace {

std::string Hex(const Bytes& bytes) {
    static constexpr char DIGITS[] = "0123456789ABCDEF";
    std::string text;
    for (const std::uint8_t byte : bytes) text += {DIGITS[byte >> 4], DIGITS[byte & 15]};
    return text;
}

TEST_F(ClientTest, HidesTheQueryInTheAddress) {
    // Without a body, given as nullopt, the digest `_2` is followed directly by `hl`; there is no
    // `_3`.
    const std::string address = ZelunBase::MakeUrl(nullptr, 119, "12", "http://h/", "batch.php", std::nullopt);
    EXPECT_EQ(address.find("http://h/android/gm111/cgi/batch.php?_1="), 0u);
    EXPECT_NE(address.find("&_2=e13601bb748e51e3878e3fbc62cda080&hl=ja&log=222&pkg="), address.npos) << address;
    EXPECT_EQ(ZelunBase::DecodeUrl(address),
              "http://h/android/gm111/cgi/batch.php?pid=111&ver=119&userid=12&pkg=" + IApplication::GetPackageName());
    // Each letter here travels as its hex code, J as %4A, and the space as +. An empty value
    // yields nothing, not even its name, so a player without an id sends no userid.
    EXPECT_EQ(ZelunBase::MakeQuery("c", "JP") + ZelunBase::MakeQuery("mode", "a b") + ZelunBase::MakeQuery("userid", ""),
              "&c=%4A%50&mode=%61+%62");
    // This address is whole and brings its own pid, so 7 stays where 111 stood above. An empty
    // body still counts as a body: `_3` is the MD5 digest of zero bytes.
    const std::string common = ZelunBase::MakeUrl(nullptr, 1, "", "", "http://c/com/cgi/appli.php?pid=7", Bytes());
    EXPECT_EQ(common.find("http://c/com/cgi/appli.php?_1="), 0u);
    EXPECT_NE(common.find("&_3=d41d8cd98f00b204e9800998ecf8427e"), common.npos);
    EXPECT_NE(ZelunBase::DecodeUrl(common).find("?pid=7&ver=1&pkg="), std::string::npos);
}

TEST_F(ClientTest, GetsItsIdentityAtTheFirstStart) {
    GameServer server;
    server.On("login.php", Lines(LOGIN));
    Client client;
    Login(client);
    EXPECT_EQ(server.Scripts(), Texts({"login.php", "counter.php", "appli.php"}));
    EXPECT_FALSE(server.Last("login.php").query.contains("userid"));
    EXPECT_EQ(server.Last("counter.php").query["values"], "first_boot+1,boot+1");
    EXPECT_EQ(server.Last("appli.php").query["date"], "0");
    EXPECT_EQ(client.GetUserId() + "," + client.GetFriendId(), "12,34");
    EXPECT_EQ(client.GetStartProgress(), 100);

    // The second client begins with the record the first one left, as after a restart. It
    // therefore sends userid 12 and counts boot alone, since first_boot belongs to the first
    // start.
    Client again;
    again.Begin(client.stored);
    OnWorker([&] { again.Start(); });
    EXPECT_EQ(server.Last("login.php").query["userid"], "12");
    EXPECT_EQ(server.Last("counter.php").query["values"], "boot+1");
}

TEST_F(ClientTest, SendsNothingWithoutAServer) {
    LocalServer game;
    Client client;
    // No GameServer exists here. The start must still come to its end, the money is reported as
    // -1, and a direct request throws.
    Login(client);
    EXPECT_TRUE(client.IsStart());
    EXPECT_FALSE(client.HasServer());
    EXPECT_EQ(client.GetPaymentMoney(), -1);
    EXPECT_THROW(ZelunBase::ConnectGift("x"), IOException);

    game.Answer(200, "OK\n" + util::StringUtil::Join("\n", LOGIN));
    Client onlyGame;
    // Only the game's own host is given, so two of the three requests of a full start remain. The
    // purchase call returns -1 here instead of throwing.
    onlyGame.Init(119, "", game.Address(), {}, ZelunBase::NETLEVEL_LOW);
    OnWorker([&] { onlyGame.Start(); });
    EXPECT_EQ(game.LastRequest().target.find("com/cgi"), std::string::npos) << "the common server is another one";
    EXPECT_EQ(game.RequestCount(), 2);
    EXPECT_EQ(onlyGame.ConnectPaymemtMoney(PaymentLedger::PAY_MODE_USE, {{.send_ = true}}, true), -1)
        << "as each save of a game does";
}

TEST_F(ClientTest, KeepsItsRecordWhateverIsCutOff) {
    Client client;
    client.Begin();
    // Two hex digits make a byte, so the 40 zeros are twenty bytes. Begin() alone already stores
    // this record, before any login.
    const std::string record = "01"
                               "00000000"
                               "00000000"
                               "FF"
                               "00000001" +
                               std::string(40, '0') +
                               "02"
                               "0000000A"
                               "66697273745F626F6F74"
                               "0000000000000001"
                               "00000004"
                               "626F6F74"
                               "0000000000000001"
                               "00"
                               "00000000";
    EXPECT_EQ(Hex(client.stored), record);
    const Bytes whole = client.stored;
    // Both ends are tried: length 0 is an empty record, the last round the whole one. Wherever the
    // cut falls, Begin() must not throw and must leave a record to store.
    for (int length = 0; length <= whole.Length(); ++length) {
        Client other;
        other.Begin(Bytes(std::span<const std::uint8_t>(whole).first(length)));
        EXPECT_FALSE(other.stored.IsEmpty());
    }
}

TEST_F(ClientTest, KeepsDeferredRequestsUntilTheyAreAnswered) {
    GameServer server;
    server.On("login.php", Lines(LOGIN));
    Client client;
    Login(client);
    for (const char* script : {"one.php", "two.php", "three.php"}) ZelunBase::ConnectAsync(script, std::nullopt);
    server.On("two.php", Refusal(1, "no"));
    // This run sends one.php, which is answered and leaves the list, then two.php, which is
    // refused. That ends the run and puts two.php behind three.php with one failure, so two
    // requests are left.
    OnWorker([&] { client.ExecuteConnectTask(); });
    EXPECT_EQ(client.GetAsyncConnectNum(), 2);
    // Called only to move the mark past what was sent so far.
    server.Scripts();
    server.On("two.php", Refusal(ZelunBase::ErrorCode::ERROR_MAINTENANCE, "closed"));
    // The first run sends three.php and then meets the closed server at two.php; the other two
    // runs meet it again at once, which makes four scripts. Were maintenance counted as a failure,
    // two.php would reach its limit of two in the first of these runs.
    for (int i = 0; i < 3; ++i) OnWorker([&] { client.ExecuteConnectTask(); });
    EXPECT_EQ(server.Scripts(), Texts({"three.php", "two.php", "two.php", "two.php"}));
    EXPECT_EQ(client.GetAsyncConnectNum(), 1) << "a closed server is nobody's failure";
    EXPECT_EQ(server.Last("two.php").plain["userid"], "12");
    server.On("two.php", Refusal(1, "no"));
    OnWorker([&] { client.ExecuteConnectTask(); });
    EXPECT_EQ(client.GetAsyncConnectNum(), 0) << "two failures are the limit";
}

TEST_F(ClientTest, AnotherRecordMayBeReadWhileARequestTravels) {
    const auto listOf = [](const std::vector<std::string>& addresses) {
        auto requests = std::make_unique<DeferredRequests>();
        for (const std::string& address : addresses) {
            ConnectTask task;
            task.url_.Set(address);
            requests->Add(std::move(task));
        }
        return requests;
    };
    for (const Texts& moved : {Texts(), Texts({"a purchase"})}) {
        ByteArrayOutputStream record;
        listOf(moved)->Write(record);
        const auto requests = listOf({"old", "older"});
        Texts sent;
        // The callback reads another record into the same list while "old" is under way.
        // Afterwards "older" is gone, and finishing "old" must not remove the first request of the
        // new list.
        requests->Run([&](const ConnectTask& task) {
            sent.push_back(task.url_.Get());
            // Only the first send reads the record. Read again at each send, "a purchase" would
            // come back every time and the run would not end.
            if (sent.size() > 1) return DeferredRequests::Outcome::SENT;
            ByteArrayInputStream stream(record.ToByteArray());
            requests->Read(stream);
            return DeferredRequests::Outcome::SENT;
        });
        Texts expected = moved;
        expected.insert(expected.begin(), "old");
        EXPECT_EQ(sent, expected);
    }
}

TEST_F(ClientTest, KeepsWhatIsCountedWhileTheCountersTravel) {
    GameServer server;
    server.On("login.php", Lines(LOGIN));
    Client client;
    Login(client);
    server.On("counter.php", LocalServer::Page(503, ""));
    // The counts of the start went out with the login, so only what is counted from here on can
    // appear below.
    client.AccessCounter(ZelunBase::ACCESSCOUNT_COMMON, "sale", -2);
    OnWorker([&] { EXPECT_THROW(client.ConnectAccessCounter(), std::exception); });
    client.AccessCounter(ZelunBase::ACCESSCOUNT_COMMON, "boot");
    server.On("counter.php", Good());
    OnWorker([&] { client.ConnectAccessCounter(); });
    // What the failed try left comes first, then the new count, each with its sign: -2 gives
    // sale-2, the default gives boot+1.
    EXPECT_EQ(server.Last("counter.php").query["values"], "sale-2,boot+1");
    server.Scripts();
    OnWorker([&] { client.ConnectAccessCounter(); });
    EXPECT_EQ(server.Scripts(), Texts());
}

TEST_F(ClientTest, TellsTheLedgerOfAPurchase) {
    GameServer server;
    server.On("login.php", Lines(LOGIN));
    Client client;
    Login(client);
    server.On("virtual_currency.php", Parts({}));
    server.On("virtual_currency.php", Good(Int32(1)));
    OnWorker([&] { EXPECT_TRUE(client.AddPaymentMoney("P", "O-1", "T", 100, PaymentDataRecord::ACT_NORMAL_BUY, false)); });
    const std::string line = server.Last("virtual_currency.php").body;
    // The line is checked only up to the 17 and from the T on, so the digits between them may
    // differ from run to run.
    EXPECT_EQ(line.find("2,O-1,P," + IApplication::GetPackageName() + ",100,1,17"), 0u) << line;
    EXPECT_TRUE(line.ends_with(",T,1")) << line;
    EXPECT_EQ(server.Last("virtual_currency.php").path, "/vc/cgi/virtual_currency.php");

    server.Scripts();
    // This OK does not carry the four bytes of a number. The call makes three requests, returns
    // false and leaves the purchase with the deferred ones; the later run sends it with sus=1
    // outside the scrambled query.
    server.On("virtual_currency.php", Good("x"));
    OnWorker([&] { EXPECT_FALSE(client.AddPaymentMoney("P", "O-2", "T", 100, PaymentDataRecord::ACT_NORMAL_BUY, false)); });
    EXPECT_EQ(server.Scripts().size(), 3u);
    EXPECT_EQ(client.GetAsyncConnectNum(), 1);
    server.On("virtual_currency.php", Good(Int32(1)));
    OnWorker([&] { client.ExecuteConnectTask(); });
    EXPECT_EQ(server.Last("virtual_currency.php").plain["sus"], "1");

    server.On("virtual_currency.php", Refusal(1, "Process pending purchases"));
    // Deleted first, so that the 1 found below can only come from this call. Unlike the unreadable
    // answer above, this refusal reaches the caller as an exception and nothing is deferred.
    Preferences::DeleteKey(SaveBackup::BACKUP_RESERVE_PREF);
    OnWorker([&] { EXPECT_THROW(client.AddPaymentMoney("P", "O-3", "T", 1, 1, false), ZelunException); });
    EXPECT_EQ(client.GetAsyncConnectNum(), 0);
    EXPECT_EQ(Preferences::GetInt(SaveBackup::BACKUP_RESERVE_PREF), 1);
}

TEST_F(ClientTest, StaysWhoItIsWithBadServers) {
    GameServer server;
    server.On("login.php", Lines(LOGIN));
    Client first;
    Login(first);
    Texts noNumber = LOGIN, wrongTime = LOGIN, noId = LOGIN, shortLogin = LOGIN;
    noNumber[0] = "new";
    wrongTime[1] = "99999999999999999";
    noId[2] = "";
    shortLogin.pop_back();
    // Some bodies say OK under status 302 or 503, and one page promises 900 bytes but ends after
    // six. The spoiled logins each have one wrong or missing line.
    const std::string bad[] = {Good(),
                               LocalServer::Page(200, ""),
                               LocalServer::Page(200, "<html>Welcome</html>"),
                               LocalServer::Page(302, "OK\n"),
                               LocalServer::Page(503, "OK\n"),
                               "HTTP/1.1 200 OK\r\nContent-Length: 900\r\n\r\nOK\n119",
                               Lines(noNumber),
                               Lines(wrongTime),
                               Lines(noId),
                               Lines(shortLogin),
                               Refusal(2, "maintenance")};
    // Each round starts from the good record of the first client. The start must end without a
    // login yet keep 12 and 34, and a bad answer must not block the login that follows.
    for (const std::string& answer : bad) {
        Client client;
        client.Begin(first.stored);
        server.On("login.php", answer);
        server.On("appli.php", answer);
        OnWorker([&] { client.Start(); });
        EXPECT_TRUE(client.IsStart() && !client.IsLogin()) << answer;
        EXPECT_EQ(client.GetUserId() + "," + client.GetFriendId(), "12,34") << answer;
        server.On("login.php", Lines(LOGIN));
        OnWorker([&] { EXPECT_TRUE(client.ConnectLogin(true, false)) << answer; });
    }
}

TEST_F(ClientTest, LogsInOnceForAllWorkers) {
    GameServer server;
    server.On("login.php", Lines(LOGIN));
    Client client;
    client.Begin();
    std::atomic<int> done{0};
    for (int i = 0; i < 2; ++i)
        JThread([&] {
            // The client has only begun, so ConnectGift has to bring about the login itself. Both
            // threads may need it at once, and the second must use the login of the first.
            ZelunBase::ConnectGift("code");
            ++done;
        }).Start();
    EXPECT_TRUE(host->Until([&] { return done == 2; }));
    const Texts scripts = server.Scripts();
    EXPECT_EQ(std::ranges::count(scripts, "login.php"), 1);
    EXPECT_EQ(std::ranges::count(scripts, "gift.php"), 2);
}

TEST_F(ClientTest, WritesRowsOfGameDataAsTheirColumnsWant) {
    GameServer server;
    server.On("login.php", Lines(LOGIN));
    Client client;
    Login(client);
    GameDataRecord record(7, 0, true);
    record.Add("s0", "O'Neil");
    server.On("gamedata.php", Parts({Int32(-1) + Int32(7) + Int32(0) + Int32(0)}));
    OnWorker([&] { EXPECT_TRUE(ZelunBase::ConnectGameData(record).Exist()); });
    const GameServer::Request request = server.Last("gamedata.php");
    EXPECT_EQ(request.query.at("mode"), "set");
    // O'Neil is sent as a quoted literal with its own quote doubled: 1 + 1 + 2 + 4 + 1 = 9 bytes,
    // hence the 00000009 in front of it.
    EXPECT_EQ(Hex(Bytes(AsBytes(request.body))), "00000001FFFFFFFF000000070000000000000001000000027330"
                                                 "00000009"
                                                 "274F27274E65696C27");
    GameDataRecord answered(7, 0, "t_user.name", true);
    answered.Acquire("t_user.name", Bytes(AsBytes("太郎")));
    OnWorker([&] { EXPECT_NO_THROW(ZelunBase::ConnectGameData(answered)) << "again, for what has changed"; });
    // Text for s1 is quoted and its backslash doubled, which takes four in the C++ literal. For v1
    // such text is not quoted but rejected with an exception.
    EXPECT_EQ(AsText(*ZelunBase::ToDBValue("t_gamedata", "s1", Bytes(AsBytes("a\\")))), "'a\\\\'");
    EXPECT_THROW(ZelunBase::ToDBValue("t_gamedata", "v1", Bytes(AsBytes("1;drop"))), ArgumentException);
    EXPECT_EQ(ZelunBase::CorrectWhereGameData("s0=it's,v0>=5"), "s0='it''s',v0>=5");
}

TEST_F(ClientTest, WhatIsReservedDuringABackupStaysReserved) {
    GameServer server;
    server.On("login.php", Lines(LOGIN));
    Client client;
    client.Begin();
    // The callback reserves a new backup while the upload is running. If the upload cleared the
    // reservation only after this call, the new one would be lost.
    const auto save = [] {
        SaveBackup::BackupUploadReserve();
        return OptBytes(Bytes{1});
    };
    client.SetBackupMethod(save, 0);
    OnWorker([&] { EXPECT_TRUE(client.BackupUpload()); });
    EXPECT_EQ(Preferences::GetInt(SaveBackup::BACKUP_RESERVE_PREF), 1);
}

TEST_F(ClientTest, FetchesASaveFromTheSupportOnlyWhole) {
    GameServer server;
    // The first answer is the size, the second the save itself. The second stays for later
    // requests, so the deletion gets "hello" instead of an OK, and SpIn must not fail over that.
    server.OnceThen("save.php", LocalServer::Page(200, "5"), LocalServer::Page(200, "hello"));
    OnWorker([&] { EXPECT_EQ(AsText(ZelunBase::SpIn(nullptr, "code")), "hello") << "though the server cannot delete it"; });
    // "hello" has five bytes, so a negative size, a huge one and one that is a byte short must
    // each throw.
    for (const char* size : {"-1", "999999999", "4"}) {
        server.OnceThen("save.php", LocalServer::Page(200, size), LocalServer::Page(200, "hello"));
        OnWorker([&] { EXPECT_THROW(ZelunBase::SpIn(nullptr, ""), std::exception) << size; });
    }
    const auto tasks = ZelunBase::MakeSendDataTask(Bytes(2'500'000), "", nullptr);
    // Two pieces of 1'048'576 bytes leave 402'848 of the 2'500'000 for the last task. ASSERT ends
    // the test on another count, since tasks[3] may then not exist.
    ASSERT_EQ(tasks.size(), 4u);
    EXPECT_EQ(tasks[3].Data.Length(), 402'848);
}

} // namespace
} // namespace lumistra::test
