namespace Frameward.Game.Battle.Flow;

/// <summary>Id counters for all objects created in a battle. They are reset for each battle to keep the ids deterministic.</summary>
public static class BattleHashDefine
{
    private const int FirstId = int.MinValue;

    public static int BuffHash = FirstId;
    public static int CommonHash = FirstId;
    public static int SkillHash = FirstId;
    public static int PandoraScriptHash = FirstId;
    public static int EntityHash = FirstId;
    public static int ShieldHash = FirstId;
    public static int ProtectHash = FirstId;
    public static int ShieldCreatorHash = FirstId;
    public static int SkillExtraHash = FirstId;
    public static int DropHash = FirstId;

    public static void ClearBattleHash() =>
        BuffHash = CommonHash = SkillHash = PandoraScriptHash = EntityHash = ShieldHash = ProtectHash = ShieldCreatorHash = SkillExtraHash = DropHash =
            FirstId;
}
