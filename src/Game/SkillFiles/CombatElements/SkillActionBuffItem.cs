using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Adds a buff to the caster or removes buffs.</summary>
public sealed class SkillActionBuffItem() : ISkillActionElement(SkillActionElementType.Buff, "FrameEffect")
{
    public FRAME_BUFF_TYPE op;
    [RefersTo(typeof(BuffConfig))] public int effectID = 400001; // BuffConfig id, for ADD
    [Milliseconds, RequiresField(nameof(isCustomTime))] public int buffTime; // in ms, if isCustomTime is set; otherwise the buff has its default duration
    public bool isCustomTime;
    public bool willDeleteBuffOnEnd; // removes the added buff when the element ends
    public bool willDeletaBuffOnBreak; // removes the added buff when the element is interrupted
    public bool willDeleteFrameBuffOnEnd; // not used
    public bool isBreakAddBuff; // adds breakAddBuffId when the element is interrupted
    [RequiresField(nameof(isBreakAddBuff)), RefersTo(typeof(BuffConfig))] public int breakAddBuffId;
    public bool haltFrame; // not used
    public int haltTime; // not used
    [RequiresField(nameof(op), FRAME_BUFF_TYPE.REMOVE_ID), RefersTo(typeof(BuffConfig))] public List<int> removeList = []; // BuffConfig ids, for REMOVE_ID
}

public enum FRAME_BUFF_TYPE
{
    ADD = 0,
    REMOVE_ID = 1,
    REMOVE_TYPE = 2,
    REMOVE_CATEGORY = 3,
}
