#pragma once
#include "carddata/master/special_type_control.h"
#include "foundation/collections/ordered_map.h"

// The themes: series of cards with one look. Every card but material belongs to one.
class ThemeControl {
 public:
  class Data {
   public:
    explicit Data(Shared<ThemeData> row);
    Shared<ThemeData> model;
    std::vector<Shared<DownloadPath>> CardBookMarkList;  // badges in the card book; null: there is no such picture
    std::vector<bool> CardBookGoList;                    // whether each of them leads to where its cards are sold
    Shared<SpecialTypeDataControl::Data> SpecialType;    // null: none

    int32_t Code() const { return model->code32; }
    int16_t Index() const { return model->index; }
    std::string Name() const;
    const std::string& AnalyticsData() const { return model->analyticsData; }
    int16_t ThemeTypeCode() const { return model->themeTypeCode; }
    bool RehearsalTheme() const { return model->rehearsalTheme; }
    int16_t LimitedType() const { return model->limitedType; }  // above 0: its cards say so
    bool IsLimitedTheme() const { return model->limitedType == 1; }
    std::optional<int16_t> ThemePercentage() const { return model->themePercentage; }  // from 1: can be exchanged
    bool IsSpecialType() const { return model->specialType.has_value(); }
    int16_t specialTypeCode() const { return model->specialType.value(); }  // only of a special one
    int16_t EffectType() const { return model->effectType.value_or(0); }

    // --- Its name as a picture.
    const Shared<DownloadPath>& SmallNameImagePath() const;
    const Shared<DownloadPath>& LargeNameImagePath() const;
    const Shared<DownloadPath>& ZoomNameImagePath() const;

   private:
    mutable Shared<DownloadPath> small_, large_, zoom_;
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int32_t code);  // null: there is no such theme
  static const OrderedMap<int32_t, Shared<Data>>& Map();
};
