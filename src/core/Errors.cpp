/*
 * Turns whatever was thrown into a fixed name, a message and a full text, and holds the throwing
 * ends of the inline checks. ErrorName, ErrorMessage and ErrorText each take one part from
 * Describe, which rethrows the kept exception and sorts it by handler. Exception::ToString and
 * ErrorText call each other down the chain of inner failures.
 */
#include "core/Errors.h"

#include <new>
#include <stdexcept>
#include <system_error>
#include <utility>

namespace lumistra {

Exception::Exception(std::string message, std::exception_ptr inner) : message_(std::move(message)), inner_(std::move(inner)) {}

// An IOException "read" around a FormatException "bad" gives "IOException: read <-
// FormatException: bad".
std::string Exception::ToString() const {
    std::string text = ClassName();
    if (!message_.empty()) text += ": " + message_;
    if (inner_) text += " <- " + ErrorText(inner_);
    return text;
}

namespace {

struct Description {
    std::string name, message, text;
};

Description Describe(std::string name, std::string message) {
    // Built first, because the return moves both parts away.
    std::string text = message.empty() ? name : name + ": " + message;
    return {std::move(name), std::move(message), std::move(text)};
}

Description Describe(const std::exception_ptr& error) {
    // Rethrowing needs an exception, so none gives three empty strings.
    if (!error) return {};
    try {
        // The first handler that fits wins, so out_of_range must stand before its base
        // logic_error, and std::exception behind its derived types.
        std::rethrow_exception(error);
    } catch (const Exception& e) {
        return {e.ClassName(), e.Message(), e.ToString()};
    } catch (const std::bad_alloc&) {
        return Describe("OutOfMemoryException", "");
    } catch (const std::out_of_range& e) {
        return Describe("OutOfRangeException", e.what());
    } catch (const std::logic_error& e) {
        return Describe("ArgumentException", e.what());
    } catch (const std::system_error& e) {
        return Describe("IOException", e.what());
    } catch (const std::exception& e) {
        return Describe("Exception", e.what());
    } catch (const ThreadAbort&) {
        return Describe("ThreadAbort", "");
    } catch (...) {
        return Describe("Exception", "");
    }
}

} // namespace

std::string ErrorName(const std::exception_ptr& error) {
    return Describe(error).name;
}
std::string ErrorMessage(const std::exception_ptr& error) {
    return Describe(error).message;
}
std::string ErrorText(const std::exception_ptr& error) {
    return Describe(error).text;
}

// CheckRange passes the end as index: begin 3, count 4, length 5 reads "index 7 of 5".
void ThrowOutOfRange(long long index, long long length) {
    throw OutOfRangeException("index " + std::to_string(index) + " of " + std::to_string(length));
}
void ThrowNullReference() {
    throw NullReferenceException("a missing object was used");
}
void ThrowDivisionByZero() {
    throw ArithmeticException("division by zero");
}

} // namespace lumistra
