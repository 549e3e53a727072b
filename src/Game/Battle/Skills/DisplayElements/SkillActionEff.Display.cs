using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Shows a visual effect in the world, on the caster, at the camera's position or across the entire screen.</summary>
public sealed class SkillActionEff : SkillAction<SkillActionEffData>, IFullScreenEffect
{
    private readonly TimelineElementEffect effect = new();
    private BattleScene? m_battleScene;

    public int SkillHashCode { get; private set; }

    private bool IsFullScreen => m_Data.attachType == SA_EFFECT_ATTACH_TYPE.UIGlobal;
    private float Speed => m_PlaySpeed * m_Data.speed;

    public override void DoAction(int frameIndex)
    {
        if (effect.EffectPlayer == null)
            return;
        if (m_Data.isLeaveLock && frameIndex == m_Data.leaveLockFrame)
            effect.Detach();
        effect.EffectPlayer.SetSpeed(Speed);
    }

    public override void PauseAction(int frameIndex) => effect.EffectPlayer?.Pause();
    public override void ResumeAction(int frameIndex) => effect.EffectPlayer?.Play();
    /// <summary>Stops the effect from following the caster when the skill is interrupted or switches to another timeline.</summary>
    public override void BreakAction(int frameIndex) => effect.Detach();

    // Full-screen effects ignore the active layers after their first frame.
    public override void OnEnabled(int frameIndex)
    {
        if (!IsFullScreen)
            Show(frameIndex);
    }

    public override void OnDisabled(int frameIndex)
    {
        if (!IsFullScreen)
            effect.SetActive(false);
    }

    // Removes full-screen effects when the timeline element ends, because they do not expire on their own. Other effects are only removed here if
    // isReleaseWhenBreaked is true.
    public override void ResetState()
    {
        if (m_Data.isReleaseWhenBreaked || IsFullScreen)
            EndFullScreenEffect();
    }

    // End the effect here, because the timer that normally releases it is destroyed together with the caster.
    public override void Clear() => EndFullScreenEffect();

    public void EndFullScreenEffect()
    {
        effect.Release();
        m_battleScene?.FreeingPaintingEffect.Remove(this);
        m_battleScene = null;
    }

    protected override void Show(int frameIndex)
    {
        if (!BattleView.IsShown)
            return;
        if (IsFullScreen)
            ShowFullScreenEffect();
        else
            ShowEffectInWorld(frameIndex);
    }

    private void ShowFullScreenEffect()
    {
        EndFullScreenEffect();
        if (!FullScreenEffects.TryBeginFullScreenEffect(m_Actor, out int skillHash) || !TrySpawnEffect(0))
            return;
        SkillHashCode = skillHash;
        FullScreenEffects.AttachToUi(effect.SceneObject!, m_Data.position, m_Data.rotation, m_Data.scale, m_Data.isMirror && m_Actor.GetFaceDirection() < 1);
        if (m_Actor is not BattleHero)
            return;
        m_battleScene = m_Actor.CurScene;
        m_battleScene.FreeingPaintingEffect.Add(this);
    }

    private void ShowEffectInWorld(int frameIndex)
    {
        if (IsCasterHidden() || !ShouldShowEffect() || GetAnchor() is not { } anchor
            || !TrySpawnEffect(BattleQualitySetting.EffQualityLevel(m_Actor.EntityIndex)))
            return;
        var effectObject = effect.SceneObject!;
        BattleHelper.SetEffTypeToSkill(effectObject);
        PlaceEffect(effectObject, anchor);
        if (m_Actor.GetFaceDirection() < 0 && !m_Data.isFixDir)
            BattleView.Effects.FlipEffect(effectObject, m_Data.UsesRootAttachPoint);
        effect.ReleaseAfterDelay(m_Actor, (int)MathF.Ceiling(m_Data.GetRemainingMs(frameIndex) / Speed));
        if (FullScreenEffects.IsCastingSecondAwakeningSkill(m_Actor))
            effectObject.SetLayer(Layers.GetOrAddIndex(m_Actor.IsMainActor() ? "AwakeTwoEffect" : "Default"), includeChildren: true);
        effect.EffectPlayer!.SetSpeed(Speed);
        effectObject.Active = true;
        // Global effects normally stay where they were spawned. Attack warnings that are removed when the skill is interrupted are an exception. They must
        // follow the caster, because the caster can be pushed or pulled before the attack hits.
        if (m_Data.attachType == SA_EFFECT_ATTACH_TYPE.Global && m_Data.isReleaseWhenBreaked && effect.EffectPlayer.HasAttackWarning())
            effect.Follow(anchor);
        if (m_Data.isLeaveLock && m_Data.leaveLockFrame >= m_Data.startFrame && frameIndex >= m_Data.leaveLockFrame)
            effect.Detach();
    }

    private bool TrySpawnEffect(int qualityLevel) =>
        effect.TrySetEffect(BattleView.Effects.SpawnEffect(m_Data.effectRes, true, qualityLevel), m_Data.effectRes);

    private bool IsCasterHidden() => m_Actor.BuffController.HasBuff((int)BUFF_TYPE.Invisibility) || !m_Actor.CurScene.IsInVisibleLayer(m_Actor);

    /// <summary>Returns whether to show the effect. For casters other than the local hero, effectForceShow can override the quality settings.</summary>
    private bool ShouldShowEffect()
    {
        if (m_Actor.IsMainActor() || m_Data.effectForceShow == SkillEffectForceShow.None)
            return BattleQualitySetting.EffQualityEnable(m_Actor.EntityIndex);
        var mainActor = m_Actor.CurScene.MainActor;
        return m_Data.effectForceShow switch
        {
            SkillEffectForceShow.Friend => !m_Actor.IsEnemy(mainActor),
            SkillEffectForceShow.Enemy => !m_Actor.IsFriend(mainActor),
            _ => true,
        };
    }

    /// <summary>Returns the object that the effect is anchored to, or null for a camera effect that the local player must not see.</summary>
    private SceneObject? GetAnchor()
    {
        if (m_Data.attachType == SA_EFFECT_ATTACH_TYPE.Camera)
            return !ClientPlayer.IsPlayRecord && BattleHelper.CheckSelfPlayerEffectEnable(m_Actor) ? BattleView.Camera.CameraTransform : null;
        bool isAtPoint = m_Data.attachType == SA_EFFECT_ATTACH_TYPE.Obj && !m_Data.UsesRootAttachPoint;
        return (isAtPoint ? EffectDot.GetDotTrans(m_Actor.Avatar.m_ModelObj, m_Data.attachPoint) : null) ?? m_Actor.Avatar.m_RootTransform;
    }

    private void PlaceEffect(SceneObject effectObject, SceneObject anchor)
    {
        bool isChild = m_Data.isAttachLock && m_Data.attachType != SA_EFFECT_ATTACH_TYPE.Global;
        var offset = m_Data.isAttachLookAt ? GetFacingAdjustedOffset(isChild) : m_Data.position;
        effectObject.SetParent(isChild ? anchor : null);
        effectObject.Position = isChild ? offset : anchor.WorldPosition + offset;
        effectObject.EulerAngles = !isChild && m_Data.isAttachLookAt ? m_Data.rotation + anchor.WorldEulerAngles : m_Data.rotation;
        effectObject.Scale = m_Data.scale;
    }

    /// <summary>
    /// Returns the effect's offset from its anchor, adjusted for the caster's facing direction. For effects that are children of the model, x and z are
    /// swapped, because the model's forward axis is z.
    /// </summary>
    private Vec3 GetFacingAdjustedOffset(bool isChild)
    {
        var (x, y, z) = m_Data.position;
        var root = m_Actor.Avatar.m_RootTransform!;
        return m_Data.attachType switch
        {
            SA_EFFECT_ATTACH_TYPE.Camera => new Vec3(x * m_Actor.GetFaceDirection(), y, z),
            SA_EFFECT_ATTACH_TYPE.Global => new Vec3(x * root.Forward.X, y, -z * root.Right.Z),
            _ => isChild ? new Vec3(z, y, x) : new Vec3(x * root.Forward.X, y, z),
        };
    }
}

public sealed class SkillActionEffData(SkillActionEffectItem item) : ISkillActionData
{
    public readonly string effectRes = item.path ?? "";
    public readonly SA_EFFECT_ATTACH_TYPE attachType = (SA_EFFECT_ATTACH_TYPE)item.attachType;
    public readonly string attachPoint = item.attachPoint.ToString();
    public readonly bool isAttachLock = item.isAttachLock;
    public readonly bool isAttachLookAt = item.isAttachLookAt;
    /// <summary>
    /// Whether to prevent the effect from being mirrored when the caster faces left. Effects at attach points other than Orign are never mirrored.
    /// </summary>
    public readonly bool isFixDir = item.isFixDir;
    public readonly bool isMirror = item.isMirror;
    public readonly bool isLeaveLock = item.isLeaveLock;
    public readonly int leaveLockFrame = item.leaveLockFrame;
    public readonly Vec3 position = TimelineElementEffect.ToVec3(item.position);
    public readonly Vec3 rotation = TimelineElementEffect.ToVec3(item.rotation);
    public readonly Vec3 scale = TimelineElementEffect.ToVec3(item.scale);
    /// <summary>
    /// Whether to remove the effect as soon as the timeline element ends or is interrupted. Ignored for full-screen effects, which are always removed.
    /// </summary>
    public readonly bool isReleaseWhenBreaked = item.isReleaseWhenBreaked;
    /// <summary>
    /// When to show the effect if the caster is not the local hero: always (All), only for allied casters (Friend), only for enemy casters (Enemy), or
    /// depending on the quality settings (None).
    /// </summary>
    public readonly SkillEffectForceShow effectForceShow = item.skillEffectForceShow;

    /// <summary>The speed factor of the visual effect. It does not change the speed of the skill.</summary>
    public float speed => Owner.baseData.skillBaseSpeed;
    public bool UsesRootAttachPoint => attachPoint == nameof(AttachPoint.Orign);

    internal override void CollectPreloads(in PreloadCollector list)
    {
        bool isSeen = attachType switch
        {
            SA_EFFECT_ATTACH_TYPE.Camera => !list.IsRemoteHero,
            SA_EFFECT_ATTACH_TYPE.UIGlobal => list.AreFullScreenEffectsShown,
            _ => true,
        };
        if (isSeen)
            list.AddEffect(effectRes);
    }
}

public enum SA_EFFECT_ATTACH_TYPE
{
    Global = 0,
    /// <summary>On the caster. The effect only follows the caster if isAttachLock is true.</summary>
    Obj = 1,
    /// <summary>At an offset from the camera. The effect only follows the camera if isAttachLock is true.</summary>
    Camera = 2,
    UIGlobal = 3,
}
