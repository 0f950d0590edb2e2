#pragma once
// Shows the log of orders in the platform's own view, from where players send it to the support.

#include <string>
#include <string_view>

namespace lumistra {

class PurchaseLogView {
public:
    explicit PurchaseLogView(std::string title) : title_(std::move(title)) {}
    // Number and flag are for the platform's view.
    void SetLog(int num, std::string_view text, bool log);
    void Show(); // a log that was sent is emptied

private:
    std::string title_, text_;
    int num_ = 0;
    bool log_ = false;
};

} // namespace lumistra
