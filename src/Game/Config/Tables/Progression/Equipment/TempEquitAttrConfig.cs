namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>What the temporary equipment of a score adds.</summary>
public sealed class TempEquitAttrConfig
{
    public int score; // the row counts from here on
    public int[]? bases; // EquipAttrConfig
    public int[]? entrys; // EquipRandConfig
}

public partial class TempEquitAttrsConfig : ConfigContainer
{
}
