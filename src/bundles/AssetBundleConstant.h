#pragma once

// The bundles and assets that the client asks for by name. "{0}" and "{1}" are filled by whoever asks; in those of
// heroes "{0}" is the hero's asset id in lower case. What ends with "_0" or "_local" comes with the client.

namespace ZVK::AssetBundleConstant {

inline constexpr char LOCAL_BUNDLE_TAG[] = "local";  // marks the bundles that come with the client

inline constexpr char TutorialPrefix[] = "tutorial/tutorial_prefab_";
inline constexpr char VNRoot[] = "vn/{0}";
inline constexpr char VNLocalization[] = "vn/localization";
inline constexpr char AudioRoot[] = "audio/{0}";
inline constexpr char Episode[] = "episode";
inline constexpr char EpisodeLocal[] = "episode_0";

inline constexpr char BattleZivi[] = "battle/battle_zivi";
inline constexpr char BattleZiviLocal[] = "battle/battle_zivi_0";
inline constexpr char BattleAnim[] = "battle/battle_anim";
inline constexpr char BattleAnimLocal[] = "battle/battle_anim_0";
inline constexpr char BattleChar[] = "battle_char";
inline constexpr char BattleCharLocal[] = "battle_char_0";
inline constexpr char BATTLE_CHAR_ASSET_NAME_FORMAT[] = "Battle_{0}";
inline constexpr char HomeBackdrop[] = "home/backdrop_{0}_{1}";
inline constexpr char BattleStage[] = "stage/stage_{0}_{1}";

inline constexpr char ZiviBattle[] = "zivi/zivi_{0}_battle";
inline constexpr char ZiviGacha[] = "zivi/zivi_{0}_gacha";
inline constexpr char ZiviIcon[] = "zivi/zivi_{0}_icon";
inline constexpr char ZiviIllustration[] = "zivi/zivi_{0}_illustration";

inline constexpr char GACHA_BANNER[] = "gacha_banner";
inline constexpr char GACHA_BANNER_LOCAL[] = "gacha_banner_local";
inline constexpr char DEALS_BANNER[] = "deals/";
inline constexpr char DEALS_GEMS[] = "gems";
inline constexpr char DEALS_GIFTS[] = "gifts";
inline constexpr char SPECIAL_OFFER_BUNDLE[] = "special_offers";
inline constexpr char SPECIAL_OFFER_BUNDLE_LOCAL[] = "special_offers_0";
inline constexpr char SPECIAL_OFFER_PLACES[] = "ATLASGateway";                  // of the local bundle, for all offers
inline constexpr const char* WELCOME_PACKAGE_IDS[] = {"SPOG0010", "SPOG0011"};  // their pictures come with the client
inline constexpr char CHRONICLE_BANNER[] = "chronicle/banner";

inline constexpr char ATLAS_ARENA[] = "atlas/arena";
inline constexpr char ARENA_BADGE[] = "ATLASArenaBadge";
inline constexpr char AVATAR_DEFAULT_BUNDLE[] = "atlas/atlas02";
inline constexpr char AVATAR_DEFAULT_BG_ATLAS[] = "ATLAS02";
inline constexpr char AVATAR_DEFAULT_BG[] = "zivi_bg_basic";
inline constexpr char PLAYER_AVATARS[] = "avatars";
inline constexpr char PLAYER_FRAME_BUNDLE[] = "atlas/frame_atlas";
inline constexpr char PLAYER_FRAME_DEFAULT_ATLAS[] = "ATLAS16";
inline constexpr char PLAYER_FRAME_PREFIX[] = "player_frame_";
inline constexpr char EQUIPMENT_ICONS[] = "equip_icons/";
inline constexpr char ITEMS_ICONS[] = "items";

}  // namespace ZVK::AssetBundleConstant
