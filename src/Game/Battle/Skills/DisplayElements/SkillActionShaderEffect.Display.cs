using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Plays a shader effect on the caster for the duration of the element, or until the skill is interrupted.</summary>
public sealed class SkillActionShaderEffect : SkillAction<SkillActionShaderEffectData>
{
    private int shaderEffectId;

    public override void StartAction(int frameIndex)
    {
        // An element that covers a single frame has a length of 0, which would mean an unlimited duration.
        int durationMs = m_Data.totalMsTime > 0 ? m_Data.totalMsTime : m_Data.Owner.baseData.frameDeltaMs;
        shaderEffectId = m_Actor.Avatar.PlayShaderEffect(m_Data.profileName, durationMs / 1000f, m_PlaySpeed);
    }

    public override void PauseAction(int frameIndex) => SetPaused(true);
    public override void ResumeAction(int frameIndex) => SetPaused(false);

    public override void BreakAction(int frameIndex)
    {
        if (shaderEffectId != 0)
            m_Actor.Avatar.StopShaderEffect(shaderEffectId);
    }

    public override void ResetState() => shaderEffectId = 0;

    private void SetPaused(bool isPaused)
    {
        if (shaderEffectId != 0)
            m_Actor.Avatar.PauseShaderEffect(shaderEffectId, isPaused);
    }
}

public sealed class SkillActionShaderEffectData(SkillActionShaderEffectItem item) : ISkillActionData
{
    public readonly string? profileName = item.res;
}
