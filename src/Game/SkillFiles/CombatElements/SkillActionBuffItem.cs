using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Adds a buff to the caster or removes buffs.</summary>
public sealed class SkillActionBuffItem() : ISkillActionElement(SkillActionElementType.Buff, "FrameEffect")
{
    /// <summary>What the element does: ADD adds a buff, and REMOVE_ID removes buffs by their ids. The other values are not implemented.</summary>
    public FRAME_BUFF_TYPE op;
    /// <summary>The buff that the caster receives if op is ADD.</summary>
    [RequiresField(nameof(op), FRAME_BUFF_TYPE.ADD), RefersTo(typeof(BuffConfig))]
    public int effectID = 400001;
    /// <summary>The duration if isCustomTime is set.</summary>
    [Milliseconds, RequiresField(nameof(isCustomTime))]
    public int buffTime;
    /// <summary>Whether buffTime overrides the duration of the buff.</summary>
    public bool isCustomTime;
    /// <summary>Whether the buff is removed when this timeline element ends.</summary>
    public bool willDeleteBuffOnEnd;
    public bool willDeletaBuffOnBreak; // removes the added buff when the element is interrupted
    public bool willDeleteFrameBuffOnEnd; // not used
    public bool isBreakAddBuff; // adds breakAddBuffId when the element is interrupted
    [RequiresField(nameof(isBreakAddBuff)), RefersTo(typeof(BuffConfig))] public int breakAddBuffId;
    public bool haltFrame; // not used
    public int haltTime; // not used
    /// <summary>For REMOVE_ID: the ids of the buffs to remove.</summary>
    [RequiresField(nameof(op), FRAME_BUFF_TYPE.REMOVE_ID), RefersTo(typeof(BuffConfig))]
    public List<int> removeList = [];
}

public enum FRAME_BUFF_TYPE
{
    ADD = 0,
    REMOVE_ID = 1,
    [NoEffect] REMOVE_TYPE = 2,
    [NoEffect] REMOVE_CATEGORY = 3,
}
