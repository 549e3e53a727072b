namespace Frameward.Game.Battle.Flow;

public partial class BattleManager
{
    /// <summary>Tells the scripted interface of a hero's HP.</summary>
    public void UpdateRoleHpInfo(ulong roleId, int curHp, int maxHp, long shiled)
    {
    }
}
