/*
 * Tests the game's way to the platform: preferences, dialogs, pictures, databases, launch
 * arguments and the player's time and language. Most tests go through ZelunPlugin to the desktop
 * plugin, which the fixture installs over a data folder of its own. Where the desktop has no
 * fitting answer, a test replaces a single platform method or records the calls as text.
 * Config::HOST_EDITOR decides whether the platform is asked at all, so many tests check both
 * settings. Config and the replaced methods are shared by the whole process, which is why the
 * order of set-up and reset matters.
 */
#include "native/ZelunPlugin.h"

#include "app/IApplication.h"
#include "base/JLocale.h"
#include "base/JTimeZone.h"
#include "base/JavaPlugin.h"
#include "engine/Clock.h"
#include "engine/Files.h"
#include "engine/UrlOpener.h"
#include "graphics/image/Image.h"
#include "native/AdMobView.h"
#include "native/desktop/DesktopPlugin.h"
#include "native/util/Dialog.h"
#include "native/util/StringUtil.h"
#include "services/Config.h"
#include "tests/support/DataFolder.h"
#include "tests/support/NativeRecorder.h"

#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>
#include <functional>
#include <thread>

namespace lumistra {
namespace {

class ZelunPluginTest : public testing::Test {
protected:
    // Several tests switch HOST_EDITOR on and leave it so; setting it here gives each test the
    // same start. folder_ is already built and can lend its path to the pictures folder.
    ZelunPluginTest() {
        Config::HOST_EDITOR = Config::PRINT = false;
        ::setenv("XDG_PICTURES_DIR", (folder_.Path() + "/pictures").c_str(), 1);
        native::DesktopPlugin::Install({"lumistra"});
        ZelunPlugin::Init(0, false);
    }
    test::DataFolder folder_;
};

TEST_F(ZelunPluginTest, KeepsBytesUnderTheApplicationsOwnKeys) {
    // An empty value is still a value: it reads back as empty bytes, while an unknown key gives
    // nothing.
    ZelunPlugin::PutPreference("0000", {});
    ZelunPlugin::PutPreference("0001", Bytes{1, 2});
    EXPECT_EQ(ZelunPlugin::GetPreference("0000"), Bytes());
    EXPECT_EQ(ZelunPlugin::GetPreference("0001"), (Bytes{1, 2}));
    EXPECT_FALSE(ZelunPlugin::GetPreference("0002"));
    // The root folder is put in front of the key, so this 0001 does not overwrite the one above.
    Config::ROOT_FOLDER = "inner/";
    ZelunPlugin::PutPreference("0001", Bytes{9});
    // Keys are listed with their folder, and only those under the current root.
    EXPECT_EQ(ZelunPlugin::GetPreferenceKeys(), std::vector<std::string>{"inner/0001"});
    Config::ROOT_FOLDER = "";
    // With no root the keys of inner folders are left out.
    EXPECT_EQ(ZelunPlugin::GetPreferenceKeys(), (std::vector<std::string>{"0000", "0001"}));
    ZelunPlugin::RemovePreference("0000");
    EXPECT_FALSE(ZelunPlugin::GetPreference("0000"));
}

TEST_F(ZelunPluginTest, AnswersWhatItsCallersCompare) {
    EXPECT_GE(ZelunPlugin::GetSDK(), 26);
    EXPECT_EQ(ZelunPlugin::GetReleaseNumber(), "13");
    EXPECT_EQ(ZelunPlugin::GetEngineVersion(), 202210);
    EXPECT_TRUE(ZelunPlugin::SupportsDepth24());
    EXPECT_FALSE(ZelunPlugin::GetSafeArea());
    EXPECT_FALSE(ZelunPlugin::IsDeviceSoundStopOnResume());
    EXPECT_EQ(ZelunPlugin::GetBatteryInfo().Length(), 2);
    EXPECT_EQ(ZelunPlugin::GetNotificationFilter(), 3);
    ZelunPlugin::SetNotificationFilter(1);
    EXPECT_EQ(ZelunPlugin::GetNotificationFilter(), 1);
    EXPECT_EQ(ZelunPlugin::GetParam("unknown"), "");
    EXPECT_TRUE(ZelunPlugin::SetClockTime(1000000, 10));
    EXPECT_GE(ZelunPlugin::GetClockTime(), 1000000);
    // The clock runs on from the time that was set, so there is room for the time the test itself
    // takes.
    EXPECT_LT(ZelunPlugin::GetClockTime(), 1005000);
    // Nine hours in milliseconds.
    EXPECT_EQ(JavaPlugin::GetUtcOffset("Asia/Tokyo"), 32400000);
}

TEST_F(ZelunPluginTest, HasFixedAnswersWithoutThePlugin) {
    // The answers below differ from those of the installed plugin, which shows that it is not
    // asked.
    Config::HOST_EDITOR = true;
    EXPECT_EQ(ZelunPlugin::GetSDK(), 21);
    EXPECT_EQ(ZelunPlugin::GetReleaseNumber(), "5.0");
    EXPECT_TRUE(ZelunPlugin::GetPreferenceKeys().empty());
    EXPECT_FALSE(ZelunPlugin::SetClockTime(5, 10));
    EXPECT_EQ(ZelunPlugin::GetNotificationFilter(), 0);
    EXPECT_FALSE(ZelunPlugin::SelectSQL("t", std::nullopt, std::nullopt));
    EXPECT_EQ(ZelunPlugin::IsEndRankingLoad(), -1);
}

// Whoever writes the platform's side relies on these names and the order of the arguments.
TEST_F(ZelunPluginTest, AsksThePlatformByTheAgreedNames) {
    using Plugin = ZelunPlugin;
    // With this off, StartLanguagePanel turns to the platform, as the table expects.
    Config::FORM_LANGUAGESELECT = false;
    test::NativeRecorder platform("zelun.android.plugin.Utility");
    platform.Answer("showDialog", std::int32_t(1));
    platform.Answer("imeOnBlock", std::string());
    // Some methods ask a question first and go on only after a yes: GetPreference asks
    // existPreference before it reads, and GetIntentScheme asks hasIntent.
    for (const char* question : {"existPreference", "saveToSd", "hasPermission", "checkPermissionConfirmAfter", "hasIntent"})
        platform.Answer(question, true);
    platform.Answer("launchApplication", false);
    platform.Answer("getPreference", Bytes());

    // Each case is a call and the texts the recorder must hold afterwards. An empty list means
    // that the platform must not be bothered, as with HasPermission(""). In the texts, L marks a
    // long number and none a missing argument.
    const std::pair<std::function<void()>, std::vector<std::string>> cases[] = {
        {[] { Plugin::SetParam("k", "v"); }, {"setParam(\"k\", \"v\")"}},
        {[] { Plugin::Fullscreen(true); }, {"fullscreen(true)"}},
        {[] { Plugin::SetClockTime(5, 10); }, {"setClockTime(5L, 10)"}},
        {[] {
             Plugin::Vibrator({0, 50});
         },
         {"vibrator({0L, 50L})"}},
        {[] { Plugin::ShowDialog(4, "t", "m", std::nullopt); }, {"showDialog(4, \"t\", \"m\", none)"}},
        {[] { Plugin::ImeOnBlock("x", 1, 2); }, {"imeOnBlock(\"x\", 1, 2)"}},
        {[] { Plugin::ShowToast("x"); }, {"showToast(\"x\", 0)"}},
        {[] { Plugin::ShowFepPanel("t", "x", 2, "y", "n", 9); }, {"showInputPanel(\"t\", \"x\", 2, \"y\", \"n\", 9)"}},
        {[] { Plugin::StartFepPanel("t", "x", 2, "y", "n", 9); }, {"startInputPanel(\"t\", \"x\", 2, \"y\", \"n\", 9)"}},
        {[] { Plugin::GetFepPanelResult(); }, {"getInputPanelResult()"}},
        {[] {
             Plugin::StartLanguagePanel({"a", "b"}, 1, std::nullopt, 0);
         },
         {"startLanguagePanel({\"a\", \"b\"}, 1, none, 0)"}},
        {[] { Plugin::MakeFontTexture("x", -1, 20); }, {"makeFontTexture(\"x\", -1, 20)"}},
        {[] { Plugin::MakeFontTextureBold("x", -1, 20, 2, 3); }, {"makeFontTextureBold(\"x\", -1, 20, 2, 3)"}},
        {[] { Plugin::GetPreference("k"); }, {"existPreference(\"k\")", "getPreference(\"k\")"}},
        {[] { Plugin::SaveToSd("a.png", Bytes{1}); }, {"saveToSd(\"a.png\", {1})"}},
        {[] { Plugin::InsertSQL("t", {}); }, {"InsertSQL(\"t\", {})"}},
        {[] { Plugin::UpdateSQL("t", {}, "a=?", {"1"}); }, {"UpdateSQL(\"t\", {}, \"a=?\", {\"1\"})"}},
        {[] { Plugin::DeleteSQL("t", "a=?", {"1"}); }, {"DeleteSQL(\"t\", \"a=?\", {\"1\"})"}},
        {[] { Plugin::ExistsSQL("t", "id =5"); }, {"SelectSQL(\"t\", \"id \", \"id =5\")"}},
        {[] { Plugin::CancelNotifications(false, true); }, {"cancelNotifications(false, true)"}},
        {[] { Plugin::CancelNotifications(false, false); }, {}},
        {[] { Plugin::HasPermission(""); }, {}},
        {[] { Plugin::CheckPermissionConfirmAfter("p"); }, {"checkPermissionConfirmAfter(\"p\")"}},
        {[] { Plugin::LaunchApplication("p", "a", false); }, {"launchApplication(\"p\", \"a\")"}},
        {[] { Plugin::GetIntentScheme(); }, {"hasIntent()", "getIntentScheme()"}},
        {[] { Plugin::SetResult(7, {}); }, {"setResult(7, \"\")"}},
        {[] { Plugin::ShowShareChooser("x", "u", ""); }, {"showShareChooser(\"x\tu\", \"text/plain\", \"\")"}},
        {[] { Plugin::ShowShareChooser("", "", "/a.png"); }, {"showShareChooser(\"\", \"image/png\", \"/a.png\")"}},
    };
    for (const auto& [ask, calls] : cases) {
        ask();
        // Taking the calls also empties the record, so each case is compared with its own calls.
        EXPECT_EQ(platform.TakeCalls(), calls);
    }
    Config::HOST_EDITOR = true;
    // The same calls again, which now must all return without reaching the recorder.
    for (const auto& [ask, calls] : cases) ask();
    EXPECT_EQ(platform.TakeCalls(), std::vector<std::string>()) << "there is no plugin in the editor";
}

TEST_F(ZelunPluginTest, TheEditorHasDialogsOfItsOwn) {
    using native::util::Dialog;
    Config::HOST_EDITOR = true;
    // With no program to show a window, the dialog answers -1, the input keeps its text and the
    // panel counts as not confirmed.
    EXPECT_EQ(ZelunPlugin::ShowDialog(0, "title", "text", std::nullopt), -1);
    EXPECT_EQ(ZelunPlugin::ImeOnBlock("as before", 0, 0), "as before");
    EXPECT_FALSE(ZelunPlugin::ShowFepPanel("", "text", 0, "", "", 9).confirmation);

    // Stands in for the program that shows windows. A dialog is answered with 3, unless it comes
    // with exactly five arguments; other windows are answered with 1 and the argument behind their
    // name.
    Dialog::program_ = [](const Dialog::Texts& args, const Dialog::OnClosed&) -> std::optional<Dialog::Texts> {
        if (args.front() == "dialog") return args.size() == 5 ? std::nullopt : std::optional(Dialog::Texts{"3"});
        return Dialog::Texts{"1", args.at(1)};
    };
    EXPECT_EQ(ZelunPlugin::ShowDialog(0, "title", "text", "too,many,labels"), 3);
    ZelunPlugin::StartFepPanel("name", "text", 0, "OK", "Cancel", 9);
    EXPECT_TRUE(ZelunPlugin::IsFepPanelFinish());
    EXPECT_EQ(ZelunPlugin::GetFepPanelResult().text, "name");
    Config::FORM_LANGUAGESELECT = false;
    ZelunPlugin::StartLanguagePanel({"日本語", "English"}, 0, std::nullopt, 0);
    // The languages travel as one argument, joined by a comma.
    EXPECT_EQ(ZelunPlugin::GetLanguagePanelResult().text, "日本語,English");
    // The program is static and would answer for later tests too.
    Dialog::program_ = nullptr;
}

TEST_F(ZelunPluginTest, WorkersAskForTheBannersHeightWhileItComesAndGoes) {
    Config::AD_SIZE = 4;
    std::atomic<bool> isEnough{false};
    // Reads the height without a pause while the other thread creates and drops views; no banner
    // appears here, so it has to stay 0 throughout.
    std::thread worker([&] {
        while (!isEnough) EXPECT_EQ(AdMobView::GetAdHeight(), 0);
    });
    // Each view is a temporary and is destroyed at the end of its round.
    for (int i = 0; i < 1000; ++i) AdMobView(AdMobPlugin::CreateAdMobView(4, "", 1)).Start();
    isEnough = true;
    // The worker uses a local variable, and a thread that is destroyed without a join ends the
    // program.
    worker.join();
}

TEST_F(ZelunPluginTest, SavesPicturesUnderPlainNames) {
    const OptText name = ZelunPlugin::SaveToSd("png", Bytes{1});
    ASSERT_TRUE(name);
    // A bare extension gets a made-up name of 15 characters, followed by ".png".
    EXPECT_EQ(name->size(), 15u + 4u);
    // Steps to upper folders do not lead out: the next line finds both files in the pictures
    // folder.
    EXPECT_TRUE(ZelunPlugin::SaveToSd("../../x{date}.png", Bytes{1}));
    EXPECT_EQ(engine::Files::List(folder_.Path() + "/pictures").size(), 2u);

    Config::HOST_EDITOR = true;
    EXPECT_FALSE(ZelunPlugin::SaveToSd("shot.png", Bytes{1})) << "the editor only writes the file";
    EXPECT_TRUE(engine::Files::Exists(engine::Files::DataFolder() + "/sd/shot.png"));
    EXPECT_FALSE(ZelunPlugin::SaveToTmpCaptureDirectory("shot.png", Bytes{1}));
    EXPECT_TRUE(engine::Files::Exists(engine::Files::DataFolder() + "/tmp/capture/shot.png"));
    ZelunPlugin::DeleteTmpCaptureDirectory();
    // Deleting takes the folder itself, not just its files.
    EXPECT_FALSE(engine::Files::IsFolder(engine::Files::DataFolder() + "/tmp/capture"));
}

TEST_F(ZelunPluginTest, RefusesToCopyAFolderIntoItself) {
    const std::string source = folder_.Path() + "/source", target = folder_.Path() + "/target";
    engine::Files::Write(source + "/a/b", Bytes{1});
    engine::Files::Write(target + "/old", Bytes{2});
    ZelunPlugin::CopyDirectory(source, target);
    // The old file is gone: the target is replaced, not merged.
    EXPECT_EQ(engine::Files::List(target), std::vector<std::string>{"a/b"});
    // The source itself, a folder inside it and the folder around it. As a copy replaces its
    // target, the last would lose the source before it was read.
    for (const std::string& place : {source, source + "/a", folder_.Path()}) {
        EXPECT_THROW(ZelunPlugin::CopyDirectory(source, place), ArgumentException) << place;
    }
    EXPECT_TRUE(engine::Files::Exists(source + "/a/b"));
}

TEST_F(ZelunPluginTest, RefusesPicturesOfTextsThatAreIncomplete) {
    // No bytes at all mean no picture; bytes that break off are an error.
    EXPECT_FALSE(ZelunPlugin::MakeFontTexture(Bytes()));
    constexpr std::uint8_t MOST = 0x7F, FULL = 0xFF;
    // Width and height take four bytes each, highest first, then come four bytes a pixel. In turn:
    // the height is missing, one pixel has three of its four bytes, the width is 0, and both sides
    // are 0x7FFFFFFF, whose product does not fit 32 bits and must not be trusted as a size.
    for (const Bytes& data : {Bytes{0, 0, 0, 1}, Bytes{0, 0, 0, 1, 0, 0, 0, 1, 9, 9, 9}, Bytes{0, 0, 0, 0, 0, 0, 0, 1},
                              Bytes{MOST, FULL, FULL, FULL, MOST, FULL, FULL, FULL, 1, 2, 3, 4}}) {
        EXPECT_THROW(ZelunPlugin::MakeFontTexture(data), EOFException);
    }
}

TEST_F(ZelunPluginTest, PicturesOfTextsBeginAtTheUpperLeft) {
    constexpr std::uint8_t FULL = 0xFF;
    // Alpha comes first in each pixel: red and blue in the upper row, green and a mixed one in the
    // lower. The pixels read back start with the lower row and have alpha last, so 9, 1, 2, 3
    // turns into 1, 2, 3, 9.
    const Bytes data{0, 0, 0, 2, 0, 0, 0, 2, FULL, FULL, 0, 0, FULL, 0, 0, FULL, FULL, 0, FULL, 0, 9, 1, 2, 3};
    const Array<engine::Pixel> rows = ZelunPlugin::MakeFontTexture(data)->GetNativePixels(0, 0, 2, 2); // the lowest first
    EXPECT_EQ(rows, (Array<engine::Pixel>{{0, FULL, 0, FULL}, {1, 2, 3, 9}, {FULL, 0, 0, FULL}, {0, 0, FULL, FULL}}));
}

TEST_F(ZelunPluginTest, MeasuresTextsAsItDrawsThem) {
    using Packed = std::optional<Bytes>;
    // Asks the platform directly to get the packed bytes before they become an image. The colour
    // has alpha 0x40, red 0xFF, green 0x80 and blue 0.
    const auto draw = [](std::string_view method, auto... more) {
        return ZelunPlugin::Utility->Ask<Packed>(method, std::string("店.i"), std::int32_t(0x40FF8000), std::int32_t(20),
                                                 more...);
    };
    const SizeF size = ZelunPlugin::GetFontTextureSize("店.i", 20);
    EXPECT_EQ(size.Width, 40);
    const Packed plain = draw("makeFontTexture"), bold = draw("makeFontTextureBold", std::int32_t(2), std::int32_t(1));
    ASSERT_TRUE(plain && bold);
    // Bytes 3 and 7 are the lowest of width and height, enough for sizes under 256.
    EXPECT_EQ((*plain)[3], size.Width);
    EXPECT_EQ((*plain)[7], size.Height);
    // The first extra argument, 2, widens the picture on both sides.
    EXPECT_EQ((*bold)[3], size.Width + 4);
    int darkest = 0;
    // Pixels begin behind the eight bytes of the size. Alpha alone carries the shape of the
    // letters, while red and green are the same in each pixel, even in empty ones.
    for (int i = 8; i < plain->Length(); i += 4) {
        darkest = std::max<int>(darkest, (*plain)[i]);
        ASSERT_EQ((*plain)[i + 1], 0xFF);
        ASSERT_EQ((*plain)[i + 2], 0x80);
    }
    EXPECT_GT(darkest, 0xC0) << "the colour's own alpha counts nothing";
    EXPECT_FALSE(ZelunPlugin::MakeFontTexture("", 0, 20));
}

TEST_F(ZelunPluginTest, ReadsTheReferrerAndWritesResults) {
    ZelunPlugin::Utility->Method("getInstallReferrer", [](engine::NativeArguments) {
        return engine::NativeValue(std::string("utm_source = appli&utm_medium=banner"));
    });
    // Blanks are cut from the name but kept in the value.
    EXPECT_EQ(ZelunPlugin::GetInstallReferrer("utm_source"), " appli");
    EXPECT_EQ(ZelunPlugin::GetInstallReferrer("utm_medium"), "banner");
    EXPECT_FALSE(ZelunPlugin::GetInstallReferrer("x"));
    // Quotes inside a value get a backslash, so that they do not end it.
    EXPECT_EQ(ZelunPlugin::ResultText({{"a", "1"}, {"b", "\"2\""}}), "a = \"1\"  , b = \"\\\"2\\\"\" ");
}

TEST_F(ZelunPluginTest, PacksRowsAndReadsThemBack) {
    // A field is the length of its name in four bytes, the name, a byte for the type and the
    // value: type 0 is a number of four bytes, and type 3 is a missing value with nothing behind
    // it.
    EXPECT_EQ(ZelunPlugin::PackRecords({{"a", 1}}), (Bytes{0, 0, 0, 1, 'a', 0, 0, 0, 0, 1}));
    EXPECT_EQ(ZelunPlugin::PackRecords({{"b", {}}}), (Bytes{0, 0, 0, 1, 'b', 3}));
    const ZelunPlugin::Row row{{"a", 1}, {"b", std::string("text")}, {"c", Bytes{7}}, {"d", {}}};
    // Static, as the function below has no capture.
    static Bytes answer;
    const Bytes packed = ZelunPlugin::PackRecords(row);
    answer = Bytes(packed.Length() + 4);
    // An answer has the length of each row in front of it. Only the lowest of the four bytes is
    // filled, so the row must stay under 256 bytes.
    answer[3] = static_cast<std::uint8_t>(packed.Length());
    std::copy(packed.begin(), packed.end(), answer.begin() + 4);
    ZelunPlugin::Utility->Method("SelectSQL", [](engine::NativeArguments) { return engine::NativeValue(answer); });
    EXPECT_EQ(ZelunPlugin::SelectSQL("t", std::nullopt, std::nullopt), std::vector<ZelunPlugin::Row>{row});
    // The column is what stands before the equals sign, so a condition without one can't be asked.
    EXPECT_THROW(ZelunPlugin::ExistsSQL("t", "no equals sign"), ArgumentException);
}

TEST_F(ZelunPluginTest, AnEmptyBonusIsNone) {
    const auto answer = [](const char* bonus) {
        // The platform answers with one text that holds the list of three; the bonus is its last
        // entry.
        const std::string reply = native::util::StringUtil::GetString({"0", "Thanks", bonus});
        const Ref<engine::NativeObject> flow = New<engine::NativeObject>(
            engine::NativeMethods{{"isRunning", [](engine::NativeArguments) { return engine::NativeValue(false); }},
                                  {"getResult", [reply](engine::NativeArguments) { return engine::NativeValue(reply); }}});
        ZelunPlugin::Utility->Method("launchBonusFlowAsync",
                                     [flow](engine::NativeArguments) { return engine::NativeValue(flow); });
        return ZelunPlugin::LaunchBonusFlow("", 0);
    };
    EXPECT_EQ(answer("gift"), (ZelunPlugin::BonusAnswer{"0", "Thanks", "gift"}));
    // An empty text becomes a missing bonus, so callers need to ask for one case only.
    EXPECT_EQ(answer(""), (ZelunPlugin::BonusAnswer{"0", "Thanks", std::nullopt}));
}

TEST_F(ZelunPluginTest, LaunchArgumentsStayWhole) {
    // An empty argument, one with a blank and one with a wide blank: each would be lost or torn
    // apart if the arguments were simply joined with blanks.
    const std::vector<std::string> arguments{"lumistra", "", "a b", "お　店"};
    native::DesktopPlugin::Install(arguments);
    EXPECT_EQ(IApplication::SplitArguments(ZelunPlugin::GetLaunchArguments()), arguments);
}

TEST_F(ZelunPluginTest, WritesMailsWithBlanks) {
    std::string opened;
    // Keeps the address instead of opening it, and reports success.
    engine::UrlOpener::SetLauncher([&](const std::string& address) { return opened = address, true; });
    engine::NativeClass::Find("plugin.Utility")->Call("launchMailer", std::string("1 + 1"), std::string("&"));
    // The launcher refers to a local variable and must be gone before the test ends.
    engine::UrlOpener::SetLauncher(nullptr);
    // Every character is written as a percent code. A blank is %20 and not "+", and "&" becomes
    // %26, or it would begin another field.
    EXPECT_EQ(opened, "mailto:?subject=%31%20%2B%20%31&body=%26");
}

TEST(DesktopPlugin, KnowsThePlayersTime) {
    Config::HOST_EDITOR = false;
    constexpr std::int64_t JULY = 1'752'000'000'000;
    // Holds the time in July, when Berlin and Kyiv have summer time; with the real clock the
    // expected hours would change over the year.
    const engine::ManualClock clock(JULY);
    // The last zone is in POSIX form, where the sign is reversed: JST-9 lies nine hours east.
    for (const auto& [zone, hours] : {std::pair("Europe/Berlin", 2), {"Europe/Kyiv", 3}, {"JST-9", 9}}) {
        ::setenv("TZ", zone, 1);
        // Installed again in each round to pick up the changed variable.
        native::DesktopPlugin::Install({});
        JavaPlugin::Init();
        EXPECT_EQ(JTimeZone::GetDefault().UtcOffset(), hours * 3'600'000) << zone;
        // A zone asked for by name does not depend on the player's own.
        EXPECT_EQ(JTimeZone("Asia/Tokyo").UtcOffset(), 9 * 3'600'000);
    }
}

TEST(DesktopPlugin, ReadsTheLocaleOfTheEnvironment) {
    // The encoding behind "." and the variant behind "@" are dropped, and "_" and "-" both part
    // language from country. C and POSIX name no language and become English without a country.
    for (const auto& [locale, expected] : {std::pair("ja_JP.UTF-8", "ja-JP"),
                                           {"en_GB", "en-GB"},
                                           {"de", "de"},
                                           {"C", "en"},
                                           {"POSIX", "en"},
                                           {"C.UTF-8", "en"},
                                           {"en-US", "en-US"},
                                           {"sr_RS@latin", "sr-RS"}}) {
        const auto names = native::DesktopPlugin::ParseLocale(locale);
        EXPECT_EQ(JLocale(names.language, names.country).ToString(), expected) << locale;
    }
}

} // namespace
} // namespace lumistra
