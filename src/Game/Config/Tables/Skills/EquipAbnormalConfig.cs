namespace Frameward.Game.Config.Tables.Skills;

/// <summary>The chance that equipment with an abnormal level loses growth levels for the duration of a battle.</summary>
public sealed class EquipAbnormalConfig
{
    public int level;
    public Attr? attr;

    /// <summary>The number of lost levels.</summary>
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
