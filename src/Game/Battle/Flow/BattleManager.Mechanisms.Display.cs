using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow;

// Buffs that are shown as a mechanism of the fight: a monster's on its boss bar, a hero's in the scripted interface.
public partial class BattleManager
{
    /// <summary>Shows an icon at a boss's bar that is filled to a share from 0 to 1. The hash names it.</summary>
    public void SetEntityCycleSysMech(int entityId, int hash, string? icon, string? tip, string? lblContent, float progress)
    {
        if (GetEntityType(entityId) == ENTITY_TYPE.Monster)
            BattleView.Ornament.SetBossCycleSysMech(entityId, hash, icon, tip, lblContent, progress);
    }

    /// <summary>Shows an icon at the bar of a boss, or of a hero. The hash names it.</summary>
    public void SetEntityBuffSysMech(int entityId, int hash, string? icon, string? tip)
    {
        if (GetEntityType(entityId) == ENTITY_TYPE.Monster)
            BattleView.Ornament.SetBossBuffSysMech(entityId, hash, icon, tip);
        else if (GetEntityType(entityId) == ENTITY_TYPE.Hero)
            GameLuaBridge.SetHeroBuffSysMech(entityId, hash, icon, tip);
    }

    /// <summary>Greys the icon of <see cref="SetEntityBuffSysMech"/>, with another tip, or gives it back.</summary>
    public void SetEntityBuffSysMechDisable(int entityId, int hash, bool isDisable, string? disableTip)
    {
        if (GetEntityType(entityId) == ENTITY_TYPE.Monster)
            BattleView.Ornament.SetBossBuffSysMechDisable(entityId, hash, isDisable, disableTip);
        else if (GetEntityType(entityId) == ENTITY_TYPE.Hero)
            GameLuaBridge.SetEntityBuffSysMechDisable(entityId, hash, isDisable, disableTip);
    }

    /// <summary>A monster's entry shows from the moment it is set, and can only be hidden.</summary>
    public void ShowEntityBuffSysMech(int entityId, int hash, bool isShow)
    {
        if (GetEntityType(entityId) == ENTITY_TYPE.Monster && !isShow)
            BattleView.Ornament.HideBossSysMech(entityId, hash);
        else if (GetEntityType(entityId) == ENTITY_TYPE.Hero)
            GameLuaBridge.ShowHeroBuffSysMech(entityId, hash, isShow);
    }

    private static ENTITY_TYPE? GetEntityType(int entityId) => BattleMain.Instance.BattleScene?.GetUnit<BattleEntity>(entityId)?.Type;
}
