using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.SkillFiles.DisplayElements;

/// <summary>Changes the weapon of the caster or, for monsters, the entire model.</summary>
public sealed class SkillActionAvatarItem() : ISkillActionElement(SkillActionElementType.AvatarChange, "AvatarChange")
{
    public AvatarSourceType source;
    [RefersTo(typeof(EquipConfig), WhenField = nameof(source), WhenValue = AvatarSourceType.Equip)]
    [RefersTo(typeof(MonsterConfig), WhenField = nameof(source), WhenValue = AvatarSourceType.Monster)]
    public int configId;
    public string? animFolder = "NONE"; // folder of the clip that is played during the change
    public string? animName = "NONE"; // "NONE" = no clip
    [Milliseconds] public int durationTime; // in ms; 0 = the monster keeps the new model
    public bool isRestoreSourceMonsterId; // restores the monster's original model instead of the previous one
    public bool isUseTime; // the weapon changes back after durationTime instead of at the end of the element
}

public enum AvatarSourceType
{
    Equip = 0,
    [NoEffect] Fashion = 1,
    Monster = 2,
}
