namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>How much a full roll gains on top.</summary>
public sealed class EquipWashingConfig
{
    public int equipLv;
    public int quality;
    public int extRate; // thousandths
}

public sealed class EquipWashingsConfig : ListTable<EquipWashingConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["equipLv", "quality"];

    /// <summary>What a roll gains on top: nothing unless it is a full one.</summary>
    public FFactor GetWashExtRate(int equipLv, int quality, FFactor rate) =>
        rate >= FFactor.one && Find(equipLv, quality) is { } row ? new FFactor(row.extRate, 1000) : FFactor.zero;
}
