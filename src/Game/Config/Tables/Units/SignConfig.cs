using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>A mark that battle scripts put on units, with its effects and binding points.</summary>
public sealed class SignConfig
{
    public int id;
    public bool isApiece;
    [Names(typeof(AttachPoint))] public string? bornSignBinding;
    [Names(typeof(Prefab), ResourceDefine.EFFECT)] public string? bornSign;
    [Names(typeof(AttachPoint))] public string? loopSignBinding;
    [Names(typeof(Prefab), ResourceDefine.EFFECT)] public string? loopSign;
    [Names(typeof(AttachPoint))] public string? endSignBinding;
    [Names(typeof(Prefab), ResourceDefine.EFFECT)] public string? endSign;
    [Names(typeof(AttachPoint))] public string? heartSignBinding;
    [Names(typeof(BattlePandoraConfig))] public int pandoraId; // battle script opened with the mark; 0 = none
}

public sealed class SignsConfig : KeyedTable<SignConfig>
{
    protected override string RepeatedMessage => "id repeated in {0} index:{1}: ";
}
