namespace Frameward.Game.Battle.Flow;

/// <summary>Id counters for all objects created in a battle. They are reset for each battle to keep the ids deterministic.</summary>
public static class BattleHashDefine
{
    private const int FirstHash = int.MinValue;

    public static int BuffHash = FirstHash;
    public static int CommonHash = FirstHash;
    public static int SkillHash = FirstHash;
    public static int PandoraScriptHash = FirstHash;
    public static int EntityHash = FirstHash;
    public static int ShieldHash = FirstHash;
    public static int ProtectHash = FirstHash;
    public static int ShieldCreatorHash = FirstHash;
    public static int SkillExtraHash = FirstHash;
    public static int DropHash = FirstHash;

    public static void ClearBattleHash() =>
        BuffHash = CommonHash = SkillHash = PandoraScriptHash = EntityHash = ShieldHash = ProtectHash = ShieldCreatorHash = SkillExtraHash = DropHash =
            FirstHash;
}
