using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Buffs.Kinds;

// Hides the owner. Only the looping effect of this buff remains visible.
public sealed partial class InvisibilityBuff
{
    private bool _isOwnerHidden;

    /// <summary>Activates a new visual effect of this buff. The effect remains hidden while it is attached to the model of an invisible owner.</summary>
    protected override void AddNewEffect(SceneObject go) => go.Active = true;

    /// <summary>Hides the owner, unless it is a hero's summon whose visual effects are turned off in the settings.</summary>
    private void HideOwner()
    {
        _isOwnerHidden = BattleQualitySetting.JobSummonEffEnable(victim);
        if (!_isOwnerHidden)
            return;
        victim.CheckVisibleInScene();

        // Detach the effect from the model. Otherwise, it would be hidden together with the model.
        if (m_LoopEffect.Exists() && m_LoopEffect.Parent is { } point)
        {
            m_LoopEffect.SetParent(null, keepWorldTransform: true);
            m_LoopEffect.Active = true;
            var follow = m_LoopEffect.GetOrAdd<FollowMove>();
            follow.FollowTarget = point;
            follow.IsFollow = true;
        }
        control.InvisibleBuffEnable(true);
    }

    private void ShowOwner()
    {
        if (!_isOwnerHidden)
            return;
        _isOwnerHidden = false;
        if (m_LoopEffect.Exists() && m_LoopEffect.Get<FollowMove>() is { } follow)
        {
            follow.IsFollow = false;
            UnitVisualEffects.AttachAndScale(m_LoopEffect, victim, config.loopEffectBinding);
        }
        victim.CheckVisibleInScene();
        control.InvisibleBuffEnable(false);
    }
}
