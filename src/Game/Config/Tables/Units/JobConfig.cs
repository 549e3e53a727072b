namespace Frameward.Game.Config.Tables.Units;

public partial class JobConfig
{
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
    public partial class RebirthSoundId
    {
    }
    public partial class SkillSetKey
    {
    }
    public partial class TavrenSkills
    {
    }
    public partial class StandProtect
    {
    }
    public partial class UpProtect
    {
    }
}

public partial class JobsConfig : ConfigContainer
{
}
