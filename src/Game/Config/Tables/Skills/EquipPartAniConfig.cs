namespace Frameward.Game.Config.Tables.Skills;

public partial class EquipPartAniConfig
{
    public partial class BattleAniShow
    {
    }
    public partial class CityAniShow
    {
    }
    public partial class UiAniShow
    {
    }
}

public partial class EquipPartAnisConfig : ConfigContainer
{
}
