namespace Frameward.Game.Config.Tables.Units;

public partial class MonsterConfig
{
    public partial class BirthDesc
    {
    }
    public partial class BirthEffect
    {
    }
    public partial class BirthSoundId
    {
    }
    public partial class DeathSoundId
    {
    }
    public partial class HardProtect
    {
    }
    public partial class HpProtect
    {
    }
    public partial class LyingProtect
    {
    }
    public partial class MonsterWeapon
    {
    }
    public partial class ShadowOffset
    {
    }
    public partial class ShadowScale
    {
    }
    public partial class StandProtect
    {
    }
    public partial class UpProtect
    {
    }
}

public partial class MonstersConfig : ConfigContainer
{
}
