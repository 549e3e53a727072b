namespace Frameward.Game.Config.Tables.Skills;

public partial class SkillConfig
{
    public partial class ChargeStage
    {
    }
    public partial class ChargeStagePvp
    {
    }
    public partial class Cost
    {
    }
    public partial class CostItem
    {
    }
    public partial class SkillProp
    {
    }
    public partial class SkillPropPvp
    {
    }
    public partial class WeaponShapeTypeId
    {
    }
}

public partial class SkillsConfig : ConfigContainer
{
}

public static partial class SkillCommonConfig
{
}
