using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>One of the models that together make up an appearance.</summary>
public sealed class AppearanceComponentConfig
{
    public int id;
    public string? modelResId;
    public string? effect;
    public int pos; // slot; components are attached in ascending order
    public int parentPos; // slot of the component to which this one is attached
    [RefersTo(typeof(EquipPartAniConfig))] public int aniShowId;
    public int typeAttr; // BATTLE_TYPE in which the attributes apply
    public BasicAttr[]? basicAttrs;
    public Attr[]? attrs;

    /// <summary>Maps a job to the attribute set (EquipAttrConfig id) that its heroes receive.</summary>
    public sealed class BasicAttr
    {
        public int job;
        [RefersTo(typeof(EquipAttrConfig))] public int attr;
    }

    /// <summary>The bonus effect (EquipRandConfig id) that heroes with the given job receive.</summary>
    public sealed class Attr
    {
        public int job;
        [RefersTo(typeof(EquipRandConfig))] public int attr;
    }
}

public sealed class AppearanceComponentsConfig : KeyedTable<AppearanceComponentConfig>
{
    public AppearanceComponentConfig? GetConfig(int id) => GetData(id);
}
