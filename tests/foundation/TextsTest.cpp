#include "../ErrorLines.h"
#include "data/events/EventDataModelExtensions.h"
#include "engine/Content.h"
#include "engine/Device.h"
#include "engine/Json.h"
#include "engine/Settings.h"
#include "foundation/ActivitySignals.h"
#include "foundation/BattleScriptSignals.h"
#include "foundation/CurrencyExtension.h"
#include "foundation/LocalizationManager.h"
#include "foundation/PopupSignals.h"
#include "foundation/RecordRules.h"
#include "foundation/RecordTexts.h"
#include "foundation/StartupSignals.h"
#include "foundation/StringCollectionManager.h"
#include "foundation/StringCollectionService.h"
#include "heroes/summoning/SummoningExtensions.h"
#include "quests/mail/MailRules.h"
#include "records/Records.h"
#include "records/Rewards.h"
#include "server/Tables.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>
#include <set>

using namespace ZVK;

namespace {

// The services that texts need, with the game's own texts.
struct TextsTest : testing::Test {
    std::shared_ptr<Container> Services = std::make_shared<Container>();
    void SetUp() override {
        Services->Bind<Content>(
            [] { return std::make_unique<Content>(std::vector<std::string>{SOURCE_DIR "/assets"}); });
        Services->Bind<Settings>();
        Services->Bind<SimulatedDevice, Device>();
        Services->Bind<SignalManager>();
        Services->Bind<LocalizationManager>().Eager();
        Services->CreateServices();
        Services->RunInitialize();
    }
};

std::set<std::string_view> TagsOf(std::string_view text) {
    auto tags = FindMarkers(text, "");
    return {tags.begin(), tags.end()};
}

TEST_F(TextsTest, EveryTextStandsInBothLanguagesWithTheSameTags) {
    Content& content = *Services->Find<Content>();
    for (const std::string& file : content.List("texts")) {
        JsonValue texts = JsonValue::Parse(content.Read(file).value());
        ASSERT_TRUE(texts) << file;
        for (const auto& [type, ids] : texts.Members)
            for (const auto& [id, text] : ids.Members) {
                SCOPED_TRACE(type + " " + id);
                ASSERT_TRUE(text.Find("EN") && text.Find("ID"));
                for (const auto& [language, words] : text.Members) {
                    EXPECT_TRUE(EnumInfoOf(Language()).NumberOf(language)) << "enum Language has no " << language;
                    EXPECT_FALSE(words.Text.empty()) << language;
                    EXPECT_EQ(TagsOf(words.Text), TagsOf(text.Find("EN")->Text)) << language;
                }
            }
    }
}

// What the game's own server tells is there in both languages; only what others send comes as it was written. So
// nothing may be missing where the server says nothing.
TEST_F(TextsTest, EveryRecordOfTheServerHasTexts) {
    using namespace Shared;
    AddRecords();
    Server::Tables tables(SOURCE_DIR "/assets/server");
    std::string where;
    auto expect = [&where](std::initializer_list<std::string> texts) {
        for (const std::string& text : texts) EXPECT_TRUE(!text.empty() && text != "N/A") << where;
    };
    for (const auto& item : tables.Items) {
        where = item->ItemId;
        item->Name = item->Description = "";
        expect({GetName(*item), GetDescription(*item)});
    }
    for (const auto& set : tables.EquipmentSets) {
        where = "set " + set->SetId;
        set->Name = "";
        expect({GetName(*set)});
    }
    for (const auto& quest : tables.Quests)
        for (const auto& item : quest->Items) {
            where = quest->QuestId + " " + item->QuestItemId;
            item->Description = "";
            expect({GetQuestDescription(*quest, *item)});
        }
    for (const auto& milestone : tables.Milestones) {
        where = milestone->MilestoneItemId;
        milestone->Description = "";
        expect({GetMilestoneDescription(*milestone)});
    }
    for (const auto& event : tables.CommunityQuests)
        for (const auto& item : event->CommunityQuest->Items) {
            where = event->CommunityQuestId + " " + item->ItemId;
            item->CustomName = item->Item->Description = "";
            expect({GetQuestDescription(*event->CommunityQuest, *item)});
        }
    for (const auto& chapter : tables.Chapters) {
        where = chapter->ChapterId;
        chapter->Name = "";
        expect({GetChapterTitle(*chapter)});
        for (const auto& segment : chapter->Segments) {
            where = chapter->ChapterId + "-" + segment->SegmentId;
            segment->Name = segment->Description = "";
            expect({GetEpisodeName(*chapter, *segment)});
            if (segment->SegmentType == SegmentType::Battle) expect({GetEpisodeDescription(*chapter, *segment)});
        }
    }
    for (const auto& errand : tables.Errands) {
        where = errand->ErrandId;
        errand->Title = errand->Description = "";
        expect({GetTitle(*errand), GetDescription(*errand)});
    }
    for (const auto& event : tables.Events) {
        where = event->EventId;
        if (!GetInfo<NameEventInfo>(event->Infos)) continue;
        expect({Localize("EVENT", ToUpper(event->EventId) + "_NAME", "")});
        if (GetInfo<ItemHighlightInfo>(event->Infos) || GetInfo<CurrencyHighlightInfo>(event->Infos))
            expect({GetEventHighlight(event->EventId, "")});
        if (auto about = GetInfo<EventLoreInfo>(event->Infos))
            for (const char* part : {"_TITLE", "_GUIDE", "_LORE"})
                expect({Localize("FEATURE_INFORMATION", ToUpper(about->Lore) + part, "")});
    }
    for (const auto& store : tables.PremiumStores)
        for (const auto& item : store->Items) {
            auto deal = std::dynamic_pointer_cast<PremiumStoreItem>(item);
            ASSERT_TRUE(deal);
            where = deal->StoreItemId;
            deal->Name = "";
            expect({GetName(*deal)});
        }
    for (const auto& product : tables.Products) {
        where = product.ProductId;
        expect({Localize("PRODUCT", ToUpper(product.ProductId), "")});
    }
    for (const auto& offer : tables.SpecialOffers) {
        where = offer->SpecialOfferId;
        auto group = GetInfo<SpecialOFferGroupInfo>(offer->Items);
        offer->Name = "";
        expect({GetName(*offer)});
        if (!group || group->Order == 0) expect({GetCaption(*offer), GetDescription(*offer)});
    }
    for (const auto& row : tables.EventStores) {
        where = row->StoreId;
        if (auto front = std::dynamic_pointer_cast<EventStoreFrontModel>(row)) {
            front->Infos.clear();
            expect({GetName(*front)});
        } else if (auto deal = std::dynamic_pointer_cast<EventStoreDeal>(row)) {
            deal->Name = "";
            expect({GetName(*deal)});
        }
    }
    for (const auto& banner : tables.Summons) {
        where = banner->SummonId;
        bool isHighlighted = !GetHighlight(*banner).empty();
        banner->Info.clear();
        expect({GetName(*banner), GetDesc(*banner)});
        if (isHighlighted) expect({GetHighlight(*banner)});
    }
    struct NoHeroes : IHeroFrontLibrary {
        const Hero::HeroFrontData* TryGetHeroFrontData(std::string_view) const override { return nullptr; }
    } nobody;
    std::vector<std::shared_ptr<MailDataModel>> mails;
    for (const auto& letter : tables.Mails) mails.push_back(letter->Mail);
    for (const auto& letter : tables.RedeemCodes) mails.push_back(letter.Mail);
    std::set<std::string> titles;  // one without texts of its own may find another's
    for (const auto& mail : mails) {
        where = mail->MailId;
        mail->Sender = mail->Title = mail->Content = "";
        Letter letter = Read(*mail, nobody);
        expect({letter.Sender, letter.Title, letter.Content});
        EXPECT_TRUE(titles.insert(letter.Title).second) << where << " reads " << letter.Title;
    }
    for (const auto& topic : tables.Support.FAQ) {
        where = topic->FAQId;
        for (auto& [question, answer] : topic->QA) question = answer = "";
        topic->Topic = "";
        expect({GetTopic(*topic)});
        for (const auto& [question, answer] : GetAnswers(*topic)) expect({question, answer});
    }
}

TEST_F(TextsTest, EveryPopupThatCodeNamesHasTexts) {
    const std::regex key("\"((popup|tooltip|raw)\\.[a-z0-9_]+)\"");
    StringCollectionService strings;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_DIR "/src")) {
        if (!file.is_regular_file()) continue;
        std::ifstream source(file.path());
        std::string text(std::istreambuf_iterator<char>(source), {});
        for (std::sregex_iterator found(text.begin(), text.end(), key), end; found != end; ++found) {
            StringGroupModel group;
            EXPECT_TRUE(strings.TryGetStringGroup((*found)[1].str(), group)) << file.path() << ": " << found->str();
        }
    }
}

TEST_F(TextsTest, NumbersHaveTheDecimalMarkOfTheDevice) {
    EXPECT_EQ(ToCurrency(1500) + ToCurrency(12345), "1.50K12.3K");
    static_cast<SimulatedDevice&>(*Services->Find<Device>()).LanguageCode = "id";
    Container::Scope scope(Services.get());
    LocalizationManager indonesian;
    EXPECT_EQ(ToCurrency(1500) + ToCurrency(12345), "1,50K12,3K");
}

TEST_F(TextsTest, AShortageNamesTheFirstTwoResources) {
    using Shared::CurrencyType;
    ShowInsufficientResourcePopupSignal one(CurrencyType::Gold, {});
    EXPECT_EQ(one.StringGroupPath, "popup.insufficient_resource");
    EXPECT_EQ(one.TagDictionary.at("Resource"), "Gold");
    ShowInsufficientResourcePopupSignal three(
        {CurrencyType::Gold, CurrencyType::Soul, CurrencyType::XP}, {}, "popup.x");
    EXPECT_EQ(three.StringGroupPath, "popup.x");
    EXPECT_EQ(three.TagDictionary.at("Resource"), "Gold and Souls");

    struct Tickets : IItemCatalogue {
        Shared::ItemDataModel Ticket;
        const Shared::ItemDataModel* GetItemData(std::string_view) const override { return &Ticket; }
    } items;
    items.Ticket.ItemId = "TCK001";
    Services->Find<LocalizationManager>()->SetLanguage(Language::ID);
    Shared::GameItemRewardItem price;
    auto ticket = ShowInsufficientResourcePopupSignal::FromRewardItem(items, &price, {});
    EXPECT_EQ(ticket.TagDictionary.at("Resource"), "Tiket Pemanggilan");
}

TEST_F(TextsTest, GroupsGiveTheirTextsAndTheCaptionsOfTheDefaultGroup) {
    StringCollectionService strings;
    StringGroupModel group = strings.GetStringGroup("popup.feature_upcoming");
    EXPECT_EQ(group.Get("header_title"), "Coming soon");
    EXPECT_EQ(group.Get("BUTTON_NO", "BUTTON_NO", "?"), "No");
    EXPECT_EQ(group.Get("BUTTON_LATER", "BUTTON_LATER", "Later"), "Later");
    ExpectErrorLine("popup.nothing");
    EXPECT_EQ(strings.GetStringGroup("popup.nothing").Get("HEADER_TITLE"), "STRING_EMPTY");
}

TEST_F(TextsTest, PathsGiveTheirTextAndWhatLiesBelowThem) {
    using Pairs = IStringCollection::Pairs;
    Services->Bind<StringCollectionManager>();
    auto& strings = *Services->Find<StringCollectionManager>();
    Init(strings, {.Name = "a", .Groups = {{"b", {{"c", "C"}, {"", "?"}, {"d", "D"}}}, {"", {{"e", "E"}}}}});
    EXPECT_EQ(strings.GetStringPairs("a"), (Pairs{{"b.c", "C"}, {"b.d", "D"}, {"e", "E"}}));
    EXPECT_EQ(strings.GetStringPairs("a.b"), (Pairs{{"c", "C"}, {"d", "D"}}));
    EXPECT_EQ(Get(strings.GetStringPairs("a.b"), "f"), "f");
    strings.Clear();
    EXPECT_EQ(strings.GetStringPairs("a"), Pairs());
    EXPECT_EQ(strings.GetString("a.b.c"), "C");
    EXPECT_EQ(strings.GetString("a.b"), "a.b");
}

}  // namespace
