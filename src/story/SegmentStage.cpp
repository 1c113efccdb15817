#include "story/SegmentStage.h"

#include "battle/TeamPresets.h"
#include "data/campaign/CampaignDataManager.h"
#include "data/heroes/FrontDetailBuilder.h"
#include "data/player/PlayerHeroes.h"
#include "foundation/GlobalFadeController.h"
#include "foundation/PopupSignals.h"

#include <algorithm>

namespace ZVK {

bool SegmentStage::PlayBattle(const std::vector<EnemyData>& enemies, const Battle::BattleCommand& command,
    const Battle::BattleBackgroundInfo& background) {
    if (std::ranges::none_of(enemies, Shared::IsSomebody, &EnemyData::Id)) return false;
    int seed = Battle::NewBattleSeed();
    if (_battleManager->TeamPreset)
        if (auto fixed = TeamPreset::GetSetting<Shared::UseStaticBattleSeed>(*_battleManager->TeamPreset))
            seed = fixed->Seed;
    auto battle = std::make_shared<Battle::FrontBattleInfo>(seed);
    auto visuals = std::make_shared<Battle::BattleZiviVisualInfo>(_playerHeroes->HeroFrontDetails);
    for (int i = 0; i < std::min<int>(Battle::SideSize, static_cast<int>(enemies.size())); ++i) {
        const EnemyData& enemy = enemies[static_cast<size_t>(i)];
        if (!Shared::IsSomebody(enemy.Id)) continue;
        auto detail = _frontDetailBuilder->Build(enemy.Id, enemy.Level);
        if (!detail) return false;  // a newer client knows him, and no victory counts without him
        battle->AddRightSide(detail.get(), i, {}, enemy.StatMultiplier, enemy.Type);
        visuals->AddBattleParticipantVisualId(i + Battle::SideSize, "", detail->CurrentSkinVisualAssetId);
        if (enemy.IsShadow) visuals->AddShadow(i + Battle::SideSize);
    }
    _battleManager->OpenBattle(battle, command, background, visuals);
    return true;
}

Battle::BattleCommand SegmentStage::IndividualBattle(Callback<> onDone) {
    _battleManager->TeamPreset = nullptr;  // it may be left from another segment
    return {.BattleType = Battle::BattleType::Chronicle,
        .ReturnScreen = "Main",
        .OnBattleDone = On([onDone](Callback<> close) {
            close();
            onDone();
        })};
}

// Behind the notice everything would stay dark.
void SegmentStage::CannotPlay(const Callback<>& failed) {
    _signalManager->Fire(GlobalFadeInSignal());
    _signalManager->Fire(ShowPopupSignal("popup.segment_missing"));
    failed();
}

}  // namespace ZVK
