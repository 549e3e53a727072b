using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Skills.Projectiles;

// The visuals of a projectile: its model, and the effects that are shown when it hits a unit or ends.
public partial class BattleTrajectory
{
    private SceneObject? _displayRoot;
    private SceneObject? entity;

    /// <summary>The effect that is shown when the projectile hits a unit. Grenades show it whenever they explode.</summary>
    protected string? HurtEffectRes { get; private set; }

    public override void UpdatePositionGraphic(float lerpValue) => _displayRoot?.Position = m_Position.vector3;
    public override void UpdateRotationGraphic() => _displayRoot?.EulerAngles = m_Rotation.vector3;
    public override void UpdateScaleGraphic() => _displayRoot?.Scale = m_Scale.vector3;

    protected void ShowEffect(string? name)
    {
        if (!string.IsNullOrEmpty(name))
            BattleView.Effects.SpawnEffect(caster.EntityIndex, name, m_Position.vector3, false);
    }

    protected void FlipVisualEffect()
    {
        if (entity != null)
            BattleView.Effects.FlipEffect(entity, true);
    }

    /// <summary>Mirrors the configured rotation of the visual effect for a projectile that flies left.</summary>
    protected void MirrorEffectRotation()
    {
        if (m_Data.effectDisplayRot != Vec3.Zero)
            entity?.EulerAngles = new Vec3(m_Data.effectDisplayRot.X, -m_Data.effectDisplayRot.Y, m_Data.effectDisplayRot.Z);
    }

    private void CreateVisuals(string? displayEffect, string? hitEffect)
    {
        HurtEffectRes = hitEffect;
        if (!BattleView.IsShown)
            return;
        _displayRoot = new SceneObject("Trajectory_casterid_" + caster.GetUid());
        entity = string.IsNullOrEmpty(displayEffect) || !caster.CurScene.IsInVisibleLayer(caster) ? null
            : BattleView.Effects.SpawnEffect(caster.EntityIndex, displayEffect, true, false);
        entity?.SetParent(_displayRoot);
        entity?.ResetTransform();
        entity?.EulerAngles = m_Data.effectDisplayRot;
    }

    private void DisposeVisuals()
    {
        if (entity != null && m_Data.delayDestroyTime < 1)
            BattleView.Effects.Release(entity);
        else if (entity != null)
            ReleaseEffectAfterDelay(entity);
        _displayRoot?.Destroy();
        _displayRoot = entity = null;
    }

    /// <summary>Leaves the effect at its current position and releases it after delayDestroyTime milliseconds.</summary>
    private void ReleaseEffectAfterDelay(SceneObject displayEffect)
    {
        displayEffect.SetParent(null, keepWorldTransform: true);
        BTimerManager.Instance.AddLogicTimer("DelayDestroyTrajectory" + EntityIndex, FFactor.one * m_Data.delayDestroyTime,
            () => BattleView.Effects.Release(displayEffect));
    }
}
