/*
 * Shows the vortex through a root object that follows the logic position, with the looping effect
 * beneath it. The constructor builds these visuals before it first sets the position; ending the
 * vortex releases the effect, and disposal then destroys the root.
 */
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Units.SceneObjects;

// Display of a vortex.
public partial class BattleAdsorb
{
    private SceneObject? _root;
    /// <summary>
    /// Stays null when the view is hidden, the prefab name is empty or the caster's layer is not
    /// visible.
    /// </summary>
    private SceneObject? entity;
    private EffectPlayer? entityPEffPlayer;

    private int EffectQuality => BattleQualitySetting.EffQualityLevel(caster.EntityIndex);

    public override void UpdatePositionGraphic(float lerpValue) => _root?.Position = m_Position.vector3;
    public override void UpdateRotationGraphic() => _root?.EulerAngles = m_Rotation.vector3;
    public override void UpdateScaleGraphic() => _root?.Scale = m_Scale.vector3;

    private void CreateVisuals()
    {
        if (!BattleView.IsShown)
            return;
        _root = new SceneObject("adsorb_casterid_" + caster.GetUid());
        if (!string.IsNullOrEmpty(adsorbData.prefabName) && scene.IsInVisibleLayer(caster))
            entity = BattleView.Effects.SpawnEffect(adsorbData.prefabName, _root, true, EffectQuality);
        entityPEffPlayer = entity?.GetOrAdd<EffectPlayer>();
        _root.SetLayer(Layers.GetOrAddIndex("Model"), true);
    }

    /// <summary>
    /// Receives the caster's speed factor on each logic update: at 1.5 the effect plays 1.5 times
    /// as fast, matching steps of delta and then half of delta.
    /// </summary>
    private void SetEffectSpeed(float speed) => entityPEffPlayer?.SetSpeed(speed);

    private void ShowCaptureIcon(BattleActor victim)
    {
        if (adsorbData.isShowTip)
            BattleView.Ornament.ImgFloat(caster, victim, victim.Avatar.m_ModelObj, BattleSkillDefine.HUD_HEAD_IMG_ADSORB);
    }

    /// <summary>
    /// A forced end passes null, so the looping effect is released without a closing one.
    /// </summary>
    private void PlayEndEffect(string? effect)
    {
        if (BattleView.IsShown && !string.IsNullOrEmpty(effect) && scene.IsInVisibleLayer(caster))
            BattleView.Effects.SpawnEffect(effect, false, EffectQuality)?.WorldPosition = m_Position.vector3;
        if (entity != null)
            BattleView.Effects.Release(entity);
        (entity, entityPEffPlayer) = (null, null);
    }

    /// <summary>
    /// Dispose calls ForceEnd first, so the child effect is released before its parent is
    /// destroyed.
    /// </summary>
    private void DisposeVisuals()
    {
        _root?.Destroy();
        _root = null;
    }
}
