#include "server/pages.h"

#include "engine/web.h"
#include "net/aes.h"

namespace standin {

namespace {

// A link that the game doesn't follow, but hears: its items are commands.
std::string command(std::string_view items, std::string_view text, const std::string& key) {
  auto secret = ToBase64(AesTransform(AesTransform::ECB, key, true)(std::string(items)));
  return fmt::format(R"(<p><a href="?zv_protocol_unity={}">{}</a></p>)", engine::encodeUrl(secret), text);
}

}  // namespace

std::optional<std::string> webPage(std::string_view path, const std::string& key) {
  if (path == "/maintenance")
    return "<title>Maintenance</title><h1>The server is being looked after.</h1><p>Please come back later.</p>";
  if (path == "/pages/notice")
    return "<title>Notice</title><h1>New songs</h1>"
           "<p>There are new songs this week, and cards for all who play them.</p>"
           "<p><a href=\"commands\">What you can do now</a></p>";
  if (path == "/pages/commands")
    return "<title>Commands</title><h1>What you can do now</h1>" +
           command(R"(["wv://close","zv://store"])", "Visit the store", key) +
           command(R"(["https://pages.test/notice"])", "Read the notice again", key) +
           command(R"(["wv://close"])", "Close this page", key);
  return {};
}

}  // namespace standin
