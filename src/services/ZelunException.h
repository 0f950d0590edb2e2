#pragma once
// The framework's own failures. Their second text is meant for the player.

#include "core/Errors.h"

#include <string>

namespace lumistra {

class ZelunException : public Exception {
public:
    explicit ZelunException(std::string displayMessage) : displayMessage_(std::move(displayMessage)) {} // not in logs
    ZelunException(std::string message, std::string displayMessage, std::exception_ptr inner)
        : Exception(std::move(message), std::move(inner)), displayMessage_(std::move(displayMessage)) {}
    const char* ClassName() const noexcept override { return "ZelunException"; }

    const std::string& DisplayMessage() const { return displayMessage_; }

private:
    std::string displayMessage_;
};

// The system refuses access to the player's files.
class NotPermitException final : public ZelunException {
public:
    enum class PermissionType { Storage = 0 }; // any other value asks the player for all permissions

    NotPermitException(PermissionType type, std::string message, std::string displayMessage, std::exception_ptr inner)
        : ZelunException(std::move(message), std::move(displayMessage), std::move(inner)), type_(type) {}
    // Tells the player which permission to give.
    NotPermitException(PermissionType type, const std::string& message, std::exception_ptr inner);
    const char* ClassName() const noexcept override { return "NotPermitException"; }

    PermissionType Type() const { return type_; }
    std::string ToString() const override { return Inner() ? ErrorText(Inner()) : Exception::ToString(); } // the cause

private:
    PermissionType type_;
};

LUMISTRA_EXCEPTION(IllegalFileException, IOException); // a stored record does not match its check value
LUMISTRA_EXCEPTION(SignInException, IOException);      // of services that this device lacks
LUMISTRA_EXCEPTION(JarFormatException, Exception);

class ConnectionException final : public Exception { // likewise
public:
    const char* ClassName() const noexcept override { return "ConnectionException"; }
    int GetStatus() const { return -1; }
};

} // namespace lumistra
