using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Shows an attack warning: a visual effect, an exclamation mark above the caster, or a progress bar.</summary>
public sealed class SkillActionWarn : SkillAction<SkillActionWarnData>
{
    private readonly TimelineElementEffect effect = new();
    private int scaleTime; // the elapsed time of the scaling in ms
    private Vec3 bornScale;
    private Vec3 targetScale;

    private UnitHud? Hud => m_Data.warnType switch
    {
        SA_WARNING_TYPE.ExMark => m_Actor.GetHud<UnitHud>(HUD_TYPE.WarnExMark),
        SA_WARNING_TYPE.Charge => m_Actor.GetHud<UnitHud>(HUD_TYPE.WarnCharge),
        _ => null,
    };

    public override void DoAction(int frameIndex)
    {
        if (!BattleView.IsShown)
            return;
        if (m_Data.warnType == SA_WARNING_TYPE.Charge && IsEnabled)
            Hud?.SetProgress(frameIndex - m_Data.startFrame, m_Data.endFrame - m_Data.startFrame);
        effect.EffectPlayer?.SetSpeed(m_PlaySpeed);
        if (scaleTime >= m_Data.scaleTime)
            return;
        scaleTime += m_Actor.SkillController.GetDeltaFrameTime();
        UpdateScale();
    }

    public override void PauseAction(int frameIndex)
    {
        scaleTime = 0;
        effect.EffectPlayer?.Pause();
    }

    public override void ResumeAction(int frameIndex) => effect.EffectPlayer?.Play();

    public override void OnDisabled(int frameIndex) => Hide();

    // Always hides the warning, even if the skill was interrupted.
    public override void ResetState()
    {
        scaleTime = 0;
        Hide();
        effect.Release();
    }

    protected override void Show(int frameIndex)
    {
        if (!BattleView.IsShown)
            return;
        Hud?.SetActive(true);
        CreateEffect(m_Data.GetRemainingMs(frameIndex));
    }

    private void Hide()
    {
        effect.SetActive(false);
        if (BattleView.IsShown && m_Actor.IsExist() && !IsHudUsedByOtherWarning())
            Hud?.SetActive(false);
    }

    private void CreateEffect(int lifeTime)
    {
        if (m_Data.warnType != SA_WARNING_TYPE.Effect || m_Actor.BuffController.HasBuff((int)BUFF_TYPE.Invisibility)
            || !m_Actor.CurScene.IsInVisibleLayer(m_Actor))
            return;
        if (!effect.TrySetEffect(BattleView.Effects.SpawnEffect(m_Actor.EntityIndex, m_Data.effectRes, true, false), m_Data.effectRes))
            return;
        var effectObject = effect.SceneObject!;
        effectObject.WorldPosition = m_Actor.Avatar.m_RootTransform!.WorldPosition + m_Data.offset;
        effectObject.WorldEulerAngles = m_Data.rotation;
        (bornScale, targetScale) = (m_Data.bornScale, m_Data.targetScale);
        if (m_Actor.GetFaceDirection() < 0)
        {
            BattleView.Effects.FlipEffect(effectObject, false);
            (bornScale, targetScale) = (MirrorX(bornScale), MirrorX(targetScale));
        }
        UpdateScale();
        effectObject.Active = true;
        effect.ReleaseAfterDelay(m_Actor, (int)MathF.Ceiling(lifeTime / m_PlaySpeed));
    }

    /// <summary>Returns whether another active element shows the same exclamation mark or progress bar, because a unit has only one of each.</summary>
    private bool IsHudUsedByOtherWarning() => m_Actor.SkillController.FindOtherActiveTimelineElement(this,
        other => other is { IsPlaying: true, IsEnabled: true } && other.m_Data.warnType == m_Data.warnType) != null;

    private void UpdateScale()
    {
        float progress = m_Data.scaleTime > 0 ? Math.Min(1, (float)scaleTime / m_Data.scaleTime) : 0;
        effect.SceneObject?.Scale = Vec3.Lerp(bornScale, targetScale, progress);
    }

    private static Vec3 MirrorX(Vec3 scale) => new(-scale.X, scale.Y, scale.Z);
}

public sealed class SkillActionWarnData(SkillActionWarnItem item) : ISkillActionData
{
    public readonly SA_WARNING_TYPE warnType = item.warnType;
    public readonly string effectRes = item.path ?? "";
    public readonly Vec3 offset = TimelineElementEffect.ToVec3(item.offset);
    public readonly Vec3 rotation = TimelineElementEffect.ToVec3(item.rotation);
    public readonly Vec3 bornScale = TimelineElementEffect.ToVec3(item.bornScale);
    public readonly Vec3 targetScale = TimelineElementEffect.ToVec3(item.targetScale);
    public readonly int scaleTime = item.duration;
}
