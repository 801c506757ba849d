// Apart from the tests' main, since benchmarks use the same fixtures under a main of their own.
#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>
