#pragma once
#include "foundation/gzip.h"
#include "net/cipher_simple.h"

// A master table as the content server keeps it, of any text.
inline std::string tableFile(std::string_view json) { return GZipCompressor::Compress(CipherSimple::encrypt(json)); }
