namespace Frameward.Game.Battle.Flow;

/// <summary>The counters that number everything a battle creates, so that equal battles issue equal identifiers.</summary>
public static class BattleHashDefine
{
    private const int Start = int.MinValue;

    public static int BuffHash = Start;
    public static int CommonHash = Start;
    public static int SkillHash = Start;
    public static int PandoraScriptHash = Start;
    public static int EntityHash = Start;
    public static int ShieldHash = Start;
    public static int ProtectHash = Start;
    public static int ShieldCreatorHash = Start;
    public static int SkillExtraHash = Start;
    public static int DropHash = Start;

    public static void ClearBattleHash() =>
        BuffHash = CommonHash = SkillHash = PandoraScriptHash = EntityHash = ShieldHash = ProtectHash = ShieldCreatorHash = SkillExtraHash = DropHash = Start;
}
