#include "services/JarInflater.h"

#include "base/ByteArrayInputStream.h"
#include "base/JString.h"
#include "base/StringEx.h"
#include "base/StringUtil.h"
#include "services/AssetReader.h"
#include "services/Config.h"
#include "services/EncodeUtil.h"
#include "services/Log.h"
#include "services/ServiceHooks.h"
#include "services/StreamUtil.h"

namespace lumistra {

namespace {

constexpr int LENGTH_BYTES = 4;                             // stand before a name, and before the content of an entry
constexpr int LEAST_ENTRY_BYTES = LENGTH_BYTES + 4 + 4 + 1; // in the index: a name of no letters, offset, size and flag

// Keeps the block alive for as long as somebody reads a part of it.
class SharedInputStream final : public ByteArrayInputStream {
public:
    SharedInputStream(Ref<const Bytes> block, std::span<const std::uint8_t> part)
        : ByteArrayInputStream(part), block_(std::move(block)) {}

private:
    Ref<const Bytes> block_;
};

} // namespace

JarInflater::JarInflater(Ref<const Bytes> data) : block_(std::move(data)) {
    ByteArrayInputStream stream(*block_);
    Load(stream);
}

JarInflater::JarInflater(InputStream& stream) : JarInflater(StreamUtil::Read(stream)) {}

// The archive of "shop/", a folder at the top, is "shop.dat", or else "shop/shop.dat".
JarInflater JarInflater::OpenFolder(std::string_view directory) {
    std::string folder(directory);
    if (!folder.ends_with('/')) folder += '/';
    const std::string packed = folder.substr(0, folder.size() - 1) + ".dat";
    JarInflater jar;
    for (const std::string& name : {packed, folder + packed}) {
        Ref<const Bytes> data = AssetReader::GetSharedData(name);
        if (!data) continue;
        jar = JarInflater(std::move(data));
        break;
    }
    jar.directory_ = std::move(folder);
    return jar;
}

JarInflater JarInflater::OpenLibrary(std::string_view name) {
    Ref<const Bytes> data = AssetReader::GetSharedData(name);
    if (!data) throw Exception("No resource assmbly. \"" + std::string(name) + "\"");
    return JarInflater(std::move(data));
}

// An archive has the sizes of its parts, the index with all names, all offsets and so on, and the data.
void JarInflater::Load(InputStream& stream) {
    StreamUtil::ReadInt(stream); // not used
    const int size = StreamUtil::ReadInt(stream);
    const int count = StreamUtil::ReadInt(stream);
    if (count < 0 || size < 0) throw Exception("Jarファイルが破損しています");
    if (count > stream.Available() / LEAST_ENTRY_BYTES) throw EOFException("the archive ends within its index");
    std::vector<FileInfo> files(static_cast<std::size_t>(count));
    for (FileInfo& file : files) {
        const OptBytes name = StreamUtil::Read(stream, true);
        file.Name = name ? JString::New(*name) : "";
    }
    for (FileInfo& file : files) file.Offset = StreamUtil::ReadInt(stream);
    for (FileInfo& file : files) file.Size = StreamUtil::ReadInt(stream);
    for (FileInfo& file : files) file.Flag = StreamUtil::ReadUnsignedByte(stream);
    const std::uint8_t* data = stream.Take(size);
    if (!data) throw EOFException("request[" + std::to_string(size) + "] read[" + std::to_string(stream.Available()) + "]");
    data_ = {data, static_cast<std::size_t>(size)};
    for (FileInfo& file : files) {
        hasFolders_ |= file.Name.find('/') != std::string::npos;
        const std::string key = StringEx::ToLowerCase(file.Name);
        files_[key] = std::move(file);
    }
    isLoaded_ = true;
}

// A list that callers know as "img.inf" is the loose file "img.txt".
std::string JarInflater::ConvertExtension(std::string_view file) const {
    constexpr std::string_view LIST = ".txt";
    std::string name = Config::ConvertExtension(file);
    if (directory_.empty() || name.size() < LIST.size()) return name;
    const std::size_t end = name.size() - LIST.size();
    const std::string ending = StringEx::ToLowerCase(name.substr(end));
    if (ending == ".inf" || ending == ".ini") name.replace(end, LIST.size(), LIST);
    return name;
}

const JarInflater::FileInfo* JarInflater::Search(std::string_view name) const {
    const std::string_view wanted = util::StringUtil::Trim(name);
    const FileInfo* const file = FindVariant(ConvertExtension(wanted));
    if (file || directory_.empty()) return file;
    return FindVariant(Config::ConvertExtension(wanted)); // an archive of the folder's name may keep lists as they are called
}

const JarInflater::FileInfo* JarInflater::FindVariant(std::string_view name) const {
    const std::string plain = StringEx::ToLowerCase(name);
    if (!hasFolders_) return files_.Find(plain); // variants lie in folders
    for (const std::string& candidate : AssetReader::GetAccessFilesList(plain)) {
        if (const FileInfo* file = files_.Find(StringEx::ToLowerCase(candidate))) return file;
    }
    return nullptr;
}

std::span<const std::uint8_t> JarInflater::Content(const FileInfo& file) const {
    const auto end = static_cast<long long>(data_.size());
    if (file.Offset < 0 || file.Offset > end - LENGTH_BYTES) throw EOFException("an entry lies outside the archive");
    const int size = EncodeUtil::ByteAryToInt(data_.subspan(file.Offset), true); // this one counts, not that of the index
    if (size < 0 || size > end - LENGTH_BYTES - file.Offset) throw EOFException("an entry is longer than the archive");
    if ((file.Flag & FLAG_DEFLATE) != 0 && file.Size > 0) {
        throw Exception("JarInflater.getInputStream() 圧縮には対応していません");
    }
    return data_.subspan(static_cast<std::size_t>(file.Offset) + LENGTH_BYTES, static_cast<std::size_t>(size));
}

std::unique_ptr<InputStream> JarInflater::GetResourceAsStream(std::string_view file) {
    try {
        OptBytes data = AssetReader::GetData(file);
        if (!data) data = AssetReader::GetData(std::string(file) + ".bytes");
        return data ? std::make_unique<ByteArrayInputStream>(std::move(*data)) : nullptr;
    } catch (const std::exception&) {
        return nullptr;
    }
}

bool JarInflater::CheckResourceAsStream(std::string_view file) {
    try {
        return AssetReader::Exist(file) || AssetReader::Exist(std::string(file) + ".bytes");
    } catch (const std::exception&) {
        return false;
    }
}

std::unique_ptr<InputStream> JarInflater::GetInputStream(std::string_view name) const {
    if (!directory_.empty()) {
        if (auto stream = GetResourceAsStream(directory_ + ConvertExtension(name))) return stream;
    }
    const FileInfo* file = Search(name);
    if (!file) return nullptr;
    const std::span<const std::uint8_t> content = Content(*file);
    if (UseLanguagePack && serviceHooks.convertLanguagePack) {
        if (OptBytes data = serviceHooks.convertLanguagePack(ConvertExtension(name), content))
            return std::make_unique<ByteArrayInputStream>(std::move(*data));
    }
    return std::make_unique<SharedInputStream>(block_, content);
}

OptBytes JarInflater::GetData(std::string_view name) const {
    const std::unique_ptr<InputStream> stream = GetInputStream(name);
    if (!stream) {
        if (Config::PRINT) Log::Info("JarInflater.getData: [" + std::string(name) + "]が見つかりません");
        return std::nullopt;
    }
    return StreamUtil::Read(*stream, stream->Available());
}

// Here a loose file counts only under its own name, not with ".bytes".
int JarInflater::GetSize(std::string_view name) const {
    if (!directory_.empty()) {
        if (const OptBytes data = AssetReader::GetData(directory_ + ConvertExtension(name))) return data->Length();
    }
    const FileInfo* file = Search(name);
    return file ? file->Size : -1;
}

bool JarInflater::Exist(std::string_view name) const {
    return directory_.empty() ? Search(name) != nullptr : CheckResourceAsStream(directory_ + ConvertExtension(name));
}

std::optional<std::vector<std::string>> JarInflater::GetFiles() const {
    if (!isLoaded_ || !directory_.empty()) return std::nullopt;
    std::vector<std::string> names;
    for (const auto& [name, file] : files_) names.push_back(name);
    return names;
}

namespace util {

std::optional<std::vector<std::string>> LoadStringArray(const JarInflater& jar, std::string_view fileName, bool zeroSkip) {
    const std::unique_ptr<InputStream> stream = jar.GetInputStream(fileName);
    if (!stream) return std::nullopt;
    return LoadStringArray(*stream, zeroSkip);
}

std::vector<std::string> LoadStringArray(InputStream& stream, bool zeroSkip) {
    return StringUtil::Split(JString::New(StreamUtil::Read(stream)), "\n", false, zeroSkip, false);
}

} // namespace util
} // namespace lumistra
