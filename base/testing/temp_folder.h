#pragma once

#include <unistd.h>

#include <filesystem>
#include <string>

// A folder that exists while the test runs.
struct TempFolder {
    std::filesystem::path path;

    TempFolder() {
        static int count = 0;
        path = std::filesystem::temp_directory_path() /
               ("velmora_test_" + std::to_string(getpid()) + "_" + std::to_string(++count));
        std::filesystem::create_directories(path);
    }
    ~TempFolder() { std::filesystem::remove_all(path); }
    TempFolder(const TempFolder&) = delete;
};
