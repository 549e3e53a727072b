using System.Globalization;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.Audio;

namespace Frameward.Game.Battle.Scene;

// Sets up the on-screen elements for new heroes and monsters, such as boss warnings and HP bars.
public partial class BattleScene
{
    private const string BossHpBarTimerName = "showBossWarning";
    private const int BossHpBarDelayMs = 2650;

    /// <summary>Updates the visibility of all pets and summons after the display settings have changed.</summary>
    internal void RefreshPetAndSummonVisibility()
    {
        foreach (var hero in GetAllHeros())
            hero.BattlePet?.CheckVisibleInScene();
        foreach (var monster in GetAllMonster())
            monster.CheckVisibleInScene();
    }

    private static void InitMainHeroDisplay(BattleHero hero)
    {
        if (!BattleView.IsShown)
            return;
        BattleView.Units.ShowDebugAttributes(hero);
        if (BattleMain.Instance.GetLevelConfig() is { } level)
            hero.Avatar.SetColorIntensity(level.mainRoleColorInt);
        AudioManager.Instance.AddListener(hero.Avatar.m_RootTransform);
    }

    private static void InitOtherHeroDisplay(BattleHero hero)
    {
        if (BattleMain.Instance.GetLevelConfig() is { } level)
            hero.Avatar.SetColorIntensity(level.playerColorInt);
    }

    private static void InitMonsterDisplay(BattleMonster monster)
    {
        if (!BattleView.IsShown)
            return;
        ApplyColorIntensity(monster);
        if (monster.monsterType == MONSTER_TYPE.Boss)
            ShowBossWarningAndHpBar(monster);
        else if (monster.IsNonBossWithBossBar())
            ShowBossBarForNonBoss(monster);
    }

    /// <summary>Creates the hidden boss HP bar, if the monster has one. Must be called before the monster gets its buffs, because they change the bar.</summary>
    private static void AddBossBar(BattleMonster monster)
    {
        if (!BattleView.IsShown || monster.monsterType != MONSTER_TYPE.Boss && !monster.IsNonBossWithBossBar())
            return;
        var (ornament, config) = (BattleView.Ornament, monster.monsterData.config);
        if (monster.monsterType != MONSTER_TYPE.Boss && monster.IsDrangonConferenceMain())
            ornament.ShowDragonMonsterInfo(monster.EntityIndex, config.monsterIcon, BattleMonster.GetLocalizedName(config));
        else
            ornament.AddBossInfo(monster.EntityIndex, config.monsterIcon, BattleMonster.GetLocalizedName(config));
    }

    private static void ApplyColorIntensity(BattleMonster monster)
    {
        if (BattleMain.Instance.GetLevelConfig() is { } level)
            monster.Avatar.SetColorIntensity(level.monsterColorInt);
    }

    private static void ShowBossWarningAndHpBar(BattleMonster boss)
    {
        var (ornament, config) = (BattleView.Ornament, boss.monsterData.config);
        ornament.SetBossStyleDisAbyImgs(boss);
        ornament.HideBossWarning();
        ornament.ShowBossWarning(config.monsterIcon, BattleMonster.GetLocalizedName(config));
        if (BattleManager.Instance.IsFakeGuildBossBattle())
        {
            ornament.SetGuildFakeInfo(boss.EntityIndex);
        }
        else
        {
            ornament.SetBossHp(boss.EntityIndex, boss.Attr.HP, boss.Attr.GetMaxHp(), boss.UnitData.hpNum);
            float hpThreshold = DataManager.GetContainer<BattleGlobalsConfig>().Global.guildAttackCityHPline / 1000f * 100;
            if (BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.GuildDayFB)
                ornament.SetBossHpCountTxt(boss.EntityIndex, hpThreshold.ToString("f1", CultureInfo.InvariantCulture));
        }
        BTimerManager.Instance.Destroy(BossHpBarTimerName);
        BTimerManager.Instance.AddRealTimer(BossHpBarTimerName, BossHpBarDelayMs, static () => BattleView.Ornament.ShowNearestBossInfo());
    }

    /// <summary>Shows the boss HP bar for a monster that is not a boss, without a boss warning.</summary>
    private static void ShowBossBarForNonBoss(BattleMonster monster)
    {
        var ornament = BattleView.Ornament;
        ornament.HideBossWarning();
        ornament.SetBossHp(monster.EntityIndex, monster.Attr.HP, monster.Attr.GetMaxHp(), monster.UnitData.hpNum);
        ornament.SetBossStyleDisAbyImgs(monster);
        ornament.ShowBossInfo(monster.EntityIndex);
    }

    /// <summary>Adds a marker at the edge of the screen that points to a hostile monster while it is off-screen.</summary>
    internal static void AddOffScreenEnemyMarker(BattleMonster monster)
    {
        if (!ClientPlayer.IsPvp && monster.monsterType != MONSTER_TYPE.Invisible)
            BattleView.Ornament.AddEnemy(monster);
    }
}
