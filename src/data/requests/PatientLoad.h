#pragma once

#include "data/requests/Endpoint.h"
#include "engine/Routine.h"

namespace ZVK {

// Loads what the start can't do without: a refusal is tried again after growing delays, and then whenever the player
// says so. Its endpoints are marked `Patient`, so that no popup of their own comes between. The answer is always a
// success.
//
//     _loads->Start<GetItemResponse>({this, [this](auto answer) { _requests->GetItems(answer); }},
//                                    {this, [this](auto reply) { Take(*reply); }});
class PatientLoad : public Service {
public:
    template <class Reply>
    using Answer = Callback<std::shared_ptr<Reply>>;
    template <class Reply>
    using Question = Callback<Answer<Reply>>;

    template <class Reply>
    void Start(Question<Reply> ask, Answer<Reply> done) {
        Ask({this,
             [this, ask, done](Callback<Response> judge) {
                 ask({this, [done, judge](std::shared_ptr<Reply> reply) {
                          if (reply->IsSuccess)
                              done(reply);
                          else
                              judge(reply);
                      }});
             }},
            0);
    }

private:
    using Attempt = Callback<Callback<Response>>;
    void Ask(Attempt attempt, int refusals);
    Routine AskLater(Attempt attempt, int refusals);

    Inject<RoutineRunner> _routines;
    Inject<SignalManager> _signalManager;
};

}  // namespace ZVK
