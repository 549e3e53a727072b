using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>
/// Scales the caster over time according to a curve. The scale also affects the simulation, because it can change where grabbed units are held.
/// </summary>
public sealed class SkillActionAvatarScale : SkillAction<SkillActionAvatarScaleData>
{
    private FVector3 defaultScale;
    private int _playbackId;
    private bool m_IsStart;

    public override bool ShouldEndBeforeLoopRestart => true;

    /// <summary>Saves the caster's original scale, so that <see cref="EndAction"/> can restore it.</summary>
    public override void StartAction(int frameIndex)
    {
        var player = m_Actor.SkillController;
        // If another active element has already changed the caster's scale, copy the original scale from that element.
        if (player.FindOtherActiveTimelineElement(this, static other => other.m_IsStart) is { } other)
            defaultScale = other.defaultScale;
        else if (_playbackId != player.PlaybackId)
            defaultScale = m_Actor.GetScale();
        _playbackId = player.PlaybackId;
        m_IsStart = true;
    }

    public override void DoAction(int frameIndex)
    {
        int entry = frameIndex - m_Data.startFrame;
        if (m_IsStart && (uint)entry < m_Data.scales.Length && m_Data.scales[entry] != 0)
            m_Actor.SetScale((m_Data.isRealValue ? defaultScale : FVector3.one) * m_Data.scales[entry]);
    }

    public override void EndAction(int frameIndex)
    {
        if (m_IsStart && m_Data.isResetWhenEnd)
            m_Actor.SetScale(defaultScale);
    }

    public override void BreakAction(int frameIndex) => EndAction(frameIndex);
    public override void ResetState() => m_IsStart = false;
}

public sealed class SkillActionAvatarScaleData(SkillActionAvatarScaleItem item) : ISkillActionData
{
    public readonly float[] scales = item.scales;
    public readonly bool isResetWhenEnd = item.isResetWhenEnd;
    public readonly bool isRealValue = item.isRealValue;
}
