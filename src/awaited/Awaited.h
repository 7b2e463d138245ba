/*
 * Defines the mark for weak functions, which yield to a strong definition at link time.
 */
#pragma once

#define AWAITED __attribute__((weak))
