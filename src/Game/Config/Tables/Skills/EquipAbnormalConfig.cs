namespace Frameward.Game.Config.Tables.Skills;

/// <summary>
/// The chance that a piece of equipment loses growth levels for the duration of a battle. Applies to equipment whose growthAbnormalLevel equals <c>level</c>.
/// </summary>
public sealed class EquipAbnormalConfig
{
    public int level;
    public Attr? attr;

    /// <summary>The chance that a piece of equipment loses growth levels, and how many levels it loses.</summary>
    public sealed class Attr
    {
        public int rate; // in thousandths
        public int lv;
    }
}

public sealed class EquipAbnormalsConfig : KeyedTable<EquipAbnormalConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["level"];
}
