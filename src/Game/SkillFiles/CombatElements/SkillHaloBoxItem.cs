using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>An aura around the caster that raises events when units enter or leave it.</summary>
/// <remarks>Ignores units that face in the same direction as the caster. Only supported in JSON skill files, not in binary ones.</remarks>
public sealed class SkillHaloBoxItem() : ISkillActionElement(SkillActionElementType.HaloBox, null, canMultiLayer: false)
{
    public HurtActionBox box = new();
    public List<HaloEventItem> eventItems = [];
}

/// <summary>An event that is raised when a unit enters or leaves the aura.</summary>
public sealed class HaloEventItem
{
    public string? eventName = ""; // only for editors
    public int eventID; // BATTLE_UNIT_EVENT
    public string? eventParam;
    public HaloFilterTargetType haloFilterTargetType = HaloFilterTargetType.HERO; // the units that are detected
    public HaloEffectiveTargetType haloEffectiveTargetType = HaloEffectiveTargetType.FILTERS; // the units that receive the event
    public List<ActionItem> haloActionItems = [];
}

/// <summary>An optional action that the aura triggers on affected units. Only BUFF has an effect: heroes have the buff while the aura affects them.</summary>
public sealed class ActionItem
{
    public CounterActionType actionType;
    [RefersTo(typeof(BuffConfig), WhenField = nameof(actionType), WhenValue = CounterActionType.BUFF),
        RefersTo(typeof(BattlePandoraConfig), WhenField = nameof(actionType), WhenValue = CounterActionType.PANDORA)]
    public string? param;
}

public enum CounterActionType
{
    [NoEffect] PANDORA = 0,
    [NoEffect] MARK = 1,
    BUFF = 2,
}

public enum HaloFilterTargetType
{
    FRIENDS = 0,
    ENEMYS = 1,
    HERO = 2,
}

public enum HaloEffectiveTargetType
{
    SELF = 0,
    FILTERS = 1,
    ALL = 2,
}
