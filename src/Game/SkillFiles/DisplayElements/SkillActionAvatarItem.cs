using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Changes the caster's weapon or, for monsters, its whole look.</summary>
public sealed class SkillActionAvatarItem() : ISkillActionElement(SkillActionElementType.AvatarChange, "AvatarChange")
{
    public AvatarSourceType source;
    [RefersTo(typeof(EquipConfig), WhenField = nameof(source), WhenValue = AvatarSourceType.Equip)]
    [RefersTo(typeof(MonsterConfig), WhenField = nameof(source), WhenValue = AvatarSourceType.Monster)]
    public int configId;
    public string? animFolder = "NONE"; // clip that plays with it
    public string? animName = "NONE"; // "NONE" = no clip
    [Milliseconds] public int durationTime; // ms; a monster's look stays for good at 0
    public bool isRestoreSourceMonsterId; // afterwards the monster looks as it did at first, not as it did before
    public bool isUseTime; // a weapon stays for durationTime, not until the element ends
}

public enum AvatarSourceType
{
    Equip = 0,
    Fashion = 1,
    Monster = 2,
}
