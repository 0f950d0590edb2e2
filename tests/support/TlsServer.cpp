/*
 * Runs openssl s_server as a child process for the lifetime of the object. The constructor makes
 * key and certificate in the folder, starts the server there and waits for its port; the
 * destructor ends and reaps it.
 */
#include "tests/support/TlsServer.h"

#include <csignal>
#include <cstdlib>

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace lumistra::test {

TlsServer::TlsServer(const std::string& folder) : folder_(folder) {
    const std::string make = "cd " + folder +
                             " && openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -keyout key -out "
                             "certificate -subj /CN=test -addext subjectAltName=IP:127.0.0.1 2>/dev/null";
    int output[2];
    if (std::system(make.c_str()) != 0 || ::pipe(output) != 0) std::abort();
    process_ = ::fork();
    if (process_ == 0) {
        ::prctl(PR_SET_PDEATHSIG, SIGTERM);
        ::dup2(output[1], STDOUT_FILENO);
        ::dup2(output[1], STDERR_FILENO);
        if (::chdir(folder.c_str()) == 0)
            ::execlp("openssl", "openssl", "s_server", "-HTTP", "-accept", "127.0.0.1:0", "-cert", "certificate", "-key", "key",
                     nullptr);
        std::_Exit(1);
    }
    ::close(output[1]);
    output_ = ::fdopen(output[0], "r");
    // Port 0 lets the system pick a free one, which the server prints behind ACCEPT. If it ends
    // early, fgets meets the end of the pipe and port_ stays 0.
    for (char line[256]; port_ == 0 && std::fgets(line, sizeof line, output_);) std::sscanf(line, "ACCEPT 127.0.0.1:%d", &port_);
}

TlsServer::~TlsServer() {
    ::kill(process_, SIGTERM);
    ::waitpid(process_, nullptr, 0);
    std::fclose(output_);
}

} // namespace lumistra::test
