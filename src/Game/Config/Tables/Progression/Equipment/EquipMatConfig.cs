namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The render material of an upgraded weapon, which defines the colour of its rim light.</summary>
public sealed class EquipMatConfig
{
    public int id;
    public RimColor? rimColor;

    /// <summary>Colour components from 0 to 1.</summary>
    public sealed class RimColor
    {
        public float r, g, b, a;
    }
}

public sealed class EquipMatsConfig : KeyedTable<EquipMatConfig>;
