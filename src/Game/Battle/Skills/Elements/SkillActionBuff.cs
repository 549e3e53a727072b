using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Adds a buff to the caster or removes buffs from it.</summary>
public sealed class SkillActionBuff : SkillAction<SkillActionBuffData>
{
    /// <summary>The hash of the buff that this element added when it started, or 0 if there is none.</summary>
    private int m_AddedBuff;

    public override bool ShouldEndBeforeLoopRestart => m_Data.clearBuffOnEnd;

    public override void StartAction(int frameIndex)
    {
        if (m_Data.op == FRAME_BUFF_TYPE.ADD)
            StartAddBuff();
        else if (m_Data.op == FRAME_BUFF_TYPE.REMOVE_ID)
            m_Actor.BuffController.RemoveBuffWithIds(m_Data.removeList);
    }

    public override void EndAction(int frameIndex)
    {
        if (m_Data.clearBuffOnEnd)
            RemoveAddedBuff();
    }

    public override void BreakAction(int frameIndex)
    {
        if (m_Data.clearBuffOnBreak)
            RemoveAddedBuff();
        if (IsEnabled && m_Data.isBreakAddBuff && m_Data.breakAddBuffId != 0)
            AddBuff(m_Data.breakAddBuffId, 0);
    }

    private void StartAddBuff()
    {
        int hash = AddBuff(m_Data.buffId, m_Data.isCustomTime ? Math.Max(m_Data.buffTime, 0) : 0);
        if (hash != 0)
            m_AddedBuff = hash;
    }

    private int AddBuff(int buffId, int time) =>
        BuffControl.TryAddBuff(buffId, m_Actor.SkillController.m_CurFreeSkill?.RealSkillId ?? 0, time, m_Actor, m_Actor, false, null);

    private void RemoveAddedBuff()
    {
        var buff = m_AddedBuff == 0 ? null : m_Actor.BuffController.GetBuffWithHash(m_AddedBuff);
        m_AddedBuff = 0;
        if (buff is { IsDead: false })
            buff.Timeout();
    }
}

/// <summary>The settings for adding and removing buffs.</summary>
public sealed class SkillActionBuffData(SkillActionBuffItem item) : ISkillActionData
{
    public readonly FRAME_BUFF_TYPE op = item.op;
    public readonly int buffId = item.effectID;
    public readonly bool isCustomTime = item.isCustomTime;
    public readonly int buffTime = item.buffTime;
    public readonly bool clearBuffOnEnd = item.willDeleteBuffOnEnd;
    /// <summary>Whether the added buff is removed when the cast is interrupted or moves on to its next timeline.</summary>
    public readonly bool clearBuffOnBreak = item.willDeletaBuffOnBreak;
    /// <summary>Whether the caster receives breakAddBuffId when the cast is interrupted or moves on to its next timeline.</summary>
    public readonly bool isBreakAddBuff = item.isBreakAddBuff;
    /// <summary>The buff that the caster receives if isBreakAddBuff is set.</summary>
    public readonly int breakAddBuffId = item.breakAddBuffId;
    public readonly int[] removeList = [.. item.removeList ?? []];

    internal override void CollectPreloads(in PreloadCollector list)
    {
        list.AddBuff(buffId);
        if (isBreakAddBuff)
            list.AddBuff(breakAddBuffId);
    }
}
