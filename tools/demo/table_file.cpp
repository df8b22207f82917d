#include "tools/demo/table_file.h"

#include "foundation/gzip.h"
#include "net/cipher_simple.h"

std::string tableFile(std::string_view json) { return GZipCompressor::Compress(CipherSimple::encrypt(json)); }
