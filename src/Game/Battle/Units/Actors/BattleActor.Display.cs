using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units;

// Visibility of an actor. Skills, buffs, rooms and settings can all hide it, so the visibility is updated every frame.
public partial class BattleActor
{
    internal override bool IsVisibleToLocalPlayer => IsMainActor() || !IsHiddenByInvisibility;

    internal override bool IsTranslucent => IsMainActor() && IsHiddenByInvisibility;

    /// <summary>Whether the actor is hidden by an invisibility buff. Always false for summons whose visual effects are turned off in the settings.</summary>
    private protected bool IsHiddenByInvisibility => BuffController.HasBuff((int)BUFF_TYPE.Invisibility) && BattleQualitySetting.JobSummonEffEnable(this);

    /// <summary>Whether the HUD above the actor is enabled. Hiding only the actor's model does not disable it.</summary>
    private protected virtual bool IsHudVisible => IsVisibleToLocalPlayer;

    public override void UpdateGraphic(int delta, float lerpValue)
    {
        CheckVisibleInScene();
        base.UpdateGraphic(delta, lerpValue);
    }

    /// <summary>Updates the visibility of the model, the shadow and the HUD.</summary>
    public virtual void CheckVisibleInScene()
    {
        Avatar.ApplyVisibility();
        SetFloorEffectVisible(m_Shadow, IsShadowVisible);
        HudManager.Show(IsHudVisible);
    }
}
