namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The extra bonus for an equipment attribute with a perfect roll.</summary>
public sealed class EquipWashingConfig
{
    public int equipLv;
    public int quality;
    public int extRate; // in thousandths
}

public sealed class EquipWashingsConfig : MultiKeyTable<EquipWashingConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["equipLv", "quality"];

    /// <summary>Returns the extra bonus for a perfect roll, or 0 for other rolls.</summary>
    public FFactor GetWashExtRate(int equipLv, int quality, FFactor rate) =>
        rate >= FFactor.one && Find(equipLv, quality) is { } row ? new FFactor(row.extRate, 1000) : FFactor.zero;
}
