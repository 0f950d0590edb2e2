/*
 * Runs the connect function on a worker and, once it has ended, closes the form and hands the
 * outcome to the result method or an error dialog.
 */
#include "game/service/HttpForm.h"

#include "game/frame/FormManager.h"
#include "game/frame/SubForm.h"

namespace lumistra {

void HttpForm::SetUp() {
    result_ = std::make_shared<ResultData>();
    // The copies keep the function and result alive without the form.
    work_.Start([connect = connectMethod_, result = result_] {
        if (connect) connect(*result);
        return true;
    });
}

void HttpForm::Step() {
    const auto outcome = work_.Take();
    if (!outcome) return;
    Pop();
    result_->Succeed = outcome->value.has_value();
    result_->Exception = outcome->error;
    result_->Error = outcome->text;
    if (!result_->Succeed && ProcessError)
        formMan_->Push(SubForm::MakeDialog(result_->Error));
    else if (resultMethod_)
        resultMethod_(*result_);
}

} // namespace lumistra
