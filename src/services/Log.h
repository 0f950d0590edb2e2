#pragma once
// The log of the whole program. It speaks only while Config::PRINT is on; a listener hears errors always. Where a text is
// costly to build and nobody needs the result, test Config::PRINT first.

#include "base/OrderedMap.h"
#include "core/Ref.h"

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace lumistra {

class LogListener {
public:
    virtual ~LogListener() = default;
    virtual void OnRecvLog(std::string_view text) = 0;
};

class Log {
public:
    // Each gives the line: the short name of the error, a colon and the text. An error alone gives none.
    static std::string Info(std::string_view text, const std::exception_ptr& error = nullptr);
    static std::string Info(const std::exception_ptr& error);
    static std::string Error(std::string_view text, const std::exception_ptr& error = nullptr);
    static std::string Error(const std::exception_ptr& error);
    // Does the work. Its failure is logged with the text, and goes no further. True: there was none.
    static bool InfoOnFailure(std::string_view text, const std::function<void()>& work);
    static bool ErrorOnFailure(std::string_view text, const std::function<void()>& work);
    static void Print(std::string_view text);
    static void Println(std::string_view text) { Print(text); }
    static void DebugLog(std::string_view text);           // whatever PRINT says
    static void DebugLog(const std::exception_ptr& error); // only with PRINT

    static std::string GetThrowableLog(std::string_view text, const std::exception_ptr& error);
    // The type of the error without "Exception" and "Error" at its end; nothing is left of a plain Exception.
    static std::string GetThrowableName(const std::exception_ptr& error);
    static void SetListener(Ptr<LogListener> listener);

    // A small log that survives the program.
    static void Write(std::string_view text);
    static std::string Read();
    static void Delete();

    // What the drawing layer reports for one frame, when a developer asks for it.
    struct MeshLog {
        std::string Image;
        float X = 0, Y = 0, Z = 0;
    };
    inline static bool IsLoggingDrawCall = false, IsLoggingMesh = false;
    static void StartLogDrawCall();
    static void AddLogDrawCall(std::string_view name, int count);
    static OrderedMap<int> EndLogDrawCall();
    static void StartLogMesh();
    static void AddLogMesh(std::string_view imageName, float x, float y, float z);
    static std::vector<MeshLog> EndLogMesh();
};

} // namespace lumistra
