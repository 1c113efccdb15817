#pragma once

#include "data/requests/RequestSignals.h"
#include "engine/Http.h"
#include "engine/Routine.h"

#include <memory>
#include <string>
#include <type_traits>

// The actions of the game server. A request manager lists those of one feature, and each line says all about its
// action: what is sent and answered, its name on the server, the method, and what else there is to know:
//
//     Endpoint<HeroLevelUpMessage, HeroLevelUpResponse> LevelUpHero{"HeroLevelUp", POST};
//     Endpoint<GetEventStoreMessage, GetEventStoreResponse> GetStoreEvent{"GetEventStore", ASK, Background};
//     DualEndpoint<GetMailMessage, GetMailResponse> Get{"GetMail", ASK};       also in the background: Get.Quietly(…)
//     Table<&GetCostResponse::Costs> GetCost{"GetCost", "game_cost"};          see MasterData.h
//
// It is called like a function, with the body's fields by name:
//
//     _requests->LevelUpHero({.RosterId = id, .PlayerId = player, .Times = 1}, On(&Heroes::OnLevelUp));
//
// The answer comes once, in a later frame, also after a refusal; then its `IsSuccess` is false. A call that nobody
// answered is offered to the player to send again, and is answered then. So the answer begins with what holds in either
// case, then comes the refusal, which the player hears of (that takes foundation/PopupSignals.h), and then what was
// asked for:
//
//     _claimButton->SetInteractable(true);
//     if (!reply->IsSuccess) return TellRefusal(*_signalManager, *reply, "popup.mail_claim_failed");
//     ShowRewards(*reply);
//
// An endpoint carries one call at a time. One that comes meanwhile is dropped with a warning, and its caller never
// hears of it: whoever must not lose a call asks `IsRequesting` first.
//
// Nobody waits for what is asked in the background, so the player hears nothing of its troubles. It is sent again by
// itself, less and less often, until there is an answer, or a refusal that stays one; or another player has come, and
// nobody is answered. No such call is dropped: who asks the same again hears the same answer, and what changes
// something is done as often as it was called.
//
// How a battle went is told also after the game was closed before the answer: whoever adds such an action names it in
// `UnsentResult::Find`.

namespace Engine {
class Device;
class Lifecycle;
}  // namespace Engine

namespace ZVK {

using namespace Engine;
using namespace HttpRequest;

struct ClientIdentity;
class HttpRequestWorker;
struct ServerUrlPreset;
struct ExternalUrlPreset;
struct ShowPopupSignal;

// What an endpoint does, and so how it is called.
enum class Method {
    GET,   // tells something; what it is asked with travels in the address
    ASK,   // tells something, too, but has a body. Asked again, it tells how things are by then.
    POST,  // Changes something, if only that the player has seen it. The server does it once, however often the call is
           // sent: what was lost on the way back comes again.
};
using enum Method;

// What else there is to say of an endpoint.
enum class Mark : unsigned {
    Plain = 0,
    Initial = 1,     // part of the start: 15 seconds instead of 10, and 3 tries more instead of 2
    Background = 2,  // nobody waits for it, see above
    Status = 4,      // asks the server of the game's status
    // The start, or a chain of lessons, can't go on without it. A refusal is no answer then: it is sent again after
    // growing delays, and at last offered to the player. Its caller only hears of a refusal that stays one, which the
    // player has been told.
    Needed = 8,
    Seen = 16,  // changes only what the player has seen: answers to other questions still hold
    Paid = 32,  // comes again with each start until the server has decided; free goods with the player's record
};
using enum Mark;
constexpr Mark operator|(Mark a, Mark b) {
    return static_cast<Mark>(static_cast<unsigned>(a) | static_cast<unsigned>(b));
}
constexpr bool operator&(Mark a, Mark b) { return (static_cast<unsigned>(a) & static_cast<unsigned>(b)) != 0; }

template <class Reply>
using Answer = Callback<std::shared_ptr<Reply>>;

// Whether the player waits for what is loaded, and so hears of a refusal; or it is for badges and the like.
enum class Loading { Quiet, Awaited };

// Whether the server has said yes or no. Otherwise it is in trouble, somebody on the way has refused, who gives no
// code, or the moment or the client's age was wrong: what was sent may be done already, and can be sent again.
bool IsDecided(const BaseResponse& reply);

// Whether a refusal is told to the player by a popup that leads on from there. Others are for the caller to tell, also
// that the server has failed, if the call comes again with the next start.
bool HasPopupOfItsOwn(const BaseResponse& refusal, bool comesAgain = false);
template <class Popup = ShowPopupSignal>
void TellRefusal(SignalManager& signals, const BaseResponse& refusal, const char* popup) {
    if (!HasPopupOfItsOwn(refusal)) signals.Fire(Popup(popup));
}

// One call on its way, with all that sending it again needs.
struct Exchange {
    std::string CallId;    // by which the server knows it again; only what changes something has one
    std::string Text;      // the body, exactly as it is signed and sent, or the query
    std::string PlayerId;  // whom it is about, if anybody
    std::vector<Answer<BaseResponse>> Callers;
    int Retries = 0;       // by itself
    int Offers = 0;        // to the player
    int KnownChanges = 0;  // that the server had confirmed when it was sent
    bool IsUnderWay = false;
    bool ComesAgain = false;  // with the next start, so the game needn't end when the server fails at it
    RoutineId Waiting;        // for another try by itself
};

// The part of an endpoint that is the same for all. It knows its records by their descriptions.
class BaseZvkRequest : public Owner {
public:
    bool IsRequesting() const;
    bool IsOpen() const { return !_open.empty(); }  // or waits for another try by itself

    const char* Name() const { return _name; }
    bool IsBackground() const { return _marks & Background; }
    std::string ApiUri() const;
    void Retry(std::shared_ptr<Exchange> exchange);

protected:
    BaseZvkRequest(const char* name, Method method, Mark marks, const FieldType& message, const RecordInfo& reply);
    void Send(const void* message, Answer<BaseResponse> done);

private:
    bool IsAwaitedChange() const { return _method == POST && !IsBackground(); }
    std::string PlayerIn(const void* message) const;
    bool Join(const Exchange& exchange);
    void InternalSend(const std::shared_ptr<Exchange>& exchange);
    void Sign(const std::string& body);
    void OnReply(const std::shared_ptr<Exchange>& exchange, const HttpReply& reply);
    Response ReadReply(const HttpReply& reply) const;  // null when the answer was lost
    void HandleResponse(const Response& response, bool comesAgain);
    void TellOfInactivePlayer();
    void HandleTimeout(const std::shared_ptr<Exchange>& exchange, const std::string& why);
    bool IsOfAnotherPlayer(const Exchange& exchange) const;
    void TryLater(const std::shared_ptr<Exchange>& exchange);
    Routine TryAfter(float seconds, std::shared_ptr<Exchange> exchange);
    Routine TryAfterChanges(std::shared_ptr<Exchange> exchange);
    void OfferRetry(const std::shared_ptr<Exchange>& exchange);

    const char* _name;
    Method _method;
    Mark _marks;
    const FieldType& _message;
    const RecordInfo& _reply;
    std::vector<std::shared_ptr<Exchange>> _open;  // neither answered nor offered to the player

    Inject<HttpRequestWorker> _worker;
    Inject<ClientIdentity> _identity;
    Inject<const ServerUrlPreset> _urls;
    Inject<const ExternalUrlPreset> _externalUrls;
    Inject<SignalManager> _signalManager;
    Inject<Clock> _clock;
    Inject<Device> _device;
    Inject<Lifecycle> _lifecycle;
    Inject<RoutineRunner> _routines;
};

template <class Message, class Reply>
class Endpoint : public BaseZvkRequest {
public:
    // Defined in EndpointRecords.h.
    Endpoint(const char* name, Method method, Mark marks = Plain);

    void operator()(const Message& message, Answer<Reply> done) {
        Send(&message, On([done](Response reply) { done(std::static_pointer_cast<Reply>(reply)); }));
    }
    void operator()(Answer<Reply> done)
        requires std::is_empty_v<Message>
    {
        (*this)(Message(), std::move(done));
    }
};

// What a screen waits for. A badge asks for it again and again and must not hold off taps: so `Quietly`, which is in
// the background.
template <class Message, class Reply>
class DualEndpoint : public Endpoint<Message, Reply> {
public:
    DualEndpoint(const char* name, Method method, Mark marks = Plain)
        : Endpoint<Message, Reply>(name, method, marks),
          Quietly(name, method, marks & Seen ? Background | Seen : Background) {}

    Endpoint<Message, Reply> Quietly;
    Endpoint<Message, Reply>& As(Loading how) { return how == Loading::Quiet ? Quietly : *this; }
};

// For calls that say nothing.
struct None {
    RECORD(None)
};

}  // namespace ZVK
