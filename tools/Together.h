#pragma once

#include <cstddef>
#include <functional>

// Calls work(0) to work(count - 1), as many at a time as the machine has processors.
void Together(size_t count, const std::function<void(size_t)> &work);
