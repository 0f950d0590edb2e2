#pragma once
// The pages and the service around the game. Their addresses are settings of the build; without one nothing is opened or sent.

#include "core/Array.h"
#include "core/Ref.h"

#include <string>
#include <string_view>

namespace lumistra {
class FormBase;
} // namespace lumistra

namespace lumistra::Lib {

void SetHost(std::string_view host);    // of the online service, once at the start
Bytes ConnectPHP(std::string_view cgi); // asks one of its scripts, and waits, so call it on a worker; this game has no need to

std::string GetNotesUrl();
std::string GetFAQUrl(); // about payments
std::string GetDeclinedPaymentsUrl();
void OpenNotesPage(const Ref<FormBase>& form); // where it cannot be opened, the form says so

// An application's page in the store, which learns who sent the player there.
void OpenStorePage(std::string_view package, std::string_view sender);
// The sender is the last part of a package's name, with one more word behind it.
void OpenGooglePlayBrowser(std::string_view destPackageName, std::string_view srcPackageName, std::string_view referrerName);
void OpenAmazonStoreBrowser(std::string_view destPackageName); // the same in the second store, which learns nothing
void OpenReviewPage();                                         // this program's own, in the store that it is built for

} // namespace lumistra::Lib
