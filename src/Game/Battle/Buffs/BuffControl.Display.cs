using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.Buffs;

// Visuals of an actor's buffs. Nothing in this file affects the simulation.
public sealed partial class BuffControl
{
    /// <summary>Attaches the effects of all buffs to the actor's new model.</summary>
    public void ChangeAvatar()
    {
        foreach (var buff in m_BuffList)
        {
            if (!buff.IsDead)
                buff.ChangeAvatar();
        }
    }

    /// <summary>Hides or restores the effects of all buffs when the actor's invisibility changes.</summary>
    public void InvisibleBuffEnable(bool isEnable)
    {
        foreach (var buff in m_BuffList)
        {
            if (!buff.IsDead)
                buff.InvisibleBuffEnable(isEnable);
        }
    }

    /// <summary>Returns whether the icon should blink. It blinks when all active buffs that use it are about to expire.</summary>
    public bool CanShowEquipBuffDisappearAni(string iconName) =>
        m_BuffList.Find(iconName, static (buff, icon) => buff.IsActive && buff.config.equipIcon == icon
            && buff.TimeLeft > BaseBuff.IconBlinkThresholdMs) == null;

    /// <summary>Returns whether an icon should stop blinking when its buff is extended. Returns false if several active buffs share the icon.</summary>
    public bool CanStopEquipBuffDisappearAni(string iconName) =>
        m_BuffList.CountMatches(iconName, static (buff, icon) => buff.IsActive && buff.config.equipIcon == icon) < 2;

    /// <summary>Called when the actor dies, is revived or is reset, before its buffs are removed.</summary>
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
