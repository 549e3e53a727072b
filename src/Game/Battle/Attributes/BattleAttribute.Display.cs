/*
 * Shows an HP change that ChangeHp or AdjustHp has already applied: heroes refresh their own view,
 * while monsters update a boss bar, the HUD above them, or both.
 */
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Attributes;

// Displays the HP in the UI and above the unit.
public sealed partial class BattleAttribute
{
    /// <summary>Updates the displayed HP. The given change includes overkill damage and overhealing.</summary>
    private void UpdateHpViews(long change, int maxHp, bool showBloodHud)
    {
        if (Owner is BattleHero hero)
            hero.UpdateHpViews();
        else if (Owner is BattleMonster monster)
            UpdateMonsterHpBars(monster, change, maxHp, showBloodHud);
    }

    private void UpdateMonsterHpBars(BattleMonster monster, long change, int maxHp, bool showBloodHud)
    {
        // ShowAndNotifyHpChange has already reset this boss to full HP, so the bar needs the
        // change itself.
        if (IsFakeGuildBoss)
            BattleView.Ornament.GuildBossHpChange(monster.EntityIndex, (int)change);
        else if (monster.monsterType == MONSTER_TYPE.Boss || monster.HpStyle == BattleHpStyle.Boss || monster.IsDrangonConferenceMain())
            BattleView.Ornament.ChangeBossHpValue(monster.EntityIndex, HP, maxHp, monster.UnitData.hpNum);

        // Invisible monsters ignore showBloodHud and follow their own config flag.
        bool isShown = monster.monsterType == MONSTER_TYPE.Invisible ? monster.monsterData.config.isAlwaysOnHp : showBloodHud;
        // Checked before isShown, so in these battles a monster's HUD is set even when isShown is
        // false, and from level data instead of HP.
        if (BattleManager.Instance.IsFakeGuildBossBattle())
            monster.SetHpHudValue(BattleMain.Instance.LevelData?.GuildFakeHpStart ?? 0, 1000);
        else if (isShown)
            monster.SetHpHudValue(HP, maxHp);
    }
}
