/*
 * Checks the translations from three sides: the rules of a translation table, the finding of
 * Japanese texts in C++ code, and the game's real texts. The tests of the real texts first call
 * LoadEnglish, which loads the table the build packed, and then search the source tree. One
 * measures the questions against their window, the other lists the texts in the code that have no
 * English.
 */
#include "base/StringUtil.h"
#include "engine/Files.h"
#include "services/AssetReader.h"
#include "services/Config.h"
#include "services/Encrypter.h"
#include "services/JarInflater.h"
#include "services/ScramblingKey.h"
#include "services/ServiceHooks.h"
#include "tests/tools/CodeTexts.h"
#include "tests/tools/SourceFolder.h"
#include "text/language/Language.h"
#include "tools/packer/Source.h"
#include "tools/packer/TextSize.h"
#include "tools/packer/TextTable.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <regex>

namespace lumistra {
namespace {

// Answers the faults if there are any and the packed table otherwise, so one expected text serves
// for good and bad rows alike.
std::string FaultsOf(const test::SourceFolder& folder, std::string_view rows) {
    packer::TextTable table;
    try {
        table.Read(folder.Add("a.tsv", rows));
        table.Check();
    } catch (const packer::SourceException& e) {
        std::string faults = e.Message();
        const std::string path = folder.PathOf("");
        // A fault may name two places, as in "a.tsv:3: ... in a.tsv:2", so the folder is removed
        // wherever it stands.
        for (std::size_t at; (at = faults.find(path)) != faults.npos;) faults.erase(at, path.size());
        return faults;
    }
    return table.Packed();
}

TEST(TextTable, TellsEachRowThatTheGameCouldNotUse) {
    const test::SourceFolder folder;
    // The first case shows that remarks and empty lines are dropped in packing, the second that
    // placeholders may change their order. The last one is refused because its translation is
    // itself a text with a translation.
    const std::pair<const char*, const char*> cases[] = {
        {"# greetings\nはい\tYes\n\nいいえ\tNo\n", "はい\tYes\nいいえ\tNo"},
        {"<0>個\t<0> pcs\n<0>と<1>\t<1> and <0>\n", "<0>個\t<0> pcs\n<0>と<1>\t<1> and <0>"},
        {"はい Yes\n", "a.tsv:1: a text, a tab and its translation are expected"},
        {"はい\t\n", "a.tsv:1: the translation is missing"},
        {"<0>個\tsome\nはい\tYes\nはい\tSure\n",
         "a.tsv:1: the placeholders differ\na.tsv:3: the text has another translation in a.tsv:2"},
        {"赤\t<co=255,0,0>red\n", "a.tsv:1: a tag is not closed in \"<co=255,0,0>red\""},
        {"星\tstar \xF0\x9F\x8C\x9F\n", "a.tsv:1: the font has no \"\xF0\x9F\x8C\x9F\""},
        {"A店\tB店\nB店\tShop B\n", "a.tsv:1: the translation would be translated again"},
    };
    for (const auto& [rows, result] : cases) EXPECT_EQ(FaultsOf(folder, rows), result);
}

TEST(TextTable, ListsTranslationsThatNeedMoreRoom) {
    const test::SourceFolder folder;
    packer::TextTable table;
    table.Read(folder.Add("a.tsv", "材料<br>商品\tFood<br>Goods\n<co=255,0,0>店</co>\t<co=255,0,0>Department store</co>\n"));
    const std::string list = table.TooWide();
    EXPECT_EQ(list.find("材料"), list.npos);
    // The 12 is the width of the one character alone; the colour tags around it take no room.
    EXPECT_NE(list.find("a.tsv:2: 12 -> "), list.npos);
}

TEST(CodeTexts, AreFoundAsPlayersReadThem) {
    const std::vector<test::CodeText> texts = test::FindCodeTexts(R"(
        #include "x.h" // "注"
        g.DrawString("売上は"
                     "\n<0>円", '"', "plain");
        throw Exception("失敗"); Log::Info(name + "記録");
        text = isJapanese ? "再試行" : "Retry";
        f({"一", "二"});
    )");
    std::vector<std::string> found;
    for (const test::CodeText& text : texts) found.push_back(std::to_string(text.line) + text.text);
    EXPECT_EQ(found, (std::vector<std::string>{"3売上は\n<0>円", "7一", "7二"}));
}

// Names of languages, characters that are searched for or chosen by language elsewhere, and notes to developers.
constexpr std::string_view WITHOUT_ENGLISH[] = {
    "日本語",
    "中文(简体)",
    "中文(繁體)",
    "简体字",
    "繁體字",
    "フランス語",
    "ドイツ語",
    "イタリア語",
    "スペイント語",
    "ポルトガル語",
    "ロシア語",
    "トルコ語",
    "インディ語",
    "さん",
    "日",
    "月",
    "火",
    "水",
    "木",
    "金",
    "土",
    "_重複.txt",
    " の ",
    "() で false が返されました。",
    "Quality Settings が ",
    " の為、古い端末で速度低下の恐れがあります。",
    " を推奨します。",
    "sebを使って最適化した画像に ImageClip は使えません。",
    "UIスレッドで通信が行われました。\niOS版ではフリーズします。\n",
    "つ",
    "万",
    "万円",
    "valueの値が不正です(value=",
    "loadImageに失敗:",
    "loadSebに失敗:",
    "loadSoundに失敗:",
    "通信バッチの実行結果(",
    "』は海外でブロックされる可能性があります。\n別の名前でドメインを登録しましょう。",
    "フィールド名が見つかりません:",
    "プロパティ名が見つかりません:"};

// Buttons stand in one text, separated by commas.
bool HasEnglish(const std::string& text) {
    if (Language::TranslateText(text) != text) return true;
    if (std::find(std::begin(WITHOUT_ENGLISH), std::end(WITHOUT_ENGLISH), text) != std::end(WITHOUT_ENGLISH)) return true;
    const std::vector<std::string> pieces = util::StringUtil::Split(text, ",");
    // A text without a comma ends here, otherwise it would ask for itself again without end. Each
    // piece must have its own English or stand in the list.
    return pieces.size() > 1 && std::all_of(pieces.begin(), pieces.end(), HasEnglish);
}

// Reads what the build packed.
void LoadEnglish() {
    Encrypter::SetEncryptionKey(ScramblingKeyBytes());
    AssetReader::SetSecurity(true);
    Config::LANGUAGE = Language::ENGLISH;
    serviceHooks.languageFolders = &Language::GetResourceFolders;
    // Comes last, as the library is read with the key, the language and the folders set above.
    Language::LoadTranslateTable(JarInflater::OpenLibrary("xls.dat"));
}

TEST(Texts, OfQuestionsFitTheirWindow) {
    constexpr int WIDTH = 185, LINES = 5;
    LoadEnglish();
    // Finds a literal that directly follows the bracket of MakeDialog, MakeQuestion or Push, with
    // or without LT around it. Texts passed through a variable are not seen.
    const std::regex question(R"re((?:Make(?:Dialog|Question)|Push)\((?:LT\()?"([^"]+)")re");
    int questions = 0;
    const std::string source = LUMISTRA_SOURCE "/src/game/";
    for (const std::string& name : engine::Files::List(source)) {
        const std::string code(AsText(*engine::Files::Read(source + name)));
        for (std::sregex_iterator found(code.begin(), code.end(), question), end; found != end; ++found, ++questions) {
            const std::string japanese = (*found)[1], english = Language::TranslateText(japanese);
            EXPECT_LE(packer::TextSize(false).LongestLine(japanese), WIDTH) << name << ": " << japanese;
            EXPECT_LE(packer::TextSize(true).LongestLine(english), WIDTH) << name << ": " << english;
            // No single line may be too wide, and the whole text must fit into five lines as well.
            EXPECT_LE(packer::TextSize(true).CountLines(english, WIDTH), LINES) << name << ": " << english;
        }
    }
    // Guards against a pattern that no longer matches the calls, which would let the test pass
    // without having looked at anything.
    EXPECT_GT(questions, 20);
}

TEST(Texts, OfTheCodeHaveTheirEnglish) {
    LoadEnglish();
    const std::string source = LUMISTRA_SOURCE "/src/";
    std::string missing;
    for (const std::string& name : engine::Files::List(source)) {
        const bool isCode = name.ends_with(".cpp") || name.ends_with(".h");
        const bool isForTranslators = name.ends_with("BuiltInTexts.cpp") || name.ends_with("LanguagePackMaker.cpp");
        const bool hasBadWords = name == "game/kit/spare/Lib_Texts.cpp"; // which names may not contain
        if (!isCode || name.starts_with("engine/") || isForTranslators || hasBadWords) continue;
        for (const test::CodeText& text : test::FindCodeTexts(AsText(*engine::Files::Read(source + name))))
            if (!HasEnglish(text.text)) missing += "\nsrc/" + name + ":" + std::to_string(text.line) + ": " + text.text;
    }
    // The texts are gathered first, so that one run names each of them.
    if (!missing.empty())
        FAIL() << "Give them a row in content/text/text.tsv, or list them in this test if only developers read them:" << missing;
}

} // namespace
} // namespace lumistra
