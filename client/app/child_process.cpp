#include "client/app/child_process.h"

#include <signal.h>
#include <sys/prctl.h>
#include <unistd.h>

namespace client {

pid_t Spawn(std::vector<std::string> words, int output, int errors) {
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    const std::string complaint = "the program " + words.front() + " is missing\n";
    // After a mere fork, the next frames would take 100 ms to get back each page that they write to.
    const pid_t parent = getpid(), child = vfork();
    if (child != 0) return child;
    // The memory is still ours, and other threads may hold locks: nothing but system calls from here on.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    if (getppid() != parent) _exit(1);
    dup2(output, STDOUT_FILENO);
    dup2(errors, STDERR_FILENO);
    close_range(STDERR_FILENO + 1, ~0u, 0);
    execv(arguments[0], arguments.data());
    _exit(write(STDERR_FILENO, complaint.data(), complaint.size()) > 0 ? 127 : 126);
}

bool ReadLine(int from, std::string& line) {
    line.clear();
    for (char letter; TEMP_FAILURE_RETRY(read(from, &letter, 1)) == 1; line += letter)
        if (letter == '\n') return true;
    return false;
}

}  // namespace client
