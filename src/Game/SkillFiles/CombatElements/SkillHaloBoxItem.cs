using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Watches for units that come towards the caster, and tells them by events. Stands in JSON files only.</summary>
public sealed class SkillHaloBoxItem() : ISkillActionElement(SkillActionElementType.HaloBox, null, canMultiLayer: false)
{
    public HurtActionBox box = new();
    public List<HaloEventItem> eventItems = [];
}

/// <summary>The event that a unit gets when it enters or leaves a halo.</summary>
public sealed class HaloEventItem
{
    public string? eventName = ""; // for editors
    public int eventID; // BATTLE_UNIT_EVENT
    public string? eventParam;
    public HaloFilterTargetType haloFilterTargetType = HaloFilterTargetType.HERO; // who is watched
    public HaloEffectiveTargetType haloEffectiveTargetType = HaloEffectiveTargetType.FILTERS; // who gets the event
    public List<ActionItem> haloActionItems = [];
}

/// <summary>What else happens to that unit.</summary>
public sealed class ActionItem
{
    public CounterActionType actionType;
    [RefersTo(typeof(BuffConfig), WhenField = nameof(actionType), WhenValue = CounterActionType.BUFF),
        RefersTo(typeof(BattlePandoraConfig), WhenField = nameof(actionType), WhenValue = CounterActionType.PANDORA)]
    public string? param;
}

public enum CounterActionType
{
    PANDORA = 0,
    MARK = 1,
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
