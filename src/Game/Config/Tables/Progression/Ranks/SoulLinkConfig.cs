using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A link between soul partners.</summary>
public sealed class SoulLinkConfig
{
    public int id;
    public int soulId; // order of the link effects
    public bool isShow; // for show only: adds nothing
    [RefersTo(typeof(SkillConfig))] public int skill; // skill of the partner monster, at `level`
    public int level;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? qualityEffect; // link effect
    [RefersTo(typeof(EquipAttrConfig))] public int[]? attrs;
    [RefersTo(typeof(EquipAttrConfig))] public int[]? mainAttrs;
    [RefersTo(typeof(EquipRandConfig))] public int[]? randAttrs;
    public RoleAttr[]? roleAttrs;

    /// <summary>A share of a hero's attribute, in thousandths.</summary>
    public sealed class RoleAttr
    {
        public int id;
        public int subId;
        [Thousandths] public int rate;
    }
}

public sealed class SoulLinksConfig : KeyedTable<SoulLinkConfig>;
