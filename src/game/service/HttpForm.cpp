#include "game/service/HttpForm.h"

#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"

namespace lumistra {

void HttpForm::SetUp() {
    work_.Start([connect = connectMethod_] {
        ResultData result;
        if (connect) connect(result);
        result.Succeed = true;
        return result;
    });
}

void HttpForm::Step() {
    const auto outcome = work_.Take();
    if (!outcome) return;
    Pop();
    ResultData result = outcome->value.value_or(ResultData());
    result.Exception = outcome->error;
    result.Error = outcome->text;
    if (!result.Succeed && ProcessError)
        formMan_->Push(SubForm::MakeDialog(result.Error));
    else if (resultMethod_)
        resultMethod_(result);
}

} // namespace lumistra
