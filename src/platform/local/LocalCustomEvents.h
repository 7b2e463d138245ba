#pragma once

// This machine's play metrics: each event is posted as JSON to the service "metrics".
namespace LocalCustomEvents {

// While this is set, every event is refused as one too many.
void SetTooManyRequests(bool refuses);

} // namespace LocalCustomEvents
