namespace Frameward.Game.SkillFiles;

public partial class ShakeData
{
}

public enum ShakeType
{
    SHAKE_FRAME = 0,
    SHAKE_CLIP = 1,
}
