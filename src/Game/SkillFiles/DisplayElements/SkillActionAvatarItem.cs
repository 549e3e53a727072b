namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionAvatarItem : ISkillActionElement
{
}

public enum AvatarSourceType
{
    Equip = 0,
    Fashion = 1,
    Monster = 2,
}
