#include "login/quarv_account/quarv_account.h"

#include "foundation/string.h"
#include "foundation/task_manager.h"

namespace {

using URL_TYPE = QuarvAccount::URL_TYPE;
using GRANT_TYPE = QuarvAccount::GRANT_TYPE;

constexpr int timeOut = 10;  // seconds

constexpr std::string_view paths[] = {
    // by URL_TYPE
    "/v1/account",
    "/v1/account/state",
    "/v1/account/info",
    "/v1/account/verify",
    "/v1/account/verify/refresh",
    "/v1/token",
    "/v1/token",
    "/v1/account/info",
    "/v1/user?fields=id,user_id,email,birth_year,gender,mailing,is_linked,enable_reward&access_token={0}",
    "/v1/find/id?email={0}&region={1}",
    "/v1/find/pwd?email={0}&region={1}",
};

std::string Server(bool isDev) { return setting(isDev ? "quarvAccount.devServer" : "quarvAccount.server", ""); }

void Send(std::string url, std::string body, bool isGet, EngineExtension::HeaderType header,
          QuarvAccount::Callback callback) {
  auto forward = [callback = std::move(callback)](const EngineExtension::ResponseData& response) {
    if (callback) callback(response);
  };
  CoroutineTaskManager::AddTask(
      EngineExtension::WebRequestFromJson({std::move(url), std::move(body), forward, timeOut}, header, isGet));
}

void Post(URL_TYPE type, const Json::Object& body, bool isDevUrl, QuarvAccount::Callback callback,
          EngineExtension::HeaderType header = EngineExtension::HeaderType::QuarvAccount) {
  Send(QuarvAccount::GetQuarvAccountUrl(type, isDevUrl), Json(body).text(), false, header, std::move(callback));
}

void Get(URL_TYPE type, bool isDevUrl, QuarvAccount::Callback callback, const std::string& first,
         const std::string& second = "") {
  auto url = Text::Format(QuarvAccount::GetQuarvAccountUrl(type, isDevUrl), StringExtension::EscapeURL(first),
                          StringExtension::EscapeURL(second));
  Send(std::move(url), "", true, EngineExtension::HeaderType::QuarvAccount, std::move(callback));
}

std::pair<std::string, Json> Grant(GRANT_TYPE type) {
  constexpr std::string_view names[] = {"password", "refresh_token", "access_token"};
  return {"grant_type", names[size_t(type)]};
}

}  // namespace

std::string QuarvAccount::GetQuarvAccountUrl(URL_TYPE type, bool isDevUrl) {
  auto index = size_t(type);  // a negative one is too large, too
  return index < std::size(paths) ? Server(isDevUrl) + std::string(paths[index]) : "";
}

std::string QuarvAccount::MyGamePageUrl(bool isDevUrl) {
  return Server(isDevUrl) + "/v1/page/games?access_token={0}&client={1}&device={2}&region={3}";
}

void QuarvAccount::CreateAccount(const std::string& id, const std::string& pw, const std::string& packageName,
                                 bool isDevUrl, Callback callback) {
  Post(URL_TYPE::CREATE_ACCOUNT,
       {
           {"id",       id         },
           {"pass",     pw         },
           {"referrer", packageName}
  },
       isDevUrl, std::move(callback), EngineExtension::HeaderType::Normal);
}

void QuarvAccount::AccountStateCheck(const std::string& id, const std::string& pw, bool isDevUrl, Callback callback) {
  Post(URL_TYPE::ACCOUNT_STATE_CHECK,
       {
           Grant(GRANT_TYPE::password), {"id",   id},
            {"pass", pw}
  },
       isDevUrl, std::move(callback));
}

void QuarvAccount::InsertInfo(const std::string& id, const std::string& pw, const std::string& email,
                              const std::string& year, int32_t gender, bool isReceiveMail, const std::string& region,
                              bool isDevUrl, Callback callback) {
  Post(URL_TYPE::INSERT_INFO,
       {
           Grant(GRANT_TYPE::password),
           {"id",        id           },
           {"pass",      pw           },
           {"email",     email        },
           {"birthday",  year         },
           {"gender",    gender       },
           {"isMailing", isReceiveMail},
           {"region",    region       }
  },
       isDevUrl, std::move(callback));
}

void QuarvAccount::CertificateEmailCode(const std::string& email, const std::string& code, bool isDevUrl,
                                        Callback callback) {
  Post(URL_TYPE::VERIFY_EMAIL,
       {
           {"email", email},
           {"code",  code }
  },
       isDevUrl, std::move(callback));
}

void QuarvAccount::RefreshCertificateEmailCode(const std::string& id, const std::string& pw, const std::string& region,
                                               bool isDevUrl, Callback callback) {
  Post(URL_TYPE::VERIFY_REFRESH_EMAIL,
       {
           Grant(GRANT_TYPE::password), {"id",     id    },
            {"pass",   pw    },
            {"region", region}
  },
       isDevUrl, std::move(callback));
}

void QuarvAccount::Login(const std::string& id, const std::string& pw, bool isDevUrl, Callback callback) {
  Post(URL_TYPE::LOGIN,
       {
           Grant(GRANT_TYPE::password), {"id",   id},
            {"pass", pw}
  },
       isDevUrl, std::move(callback));
}

void QuarvAccount::RefreshToken(const std::string& refreshToken, bool isDevUrl, Callback callback) {
  Post(URL_TYPE::REFRESH_TOKEN,
       {
           Grant(GRANT_TYPE::refresh_token), {"refresh_token", refreshToken}
  },
       isDevUrl, std::move(callback));
}

void QuarvAccount::UpdateInfo(const std::string& accessToken, const std::string& birth, int32_t gender, bool isMailing,
                              bool isDevUrl, Callback callback) {
  Post(URL_TYPE::UPDATE_INFO,
       {
           Grant(GRANT_TYPE::access_token),
           {"access_token", accessToken},
           {"birthday",     birth      },
           {"gender",       gender     },
           {"isMailing",    isMailing  }
  },
       isDevUrl, std::move(callback));
}

void QuarvAccount::GetInfo(const std::string& accessToken, bool isDevUrl, Callback callback) {
  Get(URL_TYPE::GET_INFO, isDevUrl, std::move(callback), accessToken);
}
void QuarvAccount::FindID(const std::string& email, const std::string& region, bool isDevUrl, Callback callback) {
  Get(URL_TYPE::FIND_EMAIL, isDevUrl, std::move(callback), email, region);
}
void QuarvAccount::FindPassword(const std::string& email, const std::string& region, bool isDevUrl, Callback callback) {
  Get(URL_TYPE::FIND_PASSWORD, isDevUrl, std::move(callback), email, region);
}

const JsonFields& TokenInfo::Fields() {
  static const JsonFields list = jsonFields<TokenInfo>({
      {"access_token",  &TokenInfo::access_token },
      {"token_type",    &TokenInfo::token_type   },
      {"expires_in",    &TokenInfo::expires_in   },
      {"refresh_token", &TokenInfo::refresh_token}
  });
  return list;
}

const JsonFields& QuarvAccountLoginEntity::Fields() {
  static const JsonFields list = jsonFields<QuarvAccountLoginEntity>({
      {"info", &QuarvAccountLoginEntity::info}
  });
  return list;
}

const JsonFields& QuarvAccountInfo::Fields() {
  static const JsonFields list = jsonFields<QuarvAccountInfo>({
      {"id",            &QuarvAccountInfo::id           },
      {"user_id",       &QuarvAccountInfo::user_id      },
      {"email",         &QuarvAccountInfo::email        },
      {"birth_year",    &QuarvAccountInfo::birth_year   },
      {"gender",        &QuarvAccountInfo::gender       },
      {"mailing",       &QuarvAccountInfo::mailing      },
      {"is_linked",     &QuarvAccountInfo::is_linked    },
      {"enable_reward", &QuarvAccountInfo::enable_reward}
  });
  return list;
}

const JsonFields& QuarvAccountInfoEntity::Fields() {
  static const JsonFields list = jsonFields<QuarvAccountInfoEntity>({
      {"info", &QuarvAccountInfoEntity::info}
  });
  return list;
}
