// What the reports of a build with sanitizers need to know; in any other there is nothing here.

#if __has_feature(address_sanitizer)

extern "C" {

// Graphics drivers keep some memory to the end, and are gone before it is counted.
const char *__lsan_default_suppressions() { return "leak:<unknown module>"; }
const char *__lsan_default_options() { return "print_suppressions=0"; }
const char *__ubsan_default_options() { return "print_stacktrace=1"; }

} // extern "C"

#endif
