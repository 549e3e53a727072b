namespace Frameward.Game.Config.Tables.Skills;

public partial class EquipAbnormalConfig
{
    public partial class Attr
    {
    }
}

public partial class EquipAbnormalsConfig : ConfigContainer
{
}
