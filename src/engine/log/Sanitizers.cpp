// What the reports of a build with sanitizers need to know; in any other there is nothing here.

#if __has_feature(address_sanitizer)

extern "C" {

// Graphics drivers keep some memory to the end, and are gone before it is counted.
const char *__lsan_default_suppressions() {
	return "leak:<unknown module>";
}
const char *__lsan_default_options() {
	return "print_suppressions=0";
}
const char *__ubsan_default_options() {
	return "print_stacktrace=1";
}

} // extern "C"

#elif __has_feature(thread_sanitizer)

// How libraries keep their threads apart can't be seen in code that was built without the sanitizer.
extern "C" const char *__tsan_default_suppressions() {
	return
		// Graphics drivers draw in threads of their own. They never call the game, so nothing of its own hides here.
		"race:_dri.so\n"
		"race:libgallium\n"
		// The web server makes its table of methods when the first request comes, behind a guard. The handlers that it
		// calls are still watched.
		"called_from_lib:libcpp-httplib.so\n";
}

#endif
