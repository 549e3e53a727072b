using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>A marker that battle scripts can attach to units. Defines its visual effects and where they are attached.</summary>
public sealed class SignConfig
{
    public int id;
    public bool isApiece;
    [RefersTo(typeof(AttachPoint))] public string? bornSignBinding;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? bornSign;
    [RefersTo(typeof(AttachPoint))] public string? loopSignBinding;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? loopSign;
    [RefersTo(typeof(AttachPoint))] public string? endSignBinding;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? endSign;
    [RefersTo(typeof(AttachPoint))] public string? heartSignBinding;
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId; // battle script that starts with the indicator; 0 = none
}

public sealed class SignsConfig : KeyedTable<SignConfig>
{
    protected override string DuplicateIdMessageFormat => "id repeated in {0} index:{1}: ";
}
