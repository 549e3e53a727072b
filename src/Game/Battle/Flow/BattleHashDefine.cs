namespace Frameward.Game.Battle.Flow;

/// <summary>
/// Id counters that hold the last assigned id for each kind of object in a battle. They are reset for each battle to keep the ids deterministic.
/// </summary>
public static class BattleHashDefine
{
    private const int InitialValue = int.MinValue;

    public static int BuffHash = InitialValue;
    public static int CommonHash = InitialValue;
    /// <summary>Shared by skills and skill casts.</summary>
    public static int SkillHash = InitialValue;
    public static int PandoraScriptHash = InitialValue;
    public static int EntityHash = InitialValue;
    public static int ShieldHash = InitialValue;
    /// <summary>Used for the per-hit damage caps in ProtectControl.</summary>
    public static int ProtectHash = InitialValue;
    public static int ShieldCreatorHash = InitialValue;
    public static int SkillExtraHash = InitialValue;
    public static int DropHash = InitialValue;

    public static void ClearBattleHash() =>
        BuffHash = CommonHash = SkillHash = PandoraScriptHash = EntityHash = ShieldHash = ProtectHash = ShieldCreatorHash = SkillExtraHash = DropHash =
            InitialValue;
}
