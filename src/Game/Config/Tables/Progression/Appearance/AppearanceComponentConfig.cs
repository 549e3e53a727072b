using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A part that looks are made of.</summary>
public sealed class AppearanceComponentConfig
{
    public int id;
    public string? modelResId;
    public string? effect;
    public int pos; // slot; parts are put together in ascending order
    public int parentPos; // slot of the part it hangs on
    [RefersTo(typeof(EquipPartAniConfig))] public int aniShowId;
    public int typeAttr; // BATTLE_TYPE in which it adds attributes
    public BasicAttr[]? basicAttrs;
    public Attr[]? attrs;

    /// <summary>The EquipAttrConfig for a job.</summary>
    public sealed class BasicAttr
    {
        public int job;
        [RefersTo(typeof(EquipAttrConfig))] public int attr;
    }

    /// <summary>The EquipRandConfig for a job.</summary>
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
