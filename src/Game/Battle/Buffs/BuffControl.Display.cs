using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.Buffs;

// What the buffs of an actor show together. Nothing here changes the battle.
public sealed partial class BuffControl
{
    /// <summary>The actor's model was replaced.</summary>
    public void ChangeAvatar()
    {
        foreach (var buff in m_BuffList)
        {
            if (!buff.IsDead)
                buff.ChangeAvatar();
        }
    }

    /// <summary>Hides the effects of all buffs with the actor, or shows them again.</summary>
    public void InvisibleBuffEnable(bool isEnable)
    {
        foreach (var buff in m_BuffList)
        {
            if (!buff.IsDead)
                buff.InvisibleBuffEnable(isEnable);
        }
    }

    /// <summary>Buffs can share an icon; it blinks when the last of them is about to end.</summary>
    public bool CanShowEquipBuffDisappearAni(string iconName) =>
        m_BuffList.Find(iconName, static (buff, icon) => buff.IsActive && buff.config.equipIcon == icon && buff.TimeLeft > BaseBuff.IconWarningTimeMs) == null;

    public bool CanStopEquipBuffDisappearAni(string iconName) =>
        m_BuffList.CountMatches(iconName, static (buff, icon) => buff.IsActive && buff.config.equipIcon == icon) < 2;

    /// <summary>A boss comes with its first buffs, and its bar only after that.</summary>
    internal void ShowOnBossBar()
    {
        foreach (var buff in m_BuffList)
        {
            if (buff.IsActive)
                buff.ShowOnBossBar();
        }
    }

    private void PlayEndEffectsOnDeath()
    {
        if (!BattleView.IsShown)
            return;
        var types = DataManager.GetContainer<BattleGlobalsConfig>().Global.buffDeadPlayEffs;
        foreach (var buff in m_BuffList)
        {
            if (BattleHelper.GetArrayIndex(types, (int)buff.buffType) >= 0)
                buff.PlayEndEffect(true);
        }
    }
}
