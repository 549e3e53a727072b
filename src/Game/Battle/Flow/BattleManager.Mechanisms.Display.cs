using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow;

// Shows status icons for special battle mechanics. The icons of monsters appear on the boss bar, and those of heroes in the Lua UI.
public partial class BattleManager
{
    /// <summary>Shows an icon with a progress indicator on the boss bar. <c>progress</c> ranges from 0 to 1, and <c>hash</c> identifies the icon.</summary>
    public void SetEntityCycleSysMech(int entityId, int hash, string? icon, string? tip, string? lblContent, float progress)
    {
        if (GetEntityType(entityId) == ENTITY_TYPE.Monster)
            BattleView.Ornament.SetBossCycleSysMech(entityId, hash, icon, tip, lblContent, progress);
    }

    /// <summary>Shows an icon next to the health bar of a boss or hero. Pass the same hash to the other methods to change or remove the icon.</summary>
    public void SetEntityBuffSysMech(int entityId, int hash, string? icon, string? tip)
    {
        if (GetEntityType(entityId) == ENTITY_TYPE.Monster)
            BattleView.Ornament.SetBossBuffSysMech(entityId, hash, icon, tip);
        else if (GetEntityType(entityId) == ENTITY_TYPE.Hero)
            GameLuaBridge.SetHeroBuffSysMech(entityId, hash, icon, tip);
    }

    /// <summary>Enables or disables an icon added by <see cref="SetEntityBuffSysMech"/>. Disabled icons are greyed out and show the given tip.</summary>
    public void SetEntityBuffSysMechDisable(int entityId, int hash, bool isDisable, string? disableTip)
    {
        if (GetEntityType(entityId) == ENTITY_TYPE.Monster)
            BattleView.Ornament.SetBossBuffSysMechDisable(entityId, hash, isDisable, disableTip);
        else if (GetEntityType(entityId) == ENTITY_TYPE.Hero)
            GameLuaBridge.SetEntityBuffSysMechDisable(entityId, hash, isDisable, disableTip);
    }

    /// <summary>Shows or hides the icon of a battle mechanic. For monsters, only hiding is supported, because their icons appear automatically.</summary>
    public void ShowEntityBuffSysMech(int entityId, int hash, bool isShow)
    {
        if (GetEntityType(entityId) == ENTITY_TYPE.Monster && !isShow)
            BattleView.Ornament.HideBossSysMech(entityId, hash);
        else if (GetEntityType(entityId) == ENTITY_TYPE.Hero)
            GameLuaBridge.ShowHeroBuffSysMech(entityId, hash, isShow);
    }

    private static ENTITY_TYPE? GetEntityType(int entityId) => BattleMain.Instance.BattleScene?.GetUnit<BattleEntity>(entityId)?.Type;
}
