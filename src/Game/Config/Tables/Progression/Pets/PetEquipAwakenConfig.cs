namespace Frameward.Game.Config.Tables.Progression.Pets;

public partial class PetEquipAwakenConfig
{
    public partial class AwakenEffect
    {
    }
    public partial class BattleIdleAniEffect
    {
    }
    public partial class IdleSize
    {
    }
}

public partial class PetEquipAwakensConfig : ConfigContainer
{
}
