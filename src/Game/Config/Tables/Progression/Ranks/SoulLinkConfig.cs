using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A soul link, which gives bonuses to a soul partner, or to the hero while the hero uses the partner's attributes.</summary>
public sealed class SoulLinkConfig
{
    public int id;
    public int soulId; // sort order of the link effects
    public bool isShow; // only visible, without attributes
    [RefersTo(typeof(SkillConfig))] public int skill; // skill of the partner monster; `level` contains its level
    public int level;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? qualityEffect; // effect that shows the link
    [RefersTo(typeof(EquipAttrConfig))] public int[]? attrs;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? mainAttrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? randAttrs;
    public RoleAttr[]? roleAttrs;

    /// <summary>An attribute that the hero partially retains when a soul partner's attributes replace the hero's own.</summary>
    public sealed class RoleAttr
    {
        public int id;
        public int subId;
        [Thousandths] public int rate;
    }
}

public sealed class SoulLinksConfig : KeyedTable<SoulLinkConfig>;
