#include "Fixture.h"
#include "records/EventMessages.h"

namespace {

TEST_F(ServerTest, AMailComesOnceAndPaysOnce) {
    std::string id = NewPlayer();
    auto inbox = [&] {
        std::vector<std::string> mails;
        auto reply = Ask<GetMailResponse>("GetMail", GetMailMessage{id});
        for (auto& mail : reply->PlayerMail->Mails) mails.push_back(mail->MailId);
        return mails;
    };
    EXPECT_EQ(inbox(), std::vector<std::string>{"welcome"});
    int32_t before = Held(id, "TCK001");

    // Reading it leaves what is inside.
    EXPECT_TRUE(Ask<BaseResponse>("ConfirmMail", ConfirmMailMessage{id, "welcome"}));
    EXPECT_TRUE(Ask<BaseResponse>("DeleteReadMail", DeleteReadMailMessage{id}));
    auto collected = Ask<BaseResponse>("CollectMail", CollectMailMessage{id, "welcome"});
    ASSERT_TRUE(collected && collected->Get<RewardsAttachment>());
    EXPECT_EQ(collected->Get<RewardsAttachment>()->Rewards.Rewards.size(), 2u);
    EXPECT_EQ(Held(id, "TCK001"), before + 3);
    EXPECT_EQ(Refused("CollectMail", CollectMailMessage{id, "welcome"}), 10912);

    EXPECT_TRUE(Ask<BaseResponse>("DeleteReadMail", DeleteReadMailMessage{id}));
    EXPECT_TRUE(inbox().empty());
}

TEST_F(ServerTest, AMailThatWasOnlyEmptiedIsKeptUntilItIsRead) {
    std::string id = NewPlayer();
    auto count = [&](const char* request) {
        return Ask<DeleteReadMailResponse>(request, DeleteReadMailMessage{id})->PlayerMail->Mails.size();
    };
    EXPECT_EQ(count("CollectAllMail"), 1u);
    EXPECT_EQ(Refused("CollectMail", CollectMailMessage{id, "welcome"}), 10912);
    EXPECT_EQ(count("DeleteReadMail"), 1u);
    EXPECT_TRUE(Ask<BaseResponse>("ConfirmMail", ConfirmMailMessage{id, "welcome"}));
    EXPECT_EQ(count("DeleteReadMail"), 0u);
}

}  // namespace
