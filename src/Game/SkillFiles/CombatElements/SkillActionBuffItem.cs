using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Gives the caster a buff or takes some away.</summary>
public sealed class SkillActionBuffItem() : ISkillActionElement(SkillActionElementType.Buff, "FrameEffect")
{
    public FRAME_BUFF_TYPE op;
    [RefersTo(typeof(BuffConfig))] public int effectID = 400001; // BuffConfig, for ADD
    [Milliseconds, RequiresField(nameof(isCustomTime))] public int buffTime; // ms, with isCustomTime; else the buff's own time
    public bool isCustomTime;
    public bool willDeleteBuffOnEnd; // the added buff ends with the element
    public bool willDeletaBuffOnBreak; // and when the element is broken off
    public bool willDeleteFrameBuffOnEnd; // not used
    public bool isBreakAddBuff; // breakAddBuffId is added when the element is broken off
    [RequiresField(nameof(isBreakAddBuff)), RefersTo(typeof(BuffConfig))] public int breakAddBuffId;
    public bool haltFrame; // not used
    public int haltTime; // not used
    [RequiresField(nameof(op), FRAME_BUFF_TYPE.REMOVE_ID), RefersTo(typeof(BuffConfig))] public List<int> removeList = []; // BuffConfig, for REMOVE_ID
}

public enum FRAME_BUFF_TYPE
{
    ADD = 0,
    REMOVE_ID = 1,
    REMOVE_TYPE = 2,
    REMOVE_CATEGORY = 3,
}
