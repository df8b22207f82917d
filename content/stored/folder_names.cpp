#include "content/stored/folder_names.h"

namespace fs = std::filesystem;

namespace {

constexpr ChangeFolderName::Names names[] = {
    {"zv",                     "asiudgasg"            },
    {"data",                   "sdisgkdc"             },
    {"image",                  "asodhsg"              },
    {"store",                  "wehgswoi"             },
    {"intensify",              "waeoihfskljc"         },
    {"emblem",                 "aweoijs"              },
    {"locale",                 "jmjmjg"               },
    {"seq",                    "aweid"                },
    {"sound",                  "dslkjfsdalhh"         },
    {"preview",                "asdlkasdqoweirypqwier"},
    {"livetheme",              "zxczvxcvewg"          },
    {"video",                  "soidhskd"             },
    {"livethemebg",            "piouypioiu"           },
    {"soundfx",                "aweoihsg"             },
    {"bgm",                    "yhiujhtghuhyth"       },
    {"gem",                    "hhhjn"                },
    {"gd",                     "nyumy"                },
    {"artistName",             "vhydigygvd"           },
    {"artistProfile",          "xcvzbnsdosi"          },
    {"artistEmpty",            "sdhgauwehdnu"         },
    {"profile",                "halwuiefjs"           },
    {"card",                   "wadceg"               },
    {"icon",                   "bhfbfhbf"             },
    {"hidden",                 "zxhbxzbh"             },
    {"extraNews",              "hjhewydsuhds"         },
    {"news",                   "jcbcbxufa"            },
    {"leagueTip",              "pithhdusf"            },
    {"help",                   "peacheeih"            },
    {"helpFull",               "rtrttyyuuio"          },
    {"updateNotice",           "pzoxicubyb"           },
    {"extraResource",          "qywuqhquh"            },
    {"guide",                  "lkjoiulkj"            },
    {"title",                  "kswoks"               },
    {"member",                 "ygfrhugf"             },
    {"selectcard",             "plqaplqdkqpk"         },
    {"special",                "trfvgytrf"            },
    {"recommend",              "tyhjnvftyg"           },
    {"diamond",                "zjhxcvasd"            },
    {"freediamond",            "apoapaoap"            },
    {"rhythmPoint",            "ewsxvccewfd"          },
    {"heaphone",               "hnu"                  },
    {"cardpack",               "ygfehccv"             },
    {"cardInvenExpand",        "mnmcnxmnmnjfh"        },
    {"quarvCoin",              "uybhjsdhsvb"          },
    {"themeName",              "agewfcbxhaa"          },
    {"message",                "sdoshdijxzb"          },
    {"album",                  "woeiurty"             },
    {"music",                  "hcxjx"                },
    {"cashPurchaseEvent",      "iuhfdsxckjcxn"        },
    {"themeType",              "aoeiwhslc"            },
    {"grade",                  "uhex"                 },
    {"bg",                     "ygcyxha"              },
    {"bgAnim",                 "shdisd"               },
    {"collectEvent",           "ehhxhxhxhaha"         },
    {"item",                   "dhxaz"                },
    {"eventMission",           "tgnbf"                },
    {"detail",                 "6d738d1350"           },
    {"lobbybgstore",           "weoihxd"              },
    {"bestGroupBg",            "foewghkc"             },
    {"startPassImage",         "wehnshdk"             },
    {"premiumPassRewardImage", "eoijsl"               },
    {"sync",                   "ehdhxnm"              },
    {"builtin",                "ccnnmn"               },
    {"font",                   "ccssmn"               },
    {"voice",                  "uhtngvh"              },
    {"prevoice",               "hidhhz"               },
    {"description",            "iuygbcoq"             },
    {"product",                "yhntgb"               },
    {"signature",              "holkjb"               },
    {"liveres",                "uhvyxz"               },
    {"newsbanner",             "hufevcz"              },
    {"storemenu",              "oihweg"               },
    {"cardstore",              "jklfds"               },
    {"purchaseevent",          "uhtguhg"              },
    {"carddata",               "awegawe"              },
    {"myStoreItemBg",          "nvbcn"                },
    {"prism",                  "uhg"                  },
    {"tutorial",               "oiuio"                },
    {"musicbattle",            "fe288060"             },
    {"eventselectcard",        "dlqpsxmplqaplqdkqpk"  },
};

std::string_view Renamed(std::string_view name, const ChangeFolderName::Names& names, bool toChaos) {
  if (name != (toChaos ? names.origin : names.chaos)) return name;
  return toChaos ? names.chaos : names.origin;
}

std::vector<fs::path> FoldersIn(const fs::path& folder) {
  std::vector<fs::path> found;
  std::error_code none;
  for (fs::directory_iterator next(folder, none), end; !none && next != end; next.increment(none))
    if (next->is_directory(none) && !next->is_symlink(none)) found.push_back(next->path());
  return found;
}

}  // namespace

std::span<const ChangeFolderName::Names> ChangeFolderName::All() { return names; }

bool ChangeFolderName::CheckRootFolderName(const std::string& rootPath, bool forced) {
  return std::ranges::any_of(FoldersIn(rootPath), [&](const fs::path& folder) {
    return folder.filename() == names[0].origin || (forced && folder.filename() == names[0].chaos);
  });
}

void ChangeFolderName::RecursiveChangeFolderName(const std::string& rootPath, bool isChangeChaos) {
  for (auto& folder : FoldersIn(rootPath)) RecursiveChangeFolderName(folder, isChangeChaos);
  fs::path path(rootPath);
  auto name = path.filename().string();
  for (auto& each : names) {
    auto renamed = Renamed(name, each, isChangeChaos);
    std::error_code ignored;
    if (renamed != name && !fs::exists(path.parent_path() / renamed))
      fs::rename(path, path.parent_path() / renamed, ignored);
  }
}

std::string ChangeFolderName::Conversion(std::string_view path, bool originToChaos) {
  std::string converted;
  while (!path.empty()) {
    auto end = std::min(path.find_first_of("/\\"), path.size());
    auto segment = path.substr(0, end);
    for (auto& each : names) segment = Renamed(segment, each, originToChaos);
    if (!segment.empty()) converted.append("/").append(segment);
    path.remove_prefix(std::min(end + 1, path.size()));
  }
  return converted;
}
