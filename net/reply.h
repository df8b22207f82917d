#pragma once
#include "net/handler.h"

// What becomes of a request whose transfer has ended.

// Reads a reply into the handle: its response, and whether it succeeded. `iv`: the vector that the request went with.
void ReadReply(NetworkHandler&, std::string_view iv, const std::string& body);

// Delivers an outcome: the pushes that came with it, then a new access token, then the request's callback or, after a
// failure, the error router.
void Dispatch(const Handle&);
