namespace Frameward.Game.Battle.Flow.Modes;

public partial class PVPBattle
{
    public void CostEnergyBean(int entityId, int num) { } // UNBUILT
    public Dictionary<int, bool>? GetTavrenSkillStatus() => null; // UNBUILT
    public int GetBeatNumber() => 0; // UNBUILT
    public string? BattleResult => null; // UNBUILT

    /// <summary>Players have uids above this; the characters that they lead in turn have not.</summary>
    public const ulong m_ControlRoleUidRange = 10000;
}
