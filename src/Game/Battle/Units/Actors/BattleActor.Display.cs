using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units;

// Whether the player sees an actor. Skills, buffs, rooms and settings hide it, several at once, and none knows of the others. So
// nobody remembers what was seen before: it follows from what holds now, anew for every frame.
public partial class BattleActor
{
    internal override bool CanBeSeen => !IsInvisible;

    /// <summary>An invisible summon is seen when its effects are switched off: nothing else would tell of it.</summary>
    private protected bool IsInvisible => BuffController.HasBuff((int)BUFF_TYPE.Invisibility) && BattleQualitySetting.JobSummonEffEnable(this);

    private protected virtual bool IsHudVisible => CanBeSeen;

    public override void UpdateGraphic(int delta, float lerpValue)
    {
        CheckVisibleInScene();
        base.UpdateGraphic(delta, lerpValue);
    }

    /// <summary>Shows or hides the actor's figure, its shadow and what floats over it.</summary>
    public virtual void CheckVisibleInScene()
    {
        Avatar.ApplyVisibility();
        SetFloorEffectVisible(m_Shadow, IsShadowVisible);
        HudManager.Show(IsHudVisible);
    }
}
