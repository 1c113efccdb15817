#pragma once

#include "data/requests/Endpoint.h"
#include "engine/Container.h"

namespace ZVK {
class PlayerDataManager;
class PlayerProgress;
class SignalManager;
class UnsentResult;
}  // namespace ZVK

namespace ZVK::Battle {

// Tells the server how a battle or a story went. What it doesn't take is no victory: the player sends it again, or
// gives up.
//
//     _results->Report<FightClubResultResponse>(
//         On([this, result](auto answer) { _requests->Result({…}, answer); }), On(&FightClub::OnReported));
class ResultReporter : public Engine::Service {
public:
    // `send` runs once for each try. `done` gets the reply that is a success, or null when the player has given up. His
    // record is loaded anew then, since the server may have counted what it never answered. `question` says what giving
    // up means. Null for a defeat that needn't count: nobody is asked about it.
    template <class Reply>
    void Report(Callback<Callback<std::shared_ptr<Reply>>> send, Callback<std::shared_ptr<Reply>> done,
        const char* question = "popup.segment_result_failed") {
        send(On([this, send, done, question](std::shared_ptr<Reply> reply) {
            if (reply->IsSuccess) return done(std::move(reply));
            Ask(*reply, question, On([this, send, done, question] { Report<Reply>(send, done, question); }),
                On([done] { done(nullptr); }));
        }));
    }

private:
    void Ask(const BaseResponse& refusal, const char* question, Callback<> again, Callback<> giveUp);
    void Offer(const char* question, Callback<> again, Callback<> giveUp);

    Engine::Inject<SignalManager> _signalManager;
    Engine::Inject<PlayerDataManager> _playerDataManager;
    Engine::Inject<PlayerProgress> _playerProgress;
    Engine::Inject<UnsentResult, Engine::Maybe> _unsentResult;
};

}  // namespace ZVK::Battle
