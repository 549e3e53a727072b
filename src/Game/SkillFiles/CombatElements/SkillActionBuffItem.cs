namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionBuffItem : ISkillActionElement
{
}

public enum FRAME_BUFF_TYPE
{
    ADD = 0,
    REMOVE_ID = 1,
    REMOVE_TYPE = 2,
    REMOVE_CATEGORY = 3,
}
