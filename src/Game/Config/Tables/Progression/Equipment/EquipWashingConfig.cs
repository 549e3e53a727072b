namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>How much a full roll gains on top.</summary>
public sealed class EquipWashingConfig
{
    public int equipLv;
    public int quality;
    public int extRate; // thousandths
}

public partial class EquipWashingsConfig : ConfigContainer
{
}
