/*
 * Puts together what the player reads when access is refused: a translated hint on the permission
 * to give, a line break and the message. The exception's own message stays without the hint.
 */
#include "services/ZelunException.h"

#include "base/Hooks.h"

namespace lumistra {

namespace {

std::string PermissionText(NotPermitException::PermissionType type) {
    return TranslateText(type == NotPermitException::PermissionType::Storage
                             ? "権限：ストレージを許可して起動し直してください。<br>※ゲームの保存に必要となります。"
                             : "アプリの設定画面から「アプリの権限」をすべてオンにして再起動して下さい。");
}

} // namespace

NotPermitException::NotPermitException(PermissionType type, const std::string& message, std::exception_ptr inner)
    : NotPermitException(type, message, PermissionText(type) + "<br>" + message, std::move(inner)) {}

} // namespace lumistra
