#pragma once
// Does one piece of network work behind a sign, closes, and hands over what came of it.

#include "game/kit/Work.h"
#include "game/service/ServiceForm.h"

#include <any>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace lumistra {

class HttpForm : public ServiceForm {
public:
    static constexpr int FORMID_HTTP = 909;

    // What the work leaves for the screen that asked for it.
    class ResultData {
    public:
        void Add(std::string key, std::any value) { values_.insert_or_assign(std::move(key), std::move(value)); }
        std::any Get(std::string_view key) const { return HasKey(key) ? values_.find(key)->second : std::any(); }
        bool HasKey(std::string_view key) const { return values_.contains(key); }

        std::exception_ptr Exception;
        std::string Error; // the service's own text
        bool Succeed = false;

    private:
        std::map<std::string, std::any, std::less<>> values_;
    };
    using ConnectMethod = std::function<void(ResultData& result)>; // on a worker
    using ResultMethod = std::function<void(const ResultData& result)>;

    HttpForm(ConnectMethod connect, ResultMethod result)
        : ServiceForm(FORMID_HTTP), connectMethod_(std::move(connect)), resultMethod_(std::move(result)) {}
    const char* ClassName() const override { return "HttpForm"; }
    bool ProcessError = true; // the player is told of failures, and the result method is not

protected:
    void SetUp() override;
    bool IsWaiting() const override { return true; }
    void Step() override;

private:
    ConnectMethod connectMethod_;
    ResultMethod resultMethod_;
    std::shared_ptr<ResultData> result_; // with what the work left before it failed, too
    Work<bool> work_;
};

} // namespace lumistra
