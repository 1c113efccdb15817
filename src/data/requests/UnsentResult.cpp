#include "data/requests/UnsentResult.h"

#include "data/requests/CampaignRequests.h"
#include "data/requests/HttpRequestWorker.h"
#include "data/requests/ModeRequests.h"
#include "engine/Json.h"
#include "engine/Settings.h"
#include "foundation/EitherPopupSignal.h"
#include "foundation/GameClock.h"

namespace ZVK {

namespace {

constexpr double LongestDays = 6;  // the server remembers for a week what it has answered

struct KeptResult {
    std::string Endpoint, CallId, Text;
    DateTime At;
    RECORD(KeptResult, Endpoint, CallId, Text, At)
};

}  // namespace

// Each of the device's players has one: who lets another one play doesn't lose it.
std::string UnsentResult::Key() const { return "UnsentResult" + _playerId; }

void UnsentResult::Keep(const BaseZvkRequest& request, Exchange& exchange) {
    if (Find(request.Name()) != &request) return;
    _playerId = exchange.PlayerId;
    // It is sent once more. Who refused it may have stood between here and a server that has written it down, and
    // remembers it from the first time on: so that date stays, too.
    bool isNext = std::exchange(_isPutOff, false);  // one story's result reads like another's
    auto kept = !isNext && _settings->Has(Key()) ? ReadJson<KeptResult>(_settings->GetText(Key())) : nullptr;
    if (kept && kept->Endpoint == request.Name() && kept->Text == exchange.Text)
        return void(exchange.CallId = kept->CallId);
    _settings->SetText(Key(), WriteJson(KeptResult{request.Name(), exchange.CallId, exchange.Text, _clock->UtcNow()}));
    _settings->Flush();
}

bool UnsentResult::IsKept() const { return _settings->Has(Key()); }

void UnsentResult::Forget(const Exchange& exchange) {
    if (!_settings->Has(Key())) return;
    auto kept = ReadJson<KeptResult>(_settings->GetText(Key()));
    if (kept && kept->CallId == exchange.CallId) Forget();
}

void UnsentResult::Forget() {
    _settings->Delete(Key());
    _settings->Flush();
}

void UnsentResult::Tell(const std::string& playerId, Callback<> done) {
    _playerId = playerId;
    if (!_settings->Has(Key())) return done();
    auto kept = ReadJson<KeptResult>(_settings->GetText(Key()));
    BaseZvkRequest* request = kept ? Find(kept->Endpoint) : nullptr;
    if (!request || (_clock->UtcNow() - kept->At).TotalDays() > LongestDays) {
        _signalManager->Fire(ShowPopupSignal("popup.late_result_refused"));
        Forget();
        return done();
    }
    auto again = std::make_shared<Exchange>();
    again->CallId = kept->CallId;
    again->Text = kept->Text;
    again->PlayerId = playerId;
    again->ComesAgain = true;
    again->Callers = {On([this, playerId, done](Response reply) { OnAnswer(*reply, playerId, done); })};
    ++_worker->OpenChanges;  // as with every call that somebody waits for
    request->Retry(again);
}

void UnsentResult::OnAnswer(const BaseResponse& reply, const std::string& playerId, const Callback<>& done) {
    if (!IsDecided(reply)) {  // it is still kept
        if (HasPopupOfItsOwn(reply, true)) return done();
        Callback<> again = On([this, playerId, done] { Tell(playerId, done); });
        ShowEitherPopupSignal question("popup.late_result_open", {}, again, On([this, done] {
            _isPutOff = true;  // and still kept, until another one comes
            done();
        }));
        question.OnBack = again;
        return _signalManager->Fire(question);
    }
    Forget();
    if (reply.IsSuccess)
        _signalManager->Fire(ShowPopupSignal("popup.late_result"));
    else
        TellRefusal(*_signalManager, reply, "popup.late_result_refused");
    done();
}

BaseZvkRequest* UnsentResult::Find(std::string_view name) const {
    for (BaseZvkRequest* request :
        std::initializer_list<BaseZvkRequest*>{&_battles->CampaignBattleResult, &_chronicles->Complete,
            &_dungeons->CompleteDungeonRoomBattle, &_club->SendBattleResult, &_labyrinth->Battle, &_tower->Battle})
        if (request->Name() == name) return request;
    return nullptr;
}

}  // namespace ZVK
