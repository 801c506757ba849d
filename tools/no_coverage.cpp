// For programs that are no fuzzers: they do not care which ways the code takes.
extern "C" void __sanitizer_cov_trace_pc() {}
