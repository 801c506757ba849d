#pragma once

#include <sys/types.h>

#include <string>
#include <vector>

namespace client {

// Starts the program that the first word names, with these as its standard output and error. It ends with the thread
// that started it, however that ends. Below 0: it could not be started.
pid_t Spawn(std::vector<std::string> words, int output, int errors);

bool ReadLine(int from, std::string& line);  // waits for it; false at the end of the input

}  // namespace client
