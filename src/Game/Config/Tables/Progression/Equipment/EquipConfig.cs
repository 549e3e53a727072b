namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipConfig
{
    public partial class AniDelayMs
    {
    }
    public partial class DropModelOffset
    {
    }
    public partial class DropModelRotateOffset
    {
    }
    public partial class DropModelRotation
    {
    }
    public partial class DropModelscale
    {
    }
    public partial class EquipAntiMagicAttr
    {
    }
    public partial class EquipAttackSpeedRate
    {
    }
}

public partial class EquipsConfig : ConfigContainer
{
}
