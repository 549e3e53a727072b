namespace Frameward.Game.Battle.FrameSync.Commands;

public partial class FreeSkillFrame : FrameSyncCmd
{
}

public enum FREE_SKILL_ACTION
{
    Press = 0,
    Up = 1,
    Drag = 2,
    ManualBreak = 3,
}
