// Feeds a *_fuzz.cpp with changed inputs:  NAME_fuzz SEEDS COUNT [RANDOM SEED]
// The same program tries the same inputs for the same seed, however fast the machine is.
// Inputs that lead to new code are changed further, where the build tells about that (-DSANITIZE=...).
// The one that ends the program is left in NAME_fuzz.crash;  NAME_fuzz FILE  runs just that one.
#include <fcntl.h>
#include <signal.h>
#include <unistd.h>

#include <cstdint>
#include <fstream>
#include <iostream>
#include <iterator>
#include <random>
#include <vector>

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size);

namespace {

constexpr std::size_t kLongest = 8192;
constexpr unsigned kLongestRun = 20;  // seconds; then it hangs

bool seen[1 << 20];  // steps from one piece of code to another, by their hash
std::size_t seenCount = 0;
std::uintptr_t lastPlace = 0;
std::string current, crashFile;

void KeepCurrent(int signal) {
    const int file = open(crashFile.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0644);
    [[maybe_unused]] const auto written = write(file, current.data(), current.size());
    _exit(128 + signal);
}

// True if it led to new code.
bool Run(const std::string& input) {
    current = input;
    const std::vector<std::uint8_t> exact(input.begin(), input.end());  // so that reading beyond it is noticed
    const std::size_t before = seenCount;
    alarm(kLongestRun);
    LLVMFuzzerTestOneInput(exact.data(), exact.size());
    return seenCount > before;
}

void Change(std::string& input, const std::vector<std::string>& inputs, std::mt19937& random) {
    static const std::vector<std::string> words{"0",     "-1",       "2147483648", "9223372036854775807",
                                                "1e999", "0.5",      "null",       "\"\"",
                                                "[]",    "{}",       "(",          ")",
                                                ",",     ":",        "|",          "&&",
                                                "<",     "\xF0\x9F", "\xD8\xA7",   "\n"};
    const auto below = [&](std::size_t limit) { return random() % limit; };
    const std::size_t at = below(input.size() + 1), length = below(1 << below(6));
    const std::string& other = inputs[below(inputs.size())];
    switch (below(5)) {
        case 0: input.replace(at, 1, 1, static_cast<char>(random())); break;
        case 1: input.erase(at, length); break;
        case 2: input.replace(at, length, words[below(words.size())]); break;
        case 3: input.insert(at, other.substr(below(other.size() + 1), 4 * length)); break;
        default:
            for (std::size_t times = below(1 << below(8)); times > 0; --times)
                input.insert(at, input.substr(at, length));
    }
    input.resize(std::min(input.size(), kLongest));
}

}  // namespace

// Called by the compiler's code at every branch.
extern "C" __attribute__((no_sanitize("address", "undefined"))) void __sanitizer_cov_trace_pc() {
    // Counted from something of our own, since each run lies elsewhere in memory.
    const auto place =
        reinterpret_cast<std::uintptr_t>(__builtin_return_address(0)) - reinterpret_cast<std::uintptr_t>(seen);
    bool& step = seen[(place ^ lastPlace) % sizeof seen];
    seenCount += !step;
    step = true;
    lastPlace = place >> 1;
}
extern "C" const char* __asan_default_options() { return "abort_on_error=1"; }
extern "C" const char* __ubsan_default_options() { return "abort_on_error=1"; }

int main(int count, char** arguments) {
    if (count < 2) {
        std::cerr << "NAME_fuzz SEEDS COUNT [RANDOM SEED], or NAME_fuzz FILE\n";
        return 2;
    }
    std::ifstream file(arguments[1], std::ios::binary);
    if (count == 2) {
        Run({std::istreambuf_iterator<char>(file), {}});
        return 0;
    }

    crashFile = std::string(arguments[0]) + ".crash";
    for (const int each : {SIGABRT, SIGALRM, SIGFPE}) signal(each, KeepCurrent);
    std::vector<std::string> inputs{""};
    for (std::string line; std::getline(file, line);) Run(inputs.emplace_back(line));
    std::mt19937 random(count > 3 ? std::stoul(arguments[3]) : 1);
    const std::size_t runs = std::stoul(arguments[2]);
    for (std::size_t run = 0; run < runs; ++run) {
        std::string input = inputs[random() % inputs.size()];
        for (unsigned changes = 1 + random() % 3; changes > 0; --changes) Change(input, inputs, random);
        if (Run(input)) inputs.push_back(input);
    }
    alarm(0);
    std::cout << runs << " inputs, " << inputs.size() << " kept, " << seenCount << " branches\n";
}
