/*
 * Runs Language against small tables and packs in a data folder. A pack maps record numbers to
 * texts, and a template says which table cell a number stands for. StartOn plays a start of the
 * program; preferences live on in the folder, so a second call plays a restart. The state under
 * test is static, which is why the fixture resets it after each test. Further tests cover the
 * making of packs for translators, changes of language under reading threads, and the parser of
 * LanguageConfig.
 */
#include "text/language/Language.h"

#include "base/Hooks.h"
#include "base/JLocale.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "engine/Files.h"
#include "engine/KeyValueStore.h"
#include "services/Config.h"
#include "services/Preferences.h"
#include "services/ServiceHooks.h"
#include "tests/support/DataFolder.h"
#include "tests/support/Samples.h"
#include "text/language/LanguagePackMaker.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

namespace lumistra {
namespace {

// A program on a device with its own language, and the files that are packed with it.
class LanguageTest : public testing::Test {
protected:
    void SetUp() override {
        Config::Create({});
        Config::PRINT = false;
        // Other code reaches Language through these function pointers. They are global, so
        // TearDown puts the defaults back.
        hooks.translateText = &Language::TranslateText;
        hooks.isJapanese = &Language::Japanese;
        serviceHooks.languageFolders = &Language::GetResourceFolders;
        serviceHooks.convertLanguagePack = &Language::ConvertLanguagePack;
        folder_.AddResource("language_pack_format.txt", "text,10,9");
        folder_.AddResource("language.dat", samples::Archive({{"fr.csv", FRENCH}}));
        folder_.AddResource("xls.dat", samples::Archive({{"english.lproj/text.txt", "店\tShop\n<0>個\t<0> pcs"},
                                                         {"english.lproj/softkey.txt", "お客\tGuests"}}));
        folder_.AddResource("language_pack_template_en.txt",
                            "3,text,0-1,Shop\n4,text,1-1,<0> pcs\n5,lib.language,0-0,Yes\n6,lib.language,0-0,No");
        folder_.AddResource("language_pack_template_ja.txt", "5,lib.language,0-0,はい\n6,lib.language,0-0,いいえ");
    }
    void TearDown() override {
        Language::InitStaticFields();
        hooks = Hooks();
        serviceHooks = ServiceHooks();
        Config::Create({});
    }

    // The stored locale stands in for the device's. JLocale has to forget the one it remembers
    // before Language asks for it, and the static fields are cleared so that Init begins as in a
    // new process.
    static void StartOn(const char* locale) {
        engine::KeyValueStore::SetText("LANGUAGE_EMULATION", locale);
        JLocale::ForgetDefault();
        Language::InitStaticFields();
        Language::Init();
    }

    static constexpr const char* FRENCH =
        "@title,Mon pack\n@language,fr-fr\n@scale,90%\n#3,Boutique\n#5,Oui\n#6,=#5\n#4,=MID(#3,1,-2)&'s'";
    test::DataFolder folder_;
};

TEST_F(LanguageTest, StartsInTheLanguageOfTheDevice) {
    struct Case {
        const char *locale, *code, *yes, *shop;
        int base;
    };
    // French has base 1 like English, with its pack laid over the English tables. Dutch has no
    // pack here and falls back to English.
    for (const Case& device : {Case{"ja-JP", "ja-JP", "はい", "店", 0}, Case{"en-US", "en-US", "Yes", "Shop", 1},
                               Case{"fr-FR", "fr-FR", "Oui", "Boutique", 1}, Case{"nl-NL", "en-US", "Yes", "Shop", 1}}) {
        SCOPED_TRACE(device.locale);
        Preferences::DeleteAll();
        StartOn(device.locale);
        EXPECT_EQ(Language::GetLanguageCode(), device.code);
        EXPECT_EQ(Language::Get(), device.base);
        EXPECT_EQ(Language::TranslateText("はい"), device.yes);
        EXPECT_EQ(Language::TranslateText("店"), device.shop);
        EXPECT_TRUE(Language::IsLanguageSwitch());
    }
}

// With the third argument true, a choice survives restarts as long as the device stays on ja-JP.
// The start on en-US drops the French pack in favour of the device's language.
TEST_F(LanguageTest, KeepsThePlayersChoiceUntilTheDeviceChanges) {
    StartOn("ja-JP");
    ASSERT_TRUE(Language::SetLanguagePack(Language::ZELUN_ENGLISH, std::nullopt, true));
    EXPECT_EQ(Language::TranslateText("お客"), "Guests");
    StartOn("ja-JP");
    EXPECT_EQ(Language::GetLanguageCode(), "en-US");
    ASSERT_TRUE(Language::SetLanguagePack("fr.csv", std::nullopt, true));
    StartOn("ja-JP");
    EXPECT_EQ(Language::TranslateText("いいえ"), "Oui"); // a record that refers to another one
    // Record 4 is =MID(#3,1,-2)&'s': Boutique without its last two letters is Boutiq, and the s is
    // appended.
    EXPECT_EQ(Language::TranslateText("<0>個"), "Boutiqs");
    EXPECT_EQ(Language::GetFontScale(), 90);
    StartOn("en-US");
    EXPECT_EQ(Language::GetLanguageCode(), "en-US");
    ASSERT_TRUE(Language::SetLanguagePack(Language::ZELUN_JAPANESE));
    EXPECT_EQ(Language::TranslateText("はい"), "はい");
}

TEST_F(LanguageTest, ADamagedPackChangesNothing) {
    StartOn("en-US");
    // A pack is taken whole or not at all: in the first one #3 is good, but the number 9999 is in
    // no template, so Shop has to stay as well. The second defines a record by itself.
    const char* DAMAGED[] = {"#3,Boutique\n#9999,Trop", "#3,=MID(#3,50)", "#-4,Non", "no comma at all", "#3,A\n\n\n"};
    for (const char* source : DAMAGED) {
        SCOPED_TRACE(source);
        EXPECT_FALSE(Language::SetLanguagePack("fr.csv", StringEx::GetBytes(source)));
        EXPECT_EQ(Language::GetLanguageCode(), "en-US");
        EXPECT_EQ(Language::TranslateText("店"), "Shop");
    }
    EXPECT_FALSE(Language::SetLanguagePack("missing.csv"));
    EXPECT_FALSE(Language::SetLanguagePack("https://example.org/pack", std::nullopt)); // never downloaded
    EXPECT_EQ(Language::TranslateText("はい"), "Yes");
    // Records that wait for each other stay as they are written.
    ASSERT_TRUE(Language::SetLanguagePack("fr.csv", StringEx::GetBytes("#3,=#4\n#4,=#3\n#5,Oui")));
    EXPECT_EQ(Language::TranslateText("はい"), "Oui");
    // However small its letters are, they have a size.
    ASSERT_TRUE(Language::SetLanguagePack("th.csv", StringEx::GetBytes("@language,th\n@scale,1")));
    EXPECT_EQ(Language::GetFontScale(), 1);
}

TEST_F(LanguageTest, APackThatDoesNotFitTheTablesChangesNothing) {
    // The lines of the table have the columns 0 and 1, so 1-5 points past the end of its line and
    // the pack is refused.
    folder_.AddResource("language_pack_template_en.txt", "3,text,0-1,Shop\n4,text,1-5,Town");
    StartOn("ja-JP");
    EXPECT_FALSE(Language::SetLanguagePack("fr.csv"));
    EXPECT_EQ(Language::GetLanguageCode(), "ja-JP");
    EXPECT_EQ(Language::TranslateText("店"), "店");
}

TEST_F(LanguageTest, AChoiceThatCannotBeStoredHolds) {
    StartOn("ja-JP");
    const std::string settings = engine::Files::DataFolder() + "/settings.txt";
    engine::Files::Delete(settings);
    // A folder in place of the settings file makes writing fail; the choice must still hold for
    // the running program.
    engine::Files::MakeFolder(settings);
    EXPECT_TRUE(Language::SetLanguagePack(Language::ZELUN_ENGLISH, std::nullopt, true));
    EXPECT_EQ(Language::TranslateText("店"), "Shop");
}

TEST_F(LanguageTest, StartsInEnglishWhereItsOwnPackIsDamaged) {
    // The device's language leads to this pack, but its record 3 cannot be resolved. The start has
    // to go on in English instead of failing.
    folder_.AddResource("language.dat", samples::Archive({{"fr.csv", "@title,Mon pack\n@language,fr-fr\n#3,=MID(#3,50)"}}));
    StartOn("fr-FR");
    EXPECT_EQ(Language::GetLanguageCode(), "en-US");
    EXPECT_EQ(Language::TranslateText("店"), "Shop");
}

TEST_F(LanguageTest, WorksWithoutALanguageArchive) {
    // Takes the place of folder_ for this test and holds no resources, so the answer No comes from
    // texts that the program carries itself.
    const test::DataFolder empty;
    StartOn("de-DE");
    EXPECT_EQ(Language::TranslateText("いいえ"), "No");
    EXPECT_FALSE(Language::IsLanguageSwitch());
    EXPECT_EQ(Language::GetSystemLanguagePackFiles().size(), 1u);
}

TEST_F(LanguageTest, FindsATextInEveryFormInWhichCodeWritesIt) {
    StartOn("en-US");
    // Differences of writing must not matter: <co=255,0,0> finds FF0000, a line break finds <br>,
    // a tab finds ¥t, and one wave dash the other. Tags that the table lacks, such as a leading
    // <po=r> or a stray </co>, come back around the translation. Texts joined by tabs are
    // translated part by part, and a trailing \b keeps a text untranslated. An empty translation
    // counts as one, while a row without a second column leaves the source standing.
    Language::SetTextTable({{"<co=FF0000>赤</co>い", "<co=FF0000>red</co>"},
                            {"一行\n二行", "two\nlines"},
                            {"一行<br>三行", "<po=c>three"},
                            {"空", ""},
                            {"<co=ff0000>開", "open"},
                            {"a¥tb", "c¥td"},
                            {"波～", "wave"},
                            {"短い"}});
    const std::pair<const char*, const char*> CASES[] = {
        {"<co=FF0000>赤</co>い", "<co=FF0000>red</co>"},
        {"<co=255,0,0>赤</co>い", "<co=FF0000>red</co>"},
        {"<po=r><co=ff0000>赤</co>い", "<po=r><co=FF0000>red</co>"},
        {"一行\n二行", "two\nlines"},
        {"一行\n三行", "three"},
        {"空", ""},
        {"<co=255,0,0>開</co>", "open"},
        {"はい</co>", "Yes</co>"},
        {"a\tb", "c\td"},
        {"はい\t いいえ", "Yes\tNo"},
        {"波〜", "wave"},
        {"短い", "短い"},
        {"はい\b", "はい"},
        {"\\100", "¥100"},
        {"<0>さん\nを削除しますか?", "Delete<br><0>?"},
        {"広告まで <0>秒", "Ad in <0> sec."},
    };
    for (const auto& [source, translation] : CASES) EXPECT_EQ(Language::TranslateText(source), translation) << source;
    EXPECT_EQ(Language::TranslateText("はい\tいいえ", false), "はい\tいいえ");
    // The text is looked up with its <0> and filled afterwards, so the number can move behind Yr.
    EXPECT_EQ(Language::LT("<0>年", 3), "Yr 3");
    EXPECT_EQ(Language::TranslateSoftLabel("設定"), "Setting");
    EXPECT_EQ(Language::TranslateText("設定"), "Options");
}

TEST_F(LanguageTest, DevelopersSeeTextsThatTablesMiss) {
    // Cells at the same place in both files pair up, 棚 with Shelf. They only fill gaps: 店 keeps
    // Shop from the regular table and does not become Another.
    folder_.AddResource("xls.bytes", samples::Archive({{"japanese.lproj/a.txt", "店\t棚\tsame\t二\n行"},
                                                       {"english.lproj/a.txt", "Another\tShelf\tdiffers\ttwo\nlines"}}));
    // The first column is a pattern, the last its replacement: 計100円 becomes 計100 yen. What a rule
    // yields is translated in turn, so old becomes 店 and then Shop.
    folder_.AddResource("force_translation.txt", "// rules\n([0-9]+)円\tunused\t$1 yen\nold\t店\n\n円\t¥");
    StartOn("en-US");
    EXPECT_EQ(Language::TranslateText("棚"), "棚");
    Language::StartForceTranslation();
    const std::pair<const char*, const char*> CASES[] = {{"店", "Shop"},    {"棚", "Shelf"},          {"same", "same"},
                                                         {"棚\b", "Shelf"}, {"計100円", "計100 yen"}, {"old", "Shop"}};
    for (const auto& [source, translation] : CASES) EXPECT_EQ(Language::TranslateText(source), translation) << source;

    StartOn("ja-JP");
    Language::StartForceTranslation();
    EXPECT_EQ(Language::TranslateText("old 100円"), "店 100円");
}

TEST_F(LanguageTest, PacksForTranslatorsAreWrittenAndRead) {
    // Records that follow from others are written as formulas: Sword2 differs from Sword1 in its
    // last sign, and the second Shop refers to record 3. Records 10 and 11 do not appear in the
    // result, and record 4 loses its <po=c>.
    folder_.AddResource("language_pack_template_en.txt",
                        "3,text,0-1,Shop\n4,text,1-1,<po=c><0> \"pcs\"\n"
                        "7,text,2-1,Sword1\n8,text,3-1,Sword2\n9,text,4-1,Shop\n10,text,5-1,有償\n,,,more\n"
                        "11,text,6-1,<po=c>\n,,,more");
    folder_.AddResource("xls.dat", samples::Archive({{"english.lproj/text.txt", "店\tShop\n<0>個\t<po=c><0> \"pcs\"\n"
                                                                                "剣一\tSword1\n剣二\tSword2\n商店\tShop"}}));
    StartOn("en-US");
    const LanguagePackMaker::Result made = LanguagePackMaker::MakeLangPackTemplate(false, 119, false);
    EXPECT_EQ(made.data.substr(made.data.find("\n\"@version")),
              "\n\"@version\",\"1.19 - Do not change\"\n\"@author\",\"omvara\"\n"
              "\"#00003\",\"Shop\"\n\"#00004\",\"<0> \"\"pcs\"\"\"\n"
              "\"#00007\",\"Sword1\"\n\"#00008\",\"=MID(#00007,1,-1)&'2'\"\n"
              "\"#00009\",\"=#00003\"");
    EXPECT_EQ(made.copy, std::nullopt);

    // Sword2 is a formula in the pack, so replacing Sword1 is enough to get Epée2.
    const std::string pack =
        util::StringUtil::Replace(util::StringUtil::Replace(made.data, "Sword1", "Epée1"), "Shop", "Boutique");
    ASSERT_TRUE(Language::SetLanguagePack("fr.csv", StringEx::GetBytes(pack)));
    EXPECT_EQ(Language::TranslateText("剣二"), "Epée2");
    EXPECT_EQ(Language::TranslateText("商店"), "Boutique");
    EXPECT_EQ(Language::TranslateText("<0>個"), "<0> \"pcs\"");

    // As a spreadsheet saves it.
    const std::u16string units = utf8::ToUnits("\uFEFF" + util::StringUtil::Replace(pack, "Boutique", "Magasin"));
    // UTF-16 in the machine's byte order behind the mark FEFF; a unit takes two bytes, hence twice
    // the size.
    const std::string_view text(reinterpret_cast<const char*>(units.data()), 2 * units.size());
    ASSERT_TRUE(Language::SetLanguagePack("fr.csv", Bytes(AsBytes(text))));
    EXPECT_EQ(Language::TranslateText("商店"), "Magasin");
}

TEST_F(LanguageTest, PacksTakeWhatAnotherOneTranslates) {
    // The old and the new template number their records differently, so these are matched by their
    // Japanese text: 店 is 1 there and 3 here, and Boutique is handed out as #00003. 道 has no
    // counterpart and stays to be translated.
    folder_.AddResource("language.dat", samples::Archive({{"old/en.csv", "@language,en\n#1,Shop"},
                                                          {"old/pack_fr.csv", "@title,Mon pack\n@language,fr-FR\n#1,Boutique"},
                                                          {"old/language_pack_template_ja.txt", "1,text,0-0,店"}}));
    StartOn("fr-FR");
    const std::string header = "\"@title\",\"日本語\"\n\"@language\",\"ja-JP\"",
                      taken = "\"@title\",\"Mon pack\"\n\"@language\",\"fr-FR\"";
    const auto optimized = LanguagePackMaker::OptimizeLanguagePack(header + "\n\"#00003\",\"店\"\n\"#00004\",\"道\"",
                                                                   "3,text,0-1,店\n4,text,1-1,道", true);
    EXPECT_EQ(optimized.fileFooter, "fr");
    EXPECT_EQ(optimized.originalText, taken + "\n\"#00004\",\"道\"");
    EXPECT_EQ(optimized.copyText, taken + "\n\"#00003\",\"Boutique\"");
    EXPECT_THROW(LanguagePackMaker::OptimizeLanguagePack(header, "", true), Exception);
}

TEST_F(LanguageTest, EveryAnswerIsInOneOfTheLanguagesWhileTheyChange) {
    StartOn("ja-JP");
    std::atomic<bool> ends{false};
    std::atomic<int> wrong{0};
    std::vector<std::thread> readers;
    for (int i = 0; i < 4; ++i)
        readers.emplace_back([&] {
            while (!ends) {
                // A change may fall between the two calls, so their languages are not compared
                // with each other; each answer has to be right by itself.
                const std::string yes = Language::TranslateText("はい"), count = Language::LT("<0>個", "3");
                wrong += (yes != "はい" && yes != "Yes") || (count != "3個" && count != "3 pcs" && count != "3");
            }
        });
    for (int i = 0; i < 500; ++i)
        for (const char* language : {Language::ZELUN_ENGLISH, Language::ZELUN_JAPANESE}) Language::SetLanguagePack(language);
    // The readers loop until this is set, so it has to come before join.
    ends = true;
    for (std::thread& reader : readers) reader.join();
    EXPECT_EQ(wrong, 0);
    EXPECT_EQ(Language::TranslateText("はい"), "はい");
}

TEST(LanguageConfig, ReadsTheRulesOfItsBuild) {
    Config::Create({});
    LanguageConfig config;
    config.enable_ = true;
    // The version stands before any section and is passed over, while under [config] the same
    // value throws. !ko disables ko, and the flag of its section replaces the global ones, so
    // Create is missing there. The section of th has no flag and takes the global ones, although
    // they come later.
    config.Load(StringEx::GetBytes("version = x\n[Language Settings.MU]\ncode = !ko\nflag = switch\ncode = zh-tw\npriority = 3\n"
                                   "[language settings ja]\ncode = th\n[global settings]\nflag = Switch | CREATE\n; end"));
    EXPECT_EQ(config.GetLanguageSettings("ko-KR").flag_, LanguageConfig::Disable | LanguageConfig::Switch);
    EXPECT_EQ(config.GetLanguageSettings("ZH-TW").priority_, 301);
    EXPECT_EQ(config.GetLanguageSettings("th").priority_, 0);
    EXPECT_EQ(config.GetLanguageSettings("th").flag_, LanguageConfig::Switch | LanguageConfig::Create);
    config.Load(StringEx::GetBytes("[　CONFIG ]\nversion　=　7\nkey" + std::string(100'000, '=') +
                                   "\nsigns = " + std::string(60'000, '[') + "\nnote = [global\n" + std::string(100'000, 'x') +
                                   " = 1\n[Global　Settings　MU]\nflag　=　create"));
    EXPECT_EQ(config.version_, 7) << "wide blanks, and lines of any length";
    // Loading again starts afresh: Switch from the first text is gone.
    EXPECT_EQ(config.flag_, LanguageConfig::Create);
    EXPECT_THROW(config.Load(StringEx::GetBytes("[config]\nversion = x")), Exception);
    // A priority needs a code in front of it, and an unknown flag is refused even beside a known
    // one.
    EXPECT_THROW(config.Load(StringEx::GetBytes("[language settings]\npriority = 1")), Exception);
    EXPECT_THROW(config.Load(StringEx::GetBytes("[global settings]\nflag = switch|foo")), Exception);
}

} // namespace
} // namespace lumistra
