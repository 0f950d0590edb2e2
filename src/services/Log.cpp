#include "services/Log.h"

#include "base/Hooks.h"
#include "core/Errors.h"
#include "core/Lasting.h"
#include "engine/DebugLog.h"
#include "services/Config.h"
#include "services/Preferences.h"

#include <atomic>

namespace lumistra {

namespace {

constexpr std::string_view PREF_LOG = "@PREF_LOG";

std::atomic<LogListener*> listener{nullptr};

constexpr auto& DrawCalls = Only<OrderedMap<int>, Log>;

constexpr auto& Meshes = Only<std::vector<Log::MeshLog>>;

std::string_view NameOrUnknown(std::string_view name) {
    return name.empty() ? "unknown" : name;
}

bool Try(const std::function<void()>& work, std::string_view text,
         std::string (*report)(std::string_view, const std::exception_ptr&)) {
    try {
        work();
        return true;
    } catch (const std::exception&) {
        report(text, std::current_exception());
        return false;
    }
}

} // namespace

std::string Log::Info(std::string_view text, const std::exception_ptr& error) {
    std::string line = GetThrowableLog(text, error);
    if (!Config::PRINT) return line;
    engine::DebugLog::Write(line);
    DebugLog(error);
    return line;
}

std::string Log::Info(const std::exception_ptr& error) {
    DebugLog(error);
    return {};
}

std::string Log::Error(std::string_view text, const std::exception_ptr& error) {
    std::string line = Info(text, error);
    if (LogListener* hearer = listener) hearer->OnRecvLog(line);
    return line;
}

std::string Log::Error(const std::exception_ptr& error) {
    DebugLog(error);
    LogListener* hearer = listener;
    if (hearer && error) hearer->OnRecvLog(ErrorText(error));
    return {};
}

bool Log::InfoOnFailure(std::string_view text, const std::function<void()>& work) {
    return Try(work, text, &Log::Info);
}
bool Log::ErrorOnFailure(std::string_view text, const std::function<void()>& work) {
    return Try(work, text, &Log::Error);
}

void Log::Print(std::string_view text) {
    if (Config::PRINT) engine::DebugLog::Write(text);
}

void Log::DebugLog(std::string_view text) {
    engine::DebugLog::Write(text);
}

void Log::DebugLog(const std::exception_ptr& error) {
    if (error && Config::PRINT) engine::DebugLog::Write(ErrorText(error));
}

std::string Log::GetThrowableLog(std::string_view text, const std::exception_ptr& error) {
    if (!error) return std::string(text);
    std::string line = GetThrowableName(error);
    if (!text.empty()) line.append(":").append(text);
    return line;
}

std::string Log::GetThrowableName(const std::exception_ptr& error) {
    std::string name = ErrorName(error);
    for (const std::string_view ending : {"Exception", "Error"}) {
        if (name.ends_with(ending)) name.resize(name.size() - ending.size());
    }
    return name;
}

void Log::SetListener(Ptr<LogListener> newListener) {
    listener = newListener.Get();
}

void Log::Write(std::string_view text) {
    OnUiThread([text] {
        std::string kept = Preferences::GetString(PREF_LOG).append(text);
        if (!text.ends_with('\n')) kept += '\n';
        Preferences::Keep(PREF_LOG, kept);
    });
    Info(text);
}

std::string Log::Read() {
    return OnUiThread([] { return Preferences::GetString(PREF_LOG); });
}

void Log::Delete() {
    OnUiThread([] {
        Preferences::DeleteKey(PREF_LOG);
        Preferences::Save();
    });
}

void Log::StartLogDrawCall() {
    DrawCalls().Clear();
    IsLoggingDrawCall = true;
}

void Log::AddLogDrawCall(std::string_view name, int count) {
    DrawCalls()[NameOrUnknown(name)] += count;
}

OrderedMap<int> Log::EndLogDrawCall() {
    IsLoggingDrawCall = false;
    return DrawCalls();
}

void Log::StartLogMesh() {
    Meshes().clear();
    IsLoggingMesh = true;
}

void Log::AddLogMesh(std::string_view imageName, float x, float y, float z) {
    Meshes().push_back({std::string(NameOrUnknown(imageName)), x, y, z});
}

std::vector<Log::MeshLog> Log::EndLogMesh() {
    IsLoggingMesh = false;
    return Meshes();
}

} // namespace lumistra
