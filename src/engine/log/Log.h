#pragma once

#include <exception>
#include <string_view>

// The engine's log: lines on standard error, and whatever listens through LogSink.h. From any thread.
namespace engine::Log {

void Info(std::string_view message);
void Warning(std::string_view message);
// Errors and exceptions carry a stack.
void Error(std::string_view message);
void Exception(const std::exception &exception);

} // namespace engine::Log
