#pragma once
// Every failure of the program is one of these exceptions. The frame loop, a form or a person that fails is skipped and
// logged by its type and message, so each type answers a fixed name that never depends on the compiler.

#include <exception>
#include <string>

namespace lumistra {

class Exception : public std::exception {
public:
    explicit Exception(std::string message = {}, std::exception_ptr inner = nullptr);

    virtual const char* ClassName() const noexcept { return "Exception"; }
    const char* what() const noexcept override { return message_.c_str(); }
    const std::string& Message() const noexcept { return message_; }
    const std::exception_ptr& Inner() const noexcept { return inner_; }

    // The class name, the message and the same of every inner failure, as error reports show it.
    virtual std::string ToString() const;

private:
    std::string message_;
    std::exception_ptr inner_;
};

// Declares an exception type that adds nothing but its name.
#define LUMISTRA_EXCEPTION(Name, Base)                                                                                           \
    class Name : public Base {                                                                                                   \
    public:                                                                                                                      \
        using Base::Base;                                                                                                        \
        const char* ClassName() const noexcept override { return #Name; }                                                        \
    }

LUMISTRA_EXCEPTION(ArgumentException, Exception);
LUMISTRA_EXCEPTION(OutOfRangeException, ArgumentException);
LUMISTRA_EXCEPTION(NullReferenceException, Exception);
LUMISTRA_EXCEPTION(FormatException, Exception);
LUMISTRA_EXCEPTION(ArithmeticException, Exception);
LUMISTRA_EXCEPTION(OverflowException, ArithmeticException);
LUMISTRA_EXCEPTION(NotSupportedException, Exception);
LUMISTRA_EXCEPTION(NotImplementedException, Exception);
LUMISTRA_EXCEPTION(InvalidOperationException, Exception);
LUMISTRA_EXCEPTION(InvalidCastException, Exception);
LUMISTRA_EXCEPTION(InterruptedException, Exception);
LUMISTRA_EXCEPTION(IOException, Exception);
LUMISTRA_EXCEPTION(AccessDeniedException, IOException);
LUMISTRA_EXCEPTION(EndOfStreamException, IOException);  // data ends early
LUMISTRA_EXCEPTION(EOFException, EndOfStreamException); // the same within a record, an archive or a picture

// Unwinds a worker thread when the program ends. It is no std::exception, so that no ordinary handler takes it for a
// failure; only the thread's entry swallows it. Whoever writes catch (...) in worker code throws it on.
struct ThreadAbort {};

// Fixed name, message and full text of whatever was thrown, standard exceptions included. Call them inside a handler or
// with a kept exception.
std::string ErrorName(const std::exception_ptr& error);
std::string ErrorMessage(const std::exception_ptr& error);
std::string ErrorText(const std::exception_ptr& error);

// Out of line, so that a checked access costs its caller only a compare and a jump.
[[noreturn]] void ThrowOutOfRange(long long index, long long length);
[[noreturn]] void ThrowNullReference();
[[noreturn]] void ThrowDivisionByZero();

constexpr void CheckIndex(long long index, long long length) {
    if (static_cast<unsigned long long>(index) >= static_cast<unsigned long long>(length)) ThrowOutOfRange(index, length);
}
// For a part of something with the given length.
constexpr void CheckRange(long long begin, long long count, long long length) {
    if (begin < 0 || count < 0 || begin > length - count) ThrowOutOfRange(begin + count, length);
}

} // namespace lumistra
