#include "server/Profile.h"

#include "engine/Digest.h"
#include "foundation/RecordRules.h"
#include "foundation/StringExtensions.h"
#include "records/PlayerMessages.h"
#include "server/Call.h"
#include "server/Heroes.h"
#include "server/Rewards.h"

#include <algorithm>
#include <cctype>

namespace Server {

namespace {

// As many letters as the client's fields take: other players have to load them too.
void CheckLength(const std::string& text, std::ptrdiff_t most) {
    auto letters = std::ranges::count_if(text, [](unsigned char byte) { return (byte & 0xC0) != 0x80; });
    if (letters > most) throw Refusal{10106, "This text is too long"};
}

bool IsControl(char letter) { return (letter >= 0 && letter < ' ') || letter == 0x7f; }

void ChangePlayerName(Call& call, const ChangePlayerNameMessage& body, ChangePlayerNameResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    CheckPlayerName(body.PlayerName);
    Pay(player, {{Shared::CurrencyType::Premium, ZVK::NameChangeCost(player.Miscellaneous.NameChangeCount++)}});
    player.PlayerInfo.Name = body.PlayerName;
    reply.PlayerData = std::make_shared<Shared::PlayerDataModel>(player);
}

void ChangePlayerBio(Call& call, const ChangePlayerBioMessage& body, ChangePlayerBioResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    CheckLength(body.PlayerBio, 160);
    if (std::ranges::any_of(body.PlayerBio, [](char letter) { return letter != '\n' && IsControl(letter); }))
        throw Refusal{10106, "This can't be written"};
    if (std::ranges::count(body.PlayerBio, '\n') >= 5) throw Refusal{10106, "This text has too many lines"};
    player.PlayerInfo.Bio = body.PlayerBio;
    ++player.Miscellaneous.BioChangeCount;
    reply.PlayerData = std::make_shared<Shared::PlayerDataModel>(player);
}

template <class... Kinds>
bool IsOneOf(const Shared::ItemDataModel* item) {
    return (dynamic_cast<const Kinds*>(item) || ...);
}

// The first face, those of all heroes he has ever had, and what he was given.
bool CanShow(const Call& call, const Shared::PlayerDataModel& player, const std::string& avatarId) {
    if (avatarId == player.PlayerInfo.AvatarId || avatarId == ZVK::AvatarDefault) return true;
    if (IsOneOf<Shared::AvatarDataModel, Shared::ItemSkin>(call.Content.Item(avatarId)))
        return player.Inventory.Items.Contains(avatarId) ||
               std::ranges::any_of(player.Heroes.Heroes, [&](const auto& hero) { return hero->Skin == avatarId; });
    return std::ranges::any_of(call.Notes().CollectedHeroes, [&](const std::string& heroId) {
        auto face = call.Content.HeroFaces.find(heroId);
        return face != call.Content.HeroFaces.end() && face->second == avatarId;
    });
}

bool CanFrame(const Call& call, const Shared::PlayerDataModel& player, const std::string& frameId) {
    return frameId == player.PlayerInfo.AvatarFrameId ||
           (IsOneOf<Shared::FrameDataModel>(call.Content.Item(frameId)) && player.Inventory.Items.Contains(frameId));
}

void ChangeAvatar(Call& call, const ChangeAvatarMessage& body, ChangeAvatarResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (!CanShow(call, player, body.AvatarId) || !CanFrame(call, player, body.FrameId))
        throw Refusal{10108, "The player doesn't have this face or frame"};
    player.PlayerInfo.AvatarId = body.AvatarId;
    player.PlayerInfo.AvatarFrameId = body.FrameId;
    reply.PlayerData = std::make_shared<Shared::PlayerDataModel>(player);
}

void ChangePrimeHeroes(Call& call, const ChangePlayerPrimeZiviMessage& body, ChangePlayerPrimeZiviResponse& reply) {
    Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    if (body.ZiviId.size() > 6) throw Refusal{10107, "The showcase has six places"};
    for (const std::string& id : body.ZiviId) {
        OwnedHero(player, id);
        if (std::ranges::count(body.ZiviId, id) > 1) throw Refusal{10107, "Nobody stands in two places"};
    }
    player.PlayerInfo.PrimeZivi = body.ZiviId;
    reply.PlayerData = std::make_shared<Shared::PlayerDataModel>(player);
}

// By which a shop knows the player: always the same, and it doesn't tell the real one.
void GetTopUpId(Call& call, const GetTopUpIdMessage& body, GetTopUpIdResponse& reply) {
    reply.AliasId = Engine::ToHex(Engine::Sha256("top-up " + call.Player(body.PlayerId).PlayerId)).substr(0, 12);
}

// As people type it: codes are compared without case and blanks.
std::string PlainCode(const std::string& code) {
    std::string plain = ZVK::ToUpper(code);
    std::erase_if(plain, [](unsigned char letter) { return std::isspace(letter); });
    return plain;
}

// A code brings a mail, once to each player.
void ClaimRedeemCode(Call& call, const ClaimRedeemCodeMessage& body, ClaimRedeemCodeResponse&) {
    call.Player(body.PlayerId);
    Ledger& notes = call.Notes();
    auto found = std::ranges::find(call.Content.RedeemCodes, PlainCode(body.RedeemCode),
        [](const CodedMail& entry) { return PlainCode(entry.Code); });
    if (found == call.Content.RedeemCodes.end()) throw Refusal{ErrorCodes::RedeemCodeUnknown, "There is no such code"};
    if (std::ranges::count(notes.MailsSent, found->Mail->MailId))
        throw Refusal{ErrorCodes::RedeemCodeUsed, "The code is used up"};
    auto mail = notes.Mails.emplace_back(std::make_shared<Shared::MailDataModel>(*found->Mail));
    mail->ReceivedTime = call.Now;
    notes.MailsSent.push_back(mail->MailId);
}

// ---- The player's opinion of the game: asked for after some days, and again a week after it was put off.

void RatingStatus(Call& call, const GetPlayerRatingStatus& body, GetPlayerRatingResponse& reply) {
    const Shared::PlayerDataModel& player = call.Player(body.PlayerId);
    auto first = player.StartDay + Engine::TimeSpan::FromDays(call.Content.Settings.RatingAfterDays);
    bool isDue = std::max(first, call.Notes().AskRatingFrom) <= call.Now;
    reply.PlayerRating = std::make_shared<Shared::PlayerRatingDataModel>();
    reply.PlayerRating->PlayerId = body.PlayerId;
    reply.PlayerRating->Show = isDue && call.Notes().Rating == 0;
}

void RateLater(Call& call, const PlayerRequestRatingLater& body, BaseZvkResponse&) {
    call.Player(body.PlayerId);
    call.Notes().AskRatingFrom = call.Now + Engine::TimeSpan::FromDays(7);
}

void SubmitRating(Call& call, const PlayerSubmitRatingRequest& body, BaseZvkResponse&) {
    call.Player(body.PlayerId);
    if (body.Rating < 1 || body.Rating > 5) throw Refusal{10931, "A rating has one to five stars"};
    call.Notes().Rating = body.Rating;
}

}  // namespace

void PutOffRating(Call& call) {
    auto& from = call.Notes().AskRatingFrom;
    from = std::max(from, call.Now + Engine::TimeSpan::FromMinutes(10));
}

void CheckPlayerName(const std::string& name) {
    if (name.find_first_not_of(' ') == std::string::npos) throw Refusal{10104, "A player needs a name"};
    if (std::ranges::any_of(name, IsControl)) throw Refusal{10104, "A name is written in one line"};
    CheckLength(name, 12);
}

void AddProfile(Endpoints& endpoints) {
    endpoints.Add("ChangePlayerName", ChangePlayerName);
    endpoints.Add("ChangePlayerBio", ChangePlayerBio);
    endpoints.Add("ChangeAvatar", ChangeAvatar);
    endpoints.Add("ChangePlayerPrimeZivi", ChangePrimeHeroes);
    endpoints.Add("GetTopUpId", GetTopUpId);
    endpoints.Add("RedeemCodeClaim", ClaimRedeemCode);
    endpoints.Add("PlayerRatingStatus", RatingStatus);
    endpoints.Add("PlayerRatingLater", RateLater);
    endpoints.Add("PlayerRatingSubmit", SubmitRating);
}

}  // namespace Server
